/**
 * Moves the app's main style sheet from the end of the body into the head, so that the pages' own styles override it.
 * The build puts it in the body, where it doesn't delay the splash of index.html.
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
