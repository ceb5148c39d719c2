/** Remembers which element has the focus. The returned function focuses it again. */
export function rememberFocus(): () => void {
  const element = document.activeElement
  return () => {
    // Focusing a text field would open the phone's keyboard again.
    const canReturn = element instanceof HTMLElement && !element.matches('input, textarea')
    if (canReturn) element.focus({ preventScroll: true })
  }
}
