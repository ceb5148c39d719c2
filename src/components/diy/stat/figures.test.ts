/*
 * Checks how changes and shares are rounded, and what is shown for figures that are no numbers.
 */
import { expect, it } from 'vitest'
import { changeDirection, changeText, percentOf } from './figures'

it.each([
  { change: 12.5, text: '▲ +12.5%', direction: 'up' },
  { change: '-2.345', text: '▼ -2.3%', direction: 'down' },
  { change: 0, text: '▲ +0.0%', direction: 'up' },
  { change: null, text: '—', direction: '' },
  { change: '新增', text: '—', direction: '' },
])('formats a change of $change as "$text"', ({ change, text, direction }) => {
  expect([changeText(change), changeDirection(change)]).toEqual([text, direction])
})

// 37.6 rounds up to 38, -5 and 140 are clamped to the ends of the scale, and text counts as 0.
it.each([
  [37.6, 38],
  ['62', 62],
  [-5, 0],
  [140, 100],
  ['不详', 0],
])('rounds a ratio of %s to a share of %i%%', (ratio, percent) => {
  expect(percentOf(ratio)).toBe(percent)
})
