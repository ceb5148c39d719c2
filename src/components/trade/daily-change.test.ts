/*
 * Checks the text and tone of a daily change, for numbers, numeric text and values that are no
 * number.
 */
import { expect, it } from 'vitest'
import { dailyChange } from './daily-change'

// -0.004 rounds to 0.00 and so counts as unchanged, without a tone.
it.each([
  [2.194, { text: '2.19%', tone: 'up' }],
  ['-0.86', { text: '0.86%', tone: 'down' }],
  [0, { text: '持平' }],
  [-0.004, { text: '持平' }],
  [null, { text: '' }],
  ['暂无', { text: '' }],
])('shows a change of %s as %o', (rate, { text, tone }: { text: string; tone?: string }) => {
  expect(dailyChange(rate)).toMatchObject({ text })
  // Compared separately, so that a missing tone is checked too.
  expect(dailyChange(rate).tone).toBe(tone)
})
