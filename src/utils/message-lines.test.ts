/*
 * Checks how message text is cut into labelled lines. Results are flattened to "label | value", so
 * a line without a label shows up as plain text.
 */
import { expect, it } from 'vitest'
import { messageContentLines } from './message-lines'

// The title is the same in these rows, so a tag or title at the start of the content is a
// repetition and disappears. A label has at most ten characters: the row with eleven stays whole.
// Advice is split off only after at least nine characters of value, and "大白菜 6000 斤" has ten while
// "大白菜" has three. "请在" with nothing behind it is no advice.
it.each([
  { content: undefined, lines: [] },
  { content: '<p>货款已到账</p><p>订单号：<b>HT9411</b></p>', lines: ['货款已到账', '订单号 | HT9411'] },
  { content: '毒死蜱 <0.05，限量 >0.02', lines: ['毒死蜱 <0.05，限量 >0.02'] },
  { content: ' 第一行 \r\n\r\n第二行', lines: ['第一行', '第二行'] },
  { content: '【订单】买家已付款，订单号：DD001', lines: ['订单号 | DD001'] },
  { content: '【订单】：订单号: DD001\n【订单】请备货', lines: ['订单号 | DD001', '【订单】请备货'] },
  { content: '一二三四五六七八九十：值', lines: ['一二三四五六七八九十 | 值'] },
  { content: '一二三四五六七八九十一：值', lines: ['一二三四五六七八九十一：值'] },
  { content: '备注：\n：无标签', lines: ['备注：', '：无标签'] },
  { content: '明早5:30 送到\n送达 5:30', lines: ['明早5:30 送到', '送达 5:30'] },
  { content: '送达：明早5:30', lines: ['送达 | 明早5:30'] },
  { content: '商品：大白菜请在今天发货', lines: ['商品 | 大白菜请在今天发货'] },
  {
    content: '商品：大白菜 6000 斤请在今天发货，如需改期请来电',
    lines: ['商品 | 大白菜 6000 斤', '请在今天发货，如需改期请来电'],
  },
  { content: '商品：大白菜 6000 斤请在', lines: ['商品 | 大白菜 6000 斤请在'] },
])('splits $content into $lines', ({ content, lines }) => {
  const read = messageContentLines({ title: '【订单】买家已付款', content })
  expect(read.map(({ label, value }) => (label ? `${label} | ${value}` : value))).toEqual(lines)
})

// An empty `content` counts as missing. The summary has 75 × 2 = 150 characters, and the limit of
// 100 leaves 50 repetitions.
it('uses the summary if there is no content, and shortens it to the limit', () => {
  const summary = '菠菜'.repeat(75)
  expect(messageContentLines({ title: '货款已到账', content: '', summary }, 100)).toEqual([
    { label: '', value: '菠菜'.repeat(50) },
  ])
})
