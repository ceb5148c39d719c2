/*
 * Covers a plate in three forms: as shown to users, as typed into a search, and as found in copied
 * text.
 */
import { expect, it } from 'vitest'
import { extractPlateNumber, formatPlateNumber, normalizePlateKeyword } from './plate'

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

// Only a space after one Chinese character and one letter at the start is removed. The case stays
// as typed.
it.each([
  ['冀F 5D620', '冀F5D620'],
  ['冀f  5d6', '冀f5d6'],
  ['秦记 蔬菜', '秦记 蔬菜'],
  ['YY 20261231', 'YY 20261231'],
])('searches for "%s" as "%s"', (word, bare) => {
  expect(normalizePlateKeyword(word)).toBe(bare)
})

// `冀F5D601` ends at the space, otherwise the phone number's first digit would become its sixth
// character.
it.each([
  ['车牌：京Ａ·１２３４５', '京A12345'],
  ['京a 12345', '京A12345'],
  ['京 A 12 345', '京A12345'],
  ['京AD12345', '京AD12345'],
  ['京AD 12345', '京AD12345'],
  ['粤B12345挂', '粤B12345挂'],
  ['粤B 1234 挂', '粤B1234挂'],
  ['京A1234', '京A1234'],
  ['京A123', ''],
  ['京A1234567', '京A123456'],
  ['A12345', ''],
  ['冀F5D601 13800000005', '冀F5D601'],
  ['马师傅，冀F·5D601，2吨大白菜', '冀F5D601'],
  ['', ''],
])('finds in "%s" the plate "%s"', (text, plate) => {
  expect(extractPlateNumber(text)).toBe(plate)
})
