import { expect, it } from 'vitest'
import { formatPlateNumber } from './plate'

it.each([
  [' 苏a12345 ', '苏A 12345'],
  ['苏A 12345', '苏A 12345'],
  ['苏AD12345', '苏A D12345'],
  ['苏112345', '苏112345'],
  ['苏a', '苏A'],
  ['', ''],
  [null, ''],
])('shows the plate %j as "%s"', (plate, text) => {
  expect(formatPlateNumber(plate)).toBe(text)
})
