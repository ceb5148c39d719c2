/*
 * Checks the texts of a listing's detail page: stock, certificates, term rows, delivery rows and
 * the merchant's notices. The helpers fill in the required fields, so a case names just what it is
 * about. Numbers appear both as numbers and as text, since the code accepts either.
 */
import { expect, it } from 'vitest'
import type { ListingDetail } from '@/api/products'
import { certsText, deliveryRows, listingRows, noticesOf, hasContent, stockText } from './listing-texts'

const listing = (fields: Partial<ListingDetail> = {}): ListingDetail => ({ id: 1, variety: '硬粉西红柿', ...fields })
/**
 * Rows become an object keyed by label, which makes the expected values readable but doesn't check
 * their order.
 */
const rowsOf = (fields: Partial<ListingDetail>) => Object.fromEntries(listingRows(listing(fields)))

// The second case matters most: a remaining quantity of 0 is a real figure and must not fall back
// to the original 900.
it.each<[string, Partial<ListingDetail>]>([
  ['260.5箱', { remainingQuantity: 260.5, quantity: 900, unit: '箱' }],
  ['0箱', { remainingQuantity: 0, quantity: 900, unit: '箱' }],
  ['900', { quantity: '900' }],
  ['不限量', { quantityMode: 'unlimited', quantity: 900 }],
  ['库存登录后可见', { unit: '箱' }],
])('shows the stock as %s', (text, fields) => {
  expect(stockText(listing(fields))).toBe(text)
})

// The first certificate has no name but still counts among the 3. An empty `certName` gives way to
// the type label.
it('names the first certificate that has a name', () => {
  expect(certsText([{ certNo: 'A1' }, { certName: '', certTypeLabel: '检测报告' }, { certName: '产地证明' }])).toBe(
    '检测报告 等 3 项',
  )
  expect([certsText([{ certName: '产地证明' }]), certsText([{}]), certsText(null)]).toEqual(['产地证明', '', ''])
})

it('lists the terms of a listing, without those that it lacks', () => {
  // A gross weight of 0 is shown, while a missing net weight is empty. `freightMode` works as text
  // too.
  expect(rowsOf({ minQty: 10, minQtyUnit: '箱', invoiceIncluded: 0, freightMode: '1', grossWeight: 0 })).toEqual({
    品种: '硬粉西红柿',
    规格: '—',
    数量: '库存登录后可见',
    单位: '—',
    产地: '—',
    是否含票: '不含票',
    用途: undefined,
    起批量: '10箱（本单）',
    运费: '买方承担',
    毛重: '0公斤',
    净重: '',
    备注: undefined,
  })
  expect(rowsOf({ minQty: 0, invoiceIncluded: true, freightMode: 5, netWeight: '22', weightUnit: '斤' })).toMatchObject(
    {
      是否含票: '含票',
      起批量: '',
      运费: '免运费',
      净重: '22斤',
    },
  )
  expect(deliveryRows(listing({ goodsPeriod: '现摘', qualityStandard: '' }))).toEqual([['采收日期', '现摘']])
})

it('shows the notices that the description does not repeat', () => {
  // The first three blocks stay: typed text, one whose blank title falls back to its type, and a
  // picture with a title of its own. The other three go: the description already contains 产地直发,
  // one is switched off with '0', and one is blank.
  const blocks = [
    { blockType: 5, blockText: '先验货\n再卸车' },
    { blockType: 2, blockTitle: ' ', blockText: '<p>当天 包退</p>', isShow: null as never },
    { blockType: 9, blockTitle: ' 包装 ', blockText: '<img src="a.png">' },
    { blockType: 1, blockText: '<b>产地</b> 直发' },
    { blockType: 4, blockText: '冷链', isShow: '0' },
    { blockType: 4, blockText: '  ' },
  ]
  expect(noticesOf(listing({ content: '<p>寿光&nbsp;产地直发</p>', blocks }))).toEqual([
    { title: '采购须知', html: '先验货\n再卸车', isTyped: true },
    { title: '售后须知', html: '<p>当天 包退</p>', isTyped: false },
    { title: '包装', html: '<img src="a.png">', isTyped: false },
  ])
})

// Spaces and line breaks alone are not content, but a picture without text is, whatever the case
// of its tag.
it.each([
  ['<p>&nbsp;</p>\n<br>', false],
  ['<p><IMG src="a.png"></p>', true],
  ['<p>寿光</p>', true],
  [null, false],
])('finds something to show in %s: %s', (html, found) => {
  expect(hasContent(html)).toBe(found)
})
