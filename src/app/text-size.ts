/** Lengths follow the screen's width, and larger texts would not fit. */
const LARGEST = 1.15

const APPLE_TEXT = '-apple-system-body'

/** Texts grow as the user has told his phone: iPhones tell it by a font of their own, all others by "medium". */
export function followTextSize(): void {
  const [font, usual] = CSS.supports('font', APPLE_TEXT) ? [APPLE_TEXT, 17] : ['medium serif', 16]
  const probe = document.createElement('i')
  probe.style.font = font
  document.body.append(probe)
  const scale = parseFloat(getComputedStyle(probe).fontSize) / usual
  probe.remove()
  document.documentElement.style.setProperty('--text-scale', `${Math.min(Math.max(scale, 1), LARGEST)}`)
}
