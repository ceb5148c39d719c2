/*
 * Checks both directions of the weight conversion, where one 斤 is half a kilogram.
 */
import { expect, it } from 'vitest'
import { shownWeightUnit, toKilograms, toWeightText } from './unit-ratio'

// 0.3 kg would be 0.6 斤, not a whole number, so 公斤 is used. An empty weight counts as 0, which is
// whole, hence 斤 with no number.
it.each([
  { unitName: '箱', kilograms: '10', shown: '20 斤' },
  { unitName: '公斤', kilograms: '1', shown: '2 斤' },
  { unitName: '斤', kilograms: '0.5', shown: '0.5 公斤' },
  { unitName: '吨', kilograms: '1000', shown: '1000 公斤' },
  { unitName: '盒', kilograms: '0.3', shown: '0.3 公斤' },
  { unitName: '箱', kilograms: '', shown: ' 斤' },
])('a $unitName of $kilograms kg is shown as "$shown"', ({ unitName, kilograms, shown }) => {
  const unit = shownWeightUnit(kilograms, unitName)
  expect(`${toWeightText(kilograms, unit)} ${unit}`).toBe(shown)
})

// 20.05 斤 are 10.025 kg; zero gives '' like an empty text.
it.each([
  { text: '20', unit: '斤', kilograms: '10' },
  { text: '20.05', unit: '斤', kilograms: '10.025' },
  { text: '0.3', unit: '公斤', kilograms: '0.3' },
  { text: '0', unit: '斤', kilograms: '' },
  { text: '', unit: '斤', kilograms: '' },
])('$text $unit are $kilograms kg', ({ text, unit, kilograms }) => {
  expect(toKilograms(text, unit)).toBe(kilograms)
})
