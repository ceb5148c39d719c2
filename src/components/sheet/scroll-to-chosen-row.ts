/**
 * Brings the chosen row of a list into view, or the first one, and sets the focus on it. `scrollIntoView` would also
 * move the sheet that is just coming up.
 */
export function scrollToChosenRow(list: HTMLElement): void {
  const row = list.querySelector<HTMLElement>('.on') ?? list.querySelector('button')
  if (!row) return
  list.scrollTop = row.offsetTop - (list.clientHeight - row.offsetHeight) / 2
  row.focus({ preventScroll: true })
}
