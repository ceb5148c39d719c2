/*
 * Tries the option lookups on a small list with the falsy value 0 and a missing description.
 */
import { expect, it } from 'vitest'
import { descOf, labelOf, labelsOf, valueAt } from './options'

const MODES = [
  { value: 3, label: '预售', description: '先卖后产' },
  { value: 0, label: '现货' },
]

it.each([
  [3, '预售', '先卖后产'],
  [0, '现货', ''],
  ['3', '', ''],
  ['', '', ''],
  [null, '', ''],
])('finds the label and description of %j', (value, label, description) => {
  expect([labelOf(MODES, value), descOf(MODES, value)]).toEqual([label, description])
})

// Number() turns '' and null into 0, the first row, but undefined into NaN, which finds none. The
// value 0 is kept since ?? replaces just null and undefined.
it.each([
  [0, 3],
  ['1', 0],
  ['', 3],
  [null, 3],
  [undefined, null],
  [2, null],
  [-1, null],
  [0.5, null],
])('finds at index %j the value %j', (index, value) => {
  expect(valueAt(MODES, index)).toBe(value)
})

it('treats a missing list like an empty one', () => {
  expect([labelOf(undefined, 3), labelsOf(undefined), valueAt(undefined, 0)]).toEqual(['', [], null])
})
