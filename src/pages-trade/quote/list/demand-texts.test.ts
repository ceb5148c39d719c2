/*
 * Checks how addresses are shortened and how a missing expected price is written.
 */
import { expect, it } from 'vitest'
import { demandRows, shortAddress } from './demand-texts'

// The 市 of 市场 doesn't count as a city, so 市场内自提 falls back to its first eight characters.
it.each([
  ['北京市朝阳区东坝路 9 号', '北京市朝阳区'],
  ['河北省石家庄市藁城区禾汀分拣中心', '河北省石家庄市藁城区'],
  [' 延边州 ', '延边州'],
  ['市场内自提', '市场内自提'],
  ['产地或市场自提', '产地或市场自提'],
  ['无公害蔬菜交易区北门外', '无公害蔬菜交易区'],
  ['东门外大棚路口向北三百米', '东门外大棚路口向'],
  ['', '未填'],
])('shortens the address "%s" to "%s"', (address, short) => {
  expect(shortAddress(address)).toBe(short)
})

it.each([
  [0, '面议'],
  [null, '面议'],
  [2.8, '￥2.80/斤'],
])('writes the expected price %s as "%s"', (expectPrice, text) => {
  expect(demandRows({ id: 1, expectPrice, unit: '斤' })[0]).toEqual(['期望价', text])
})
