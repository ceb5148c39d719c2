/** Splits the URLs, which the back end joins with commas. */
export function evidenceOf(joined: string | null | undefined): string[] {
  return (joined ?? '')
    .split(',')
    .map((link) => link.trim())
    .filter(Boolean)
}

export function isPicture(link: string): boolean {
  return /\.(jpe?g|png|webp|gif)$/i.test(link)
}
