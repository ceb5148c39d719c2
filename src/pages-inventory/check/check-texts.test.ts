/*
 * Checks the sign, the dropped trailing zeros and the wording for no difference.
 */
import { expect, it } from 'vitest'
import { differenceText } from './check-texts'

it.each([
  ['-2.50', '-2.5斤'],
  [3, '+3斤'],
  ['0.000', '无差异'],
])('shows a difference of %s as %s', (diffQty, text) => {
  expect(differenceText({ id: 1, diffQty, unit: '斤' })).toBe(text)
})
