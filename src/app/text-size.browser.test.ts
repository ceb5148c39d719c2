import { expect, it, vi } from 'vitest'
import { followTextSize } from './text-size'

it.each([
  { text: '17px', scale: '1' },
  { text: '53px', scale: '1.15' },
])("turns an iPhone's text size of $text into a scale of $scale", ({ text, scale }) => {
  vi.spyOn(CSS, 'supports').mockReturnValue(true)
  vi.spyOn(window, 'getComputedStyle').mockReturnValue({ fontSize: text } as CSSStyleDeclaration)
  followTextSize()
  vi.restoreAllMocks()
  expect(document.documentElement.style.getPropertyValue('--text-scale')).toBe(scale)
})
