/*
 * Checks derived, hand-set and fallback palettes; `toMatchObject` lets a row list just some of the
 * colours.
 */
import { expect, it } from 'vitest'
import { paletteOf } from './theme'

// For the blue, red 47 + (255 - 47) * 0.22 rounds to 93, which is 5d. The grey has a lightness of
// 12 percent; 2 more give 14 percent, or 36, which is 24 in hex.
it.each([
  {
    index: 3,
    reason: 'derived from the blue',
    palette: {
      primary: '#2F6BFF',
      primaryLight: '#5d8cff',
      primaryBg: 'rgba(47,107,255,0.08)',
      primaryBorder: 'rgba(47,107,255,0.25)',
      heroFrom: '#386aff',
      heroTo: '#2F6BFF',
      heroGlow: 'rgba(231,243,253,0.65)',
      heroGlowFade: 'rgba(231,243,253,0)',
    },
  },
  { index: 4, reason: 'a grey stays grey', palette: { heroFrom: '#242424', heroGlow: 'rgba(122,122,122,0.65)' } },
  { index: 1, reason: 'set by hand', palette: { primary: '#1B7548', heroFrom: '#0C8D51', primaryLight: '#76AC91' } },
  { index: 9, reason: 'unknown: the default', palette: { primary: '#1B7548', heroFrom: '#0C8D51' } },
  { index: '' as const, reason: 'none chosen: the default', palette: { primary: '#1B7548' } },
])('theme $index: $reason', ({ index, palette }) => {
  expect(paletteOf(index)).toMatchObject(palette)
})
