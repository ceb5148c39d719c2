/** Before something takes the focus: the result gives it back to where it is now. */
export function rememberFocus(): () => void {
  const place = document.activeElement
  return () => {
    // Into a text field it would bring the phone's keyboard back.
    const returns = place instanceof HTMLElement && !place.matches('input, textarea')
    if (returns) place.focus({ preventScroll: true })
  }
}
