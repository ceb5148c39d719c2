/**
 * The first style sheet stands at the end of the body, where it doesn't hold back the static shell. There it would
 * overrule what pages say of the same element, since their sheets come into the head. So it goes there, before them.
 */
export function putFirstSheetFirst(): void {
  const sheets = [...document.querySelectorAll<HTMLLinkElement>('body > link[rel="stylesheet"]')]
  const copies = sheets.map((sheet) => {
    const copy = sheet.cloneNode() as HTMLLinkElement
    copy.onload = () => sheet.remove() // not before: nothing is ever without its style
    return copy
  })
  document.head.querySelector('style')?.after(...copies)
}
