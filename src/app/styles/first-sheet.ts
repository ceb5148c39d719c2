/**
 * Moves the first style sheet into the head, before those of the pages. It starts at the end of the body, where it
 * doesn't delay the splash of index.html, but there it would override the pages' own styles.
 */
export function putFirstSheetFirst(): void {
  const sheets = [...document.querySelectorAll<HTMLLinkElement>('body > link[rel="stylesheet"]')]
  const copies = sheets.map((sheet) => {
    const copy = sheet.cloneNode() as HTMLLinkElement
    copy.onload = () => sheet.remove() // not earlier, or the page would lose its styles for a moment
    return copy
  })
  document.head.querySelector('style')?.after(...copies)
}
