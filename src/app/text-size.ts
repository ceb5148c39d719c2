/** The largest scale. Bigger texts would not fit, since all other lengths follow the screen's width. */
const LARGEST = 1.15

const APPLE_TEXT = '-apple-system-body'

/**
 * Lets texts grow with the text size in the phone's settings. iPhones report it through a font of their own, other
 * phones through the font size "medium".
 */
export function followTextSize(): void {
  const [font, usual] = CSS.supports('font', APPLE_TEXT) ? [APPLE_TEXT, 17] : ['medium serif', 16]
  const probe = document.createElement('i')
  probe.style.font = font
  document.body.append(probe)
  const scale = parseFloat(getComputedStyle(probe).fontSize) / usual
  probe.remove()
  document.documentElement.style.setProperty('--text-scale', `${Math.min(Math.max(scale, 1), LARGEST)}`)
}
