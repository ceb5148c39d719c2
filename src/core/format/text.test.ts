/*
 * Feeds the text helpers with tables of inputs and results, including null and blank ones.
 * compareCodes is tried through sort(), where just the sign of its result counts.
 */
import { expect, it } from 'vitest'
import { compareCodes, escapeHtml, maskPhone, stripRegionPrefix, stripTitlePrefix } from './text'

// Three plus four digits would show a number of seven in full, so a text under eight characters is
// hidden whole.
it.each([
  [' 13812345678 ', '138****5678'],
  [13812345678, '138****5678'],
  ['138****5678', '138****5678'],
  ['8234567', '****'],
  ['82345678', '823****5678'],
  [null, ''],
])('masks %j as "%s"', (phone, text) => {
  expect(maskPhone(phone)).toBe(text)
})

// A province alone would leave nothing, so that address comes back whole.
it.each([
  ['江苏省南京市玄武区 幸福路8号', '幸福路8号'],
  ['江苏省南京市，幸福路8号', '幸福路8号'],
  ['江苏省沭阳县幸福路8号', '幸福路8号'],
  ['江苏省', '江苏省'],
  [' 南京市玄武区幸福路8号 ', '南京市玄武区幸福路8号'],
  ['3号交易棚12档', '3号交易棚12档'],
  [undefined, ''],
])('shortens the address %j to "%s"', (address, text) => {
  expect(stripRegionPrefix(address)).toBe(text)
})

// The & has to be replaced first, or it would be escaped again in the entities just written for <
// and the quotes.
it.each([
  ['a<b & "c"', 'a&lt;b &amp; &quot;c&quot;'],
  ["&lt; '", "&amp;lt; '"],
  [0, '0'],
  [null, ''],
])('writes %j as "%s" into HTML', (value, html) => {
  expect(escapeHtml(value)).toBe(html)
})

it.each([
  { body: '运单已取消：司机未到场', text: '司机未到场' },
  { body: ' 运单已取消 —— ，司机未到场。', text: '司机未到场。' },
  { body: '运单已取消。', text: '运单已取消。' },
  { body: '你的运单已取消', text: '你的运单已取消' },
  { body: null, text: '' },
])('removes the title from "$body": "$text"', ({ body, text }) => {
  expect(stripTitlePrefix(' 运单已取消 ', body)).toBe(text)
})

it.each([' ', null])('leaves a text without a title as it is: %j', (title) => {
  expect(stripTitlePrefix(title, ' ：司机未到场')).toBe(' ：司机未到场')
})

// Runs of digits are padded to 12 places before comparing, so B2 becomes B000000000002 and comes
// before B000000000012.
it.each([
  [
    ['B12', 'B2', 'B1', 'A3'],
    ['A3', 'B1', 'B2', 'B12'],
  ],
  [
    ['10', '9', ''],
    ['', '9', '10'],
  ],
  [
    ['A2-10', 'a2-9', 'A2'],
    ['A2', 'a2-9', 'A2-10'],
  ],
  [
    ['东12', '东2'],
    ['东2', '东12'],
  ],
])('sorts %j into %j', (codes, sorted) => {
  expect([...codes].sort(compareCodes)).toEqual(sorted)
})
