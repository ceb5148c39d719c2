/** Remembers which element has the focus. The returned function focuses it again. */
export function rememberFocus(): () => void {
  const place = document.activeElement
  return () => {
    // Focusing a text field would open the phone's keyboard again.
    const returns = place instanceof HTMLElement && !place.matches('input, textarea')
    if (returns) place.focus({ preventScroll: true })
  }
}
