import { expect, it } from 'vitest'
import { connectDemo } from '../../../../tests/demo'
import { fetchSource, plainText } from './source'

it.each([
  { text: '大白菜', plain: '大白菜' },
  { text: encodeURIComponent('大白菜'), plain: '大白菜' },
  { text: encodeURIComponent(encodeURIComponent('大白菜')), plain: '大白菜' },
  { text: '含糖 12%', plain: '含糖 12%' },
  { text: '%E5%A4', plain: '%E5%A4' },
])('decodes $text to $plain', ({ text, plain }) => {
  expect(plainText(text)).toBe(plain)
})

const fallbacks = { variety: '货', unit: '', view: '' }

it.each([
  { kind: 'order', id: 4011, as: '01', source: { name: '清苑大叶菠菜 扎把 根红叶厚', unitName: '斤', units: [] } },
  { kind: 'product', id: 2009, as: '01', source: { units: [{ unitId: 1, unitName: '斤' }] } },
  { kind: 'product', id: 2009, as: '02', source: { units: [{ unitName: '斤' }, { unitName: '筐' }] } },
  { kind: 'purchase', id: 3001, as: '02', source: { variety: '硬粉西红柿', unitName: '斤', payTiming: 2 } },
] as const)('loads $kind $id for user $as', async ({ kind, id, as, source }) => {
  connectDemo(as)
  expect(await fetchSource(kind, id, fallbacks)).toMatchObject(source)
})
