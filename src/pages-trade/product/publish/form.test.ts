/*
 * Checks the way of a listing from stored data through the form to the request body and back,
 * together with the validation rules, category matching and draft summaries. The first test saves
 * and reloads through the demo connection; the others call the functions directly. POTATOES serves
 * as a stored listing and as the expected result, and FILLED as a form that passes every rule.
 * Tests spread these constants into new objects instead of changing them, so they don't depend on
 * each other's order.
 */
import { expect, it, vi } from 'vitest'
import { fetchTradeUnits } from '@/api/catalogue'
import { createProduct, fetchMyProductDetail, type ProductTerms, updateProduct } from '@/api/products'
import { validate } from '@/core/form/validators'
import { dayAfter } from '@/core/format/days'
import { createErrand } from '@/core/request/errand'
import { descriptionToBlocks } from '@/domain/description'
import { treeOf } from '@/store/category-tree'
import { connectDemo } from '../../../../tests/demo'
import { KEEP_VISIBILITY } from '../../audience'
import { changedProductBody, contentFrom, productBody } from './body'
import { draftOf } from './draft'
import { copyFrom, formFrom, formFromDraft, newForm, type ProductForm, patchForUnit } from './form'
import { PRODUCT_RULES } from './rules'
import { categoriesIn } from './use-category-guess'

// Vitest moves this call above the imports, so the modules under test already load with the mocked
// messages.
vi.mock('@/platform/messages')

const JIN = { unitId: 1, unitName: '斤', unitCode: 'JIN', isWeight: 1, ratio: 0.5 }
const TON = { unitId: 3, unitName: '吨', isWeight: 1, ratio: 1000 }
const BOX = { unitId: 4, unitName: '箱', isWeight: 0, ratio: 1 }
/**
 * The box comes first on purpose of no test, yet new forms are expected to start with 斤: the
 * default unit is not simply the first in the list.
 */
const UNITS = [BOX, JIN, TON]
const SHOP = { storeId: 301, storeName: '秦记蔬菜', tenantCode: '100101' }

/**
 * Starting from the body of an empty form gives every key that productBody sends. Several values
 * are easy to lose on the way: a table and a video that blocks can't hold, a box of 10 kg where
 * the unit list says 1, and an isShow of 0, which `||` instead of `??` would turn into 1.
 */
const POTATOES: ProductTerms = {
  ...productBody(newForm(UNITS, SHOP)),
  productName: '荷兰十五土豆',
  categoryId: 10010203,
  productPrice: 26,
  linePrice: 28,
  limitQty: 500,
  warnStock: 20,
  quantity: 200,
  units: [{ unitId: 4, isBase: 1, ratio: 10, price: 26, stock: 200, isSale: 1, sort: 10 }],
  validUntil: '2027-03-01 23:59:59',
  weightUnit: '公斤',
  grossWeight: 10.5,
  content: '<table><tr><td>淀粉</td></tr></table><video src="/a.mp4"></video>',
  mediaFileIds: ['places/field.svg', 'places/stall-green.svg'],
  productImageId: 'places/field.svg',
  tagIds: ['2'],
  visibility: 2,
  visibleUserIds: [102],
  goodsPeriod: '次日达',
  ladders: [{ unitId: 4, minQty: 50, maxQty: null, unitPrice: 25, sort: 1 }],
  attrs: [{ attrName: '口感', attrValue: '粉', attrUnit: '', attrSource: 1, isFilter: 0, sort: 1 }],
  blocks: [{ blockType: 2, blockTitle: '售后须知', blockText: '当天\n验货', isShow: 0, sort: 5 }],
  certs: [
    {
      certType: '1',
      certName: null,
      certNo: 'A1',
      issuer: null,
      validStart: null,
      validEnd: '2027-05-01',
      fileId: 'places/paper.svg',
    },
  ],
}
const SENT = { tenantCode: '100101', submitOnline: true, idempotencyKey: 'a' } as const

it('changes the price of a listing and nothing else', async () => {
  connectDemo('01')
  const productId = (await createProduct({ ...POTATOES, ...SENT }, null, createErrand()))!
  const stored = await fetchMyProductDetail(productId)
  const form = formFrom(stored, await fetchTradeUnits())
  // The price is typed once but arrives twice, as productPrice and as the price of the base unit.
  // The description isn't in this request, because form.content still holds the stored HTML.
  await updateProduct(
    { ...changedProductBody({ ...form, productPrice: '30' }, stored), ...SENT, productId },
    createErrand(),
  )
  expect(await fetchMyProductDetail(productId)).toMatchObject({
    ...POTATOES,
    productPrice: 30,
    units: [{ ...POTATOES.units[0], price: 30 }],
  })
})

it('sends the other units of a listing back unchanged', () => {
  // Bags come first but have isBase 0, so the form must find its unit by isBase and not by
  // position. In the result the form's unit leads and the bags follow with their price of 62.
  const bags = { unitId: 1, isBase: 0, ratio: 25, price: 62, stock: 80, isSale: 1, sort: 20 }
  const stored = { ...POTATOES, units: [bags, ...POTATOES.units] }
  const form = { ...formFrom(stored, UNITS), productPrice: '30' }
  expect(changedProductBody(form, stored).units).toEqual([{ ...POTATOES.units[0], price: 30 }, bags])
})

it('copies no ids of stored rows', () => {
  // formFrom copies the whole block, blockId included; productBody drops the id by picking fields
  // one by one. toEqual would fail on the extra key.
  const stored = { ...POTATOES, blocks: POTATOES.blocks.map((block) => ({ ...block, blockId: 7 })) }
  expect(productBody(copyFrom(stored, UNITS)).blocks).toEqual(POTATOES.blocks)
})

it('clears hidden prices when the unit changes', () => {
  // The stored linePrice of 28, limitQty of 500 and ladder at 25 were meant for a box.
  // patchForUnit blanks them, and productBody turns the blank figures into null.
  const form = { ...formFrom({ ...POTATOES, units: [] }, UNITS), ...patchForUnit(JIN) }
  expect(productBody(form)).toMatchObject({ linePrice: null, limitQty: null, ladders: [], units: [{ ratio: 0.5 }] })
})

// For weight units the platform's weight wins, so a 斤 stored with 1 still reads as 0.5. For a box
// the stored number counts, and 0 becomes '' so that the seller has to enter a weight. Unit 99
// isn't in UNITS, which leaves only the stored ratio to go by.
it.each([
  { unit: JIN, stored: 1, kilograms: '0.5' },
  { unit: JIN, stored: 0.5, kilograms: '0.5' },
  { unit: TON, stored: null, kilograms: '1000' },
  { unit: BOX, stored: 10, kilograms: '10' },
  { unit: BOX, stored: 1, kilograms: '1' },
  { unit: BOX, stored: 0, kilograms: '' },
  { unit: { unitId: 99, unitName: '车' }, stored: 2500, kilograms: '2500' },
])('reads a stored weight of $stored for a $unit.unitName as $kilograms kg', ({ unit, stored, kilograms }) => {
  const { units } = formFrom({ units: [{ ...unit, isBase: 1, ratio: stored }] }, UNITS)
  expect(units[0]!.ratio).toBe(kilograms)
})

/**
 * Valid as it stands, so each case below fails only through what it overrides. The quantity has
 * four decimals to make the rounding visible.
 */
const FILLED: ProductForm = {
  ...newForm(UNITS, SHOP),
  productName: '土豆',
  categoryId: 10010203,
  quantity: '12.3456',
  productPrice: '3',
}
const CERT = { certType: '' as const, certName: '', certNo: '', issuer: '', validStart: '', validEnd: '', fileList: [] }
/**
 * A box has no weight of its own, so validation depends entirely on this ratio.
 */
const boxOf = (ratio: string) => [{ unitId: 4, unitName: '箱', ratio, sort: 10 }]

// Where two fields are wrong, the expected message is that of the earlier rule, so reordering
// PRODUCT_RULES changes what users see first. '3..5' fails because NaN >= 0 is false. An empty
// quantity passes the figure check, as Number('') is 0; only the required rule stops it, and that
// is skipped for unlimited goods.
it.each<{ error: string; given: Partial<ProductForm> }>([
  { error: '', given: {} },
  { error: '请填写商品名称', given: { productName: ' ', categoryId: null } },
  { error: '请选择所属类目', given: { categoryId: null, quantity: '' } },
  { error: '请填写库存，或把数量模式改为「不限量」', given: { quantity: '' } },
  { error: '', given: { quantity: '', quantityMode: 'unlimited' } },
  { error: '库存填写有误，请重新填写', given: { quantity: '-1' } },
  { error: '请选择商品的销售单位', given: { units: [] } },
  { error: '请填写「1 个销售单位 = 多少公斤/斤」的折算（必须大于 0）', given: { units: boxOf('') } },
  { error: '', given: { units: boxOf('10') } },
  { error: '标价填写有误，请重新填写', given: { productPrice: '3..5' } },
  { error: '有一条证明材料没选「材料类型」，请补充', given: { certs: [CERT] } },
  { error: '产能预售 / 长协供货必须填写「到货日期」', given: { saleMode: 3 } },
  { error: '产能预售 / 长协供货必须填写「到货日期」', given: { supplyMode: 2 } },
  { error: '购买须知必须填写标题', given: { blocks: [{ blockType: 1, blockTitle: '' }] } },
])('says "$error" of $given', ({ error, given }) => {
  expect(validate({ ...FILLED, ...given }, PRODUCT_RULES).message).toBe(error)
})

it('sends only values that apply to the chosen modes', () => {
  // All contract fields are filled in, so the nulls expected for spot goods prove that productBody
  // removes them.
  const contract = { agreementMinDays: '90', agreementMinQty: '5', priceAdjustMode: 2, arriveDate: '2027-02-01' }
  const spot = productBody({ ...FILLED, ...contract, validUntil: '' })
  expect(spot).toMatchObject({ agreementMinDays: null, priceAdjustMode: null, arriveDate: null, validUntil: null })
  expect(spot).toMatchObject({ quantity: 12.346, units: [{ stock: 12.3456, ratio: 0.5 }], content: '<p></p>' })

  // FILLED still has a quantity of 12.3456 and warnStock is '5', but the unlimited mode must
  // override both.
  const agreed = productBody({ ...FILLED, ...contract, supplyMode: 2, quantityMode: 'unlimited', warnStock: '5' })
  expect(agreed).toMatchObject({
    agreementMinDays: 90,
    agreementMinQty: 5,
    priceAdjustMode: 2,
    arriveDate: '2027-02-01',
  })
  expect(agreed).toMatchObject({ quantity: 0, warnStock: null, units: [{ stock: -1 }] })
})

it('leaves the audience of a listing as it is, unless the user chooses one', () => {
  // The key has to be absent, not null, for the stored audience to stay as it is.
  expect(productBody({ ...FILLED, visibility: KEEP_VISIBILITY })).not.toHaveProperty('visibility')
  expect(productBody({ ...FILLED, visibility: 2, visibleUserIds: [102] })).toMatchObject({ visibleUserIds: [102] })
})

it('writes a description that can be read back unchanged', () => {
  // The characters <, & and " would break the HTML or the address if they weren't escaped. The
  // text has no line break, since each line would come back as a block of its own.
  const blocks = [
    { type: 'text' as const, text: '个头 < 3 两 & "净菜"' },
    { type: 'image' as const, fileList: [{ url: 'https://a.test/b.png?c=1&d=2' }] },
  ]
  expect(descriptionToBlocks(contentFrom(blocks))).toEqual(blocks)
  expect(
    contentFrom([
      { type: 'image', fileList: [] },
      { type: 'text', text: ' ' },
    ]),
  ).toBe('')
})

it('adds separately stored pictures to the description', () => {
  // '/a.png' is both in the HTML and among the separate pictures and must appear once; '/b.png' is
  // only separate and goes to the end. Ids and addresses are paired by position.
  const stored = { content: '<p>沙地<img src="/a.png"></p>', detailFileIds: [1, 2], detailUrls: ['/a.png', '/b.png'] }
  const { descBlocks } = formFrom(stored, UNITS)
  expect(descBlocks.map((block) => (block.type === 'text' ? block.text : block.fileList[0]!.url))).toEqual([
    '沙地',
    '/a.png',
    '/b.png',
  ])
})

it('replaces an expiry date that has passed', () => {
  // A copy gives up the product number but keeps the price, now as text.
  const copy = copyFrom({ ...POTATOES, productNo: 'T-1', validUntil: '2020-01-01 23:59:59' }, UNITS)
  expect(copy).toMatchObject({ productNo: '', validUntil: dayAfter(1), productPrice: '26' })
  expect(formFrom({ validUntil: '2020-01-01 23:59:59' }, UNITS).validUntil).toBe(dayAfter(1))

  // An old draft without a price, from a shop that isn't in the list: the price falls back to the
  // '' of the new form and the shop to its 301.
  const { productPrice: _, ...older } = { ...FILLED, validUntil: '2020-01-01', storeId: 999 }
  const restored = formFromDraft(older, newForm(UNITS, SHOP), [SHOP])
  expect(restored).toMatchObject({ productName: '土豆', productPrice: '', validUntil: dayAfter(1), storeId: 301 })
})

const { leaves } = treeOf([
  { id: 1, name: '茄果类', children: ['西红柿', '红柿', '姜'].map((name, index) => ({ id: 11 + index, name })) },
])

// 西红柿 contains 红柿, so the first name matches both, and the user would be asked to choose. 姜 is
// never found, because names of one character are skipped: they turn up inside too many other
// words.
it.each([
  { name: '山东寿光西红柿', found: ['西红柿', '红柿'] },
  { name: '火晶红柿', found: ['红柿'] },
  { name: '小黄姜', found: [] },
])('finds the categories $found in $name', ({ name, found }) => {
  expect(categoriesIn(name, leaves).map((leaf) => leaf.name)).toEqual(found)
})

it('summarises the goods of a draft', () => {
  const circumstances = { category: leaves[0], step: 0 }
  // The summary shows the quantity as typed, without the rounding of the request body.
  expect(draftOf({ ...FILLED, grade: '一级' }, circumstances)).toMatchObject({
    title: '土豆',
    summary: '茄果类 · 西红柿 · 一级\n限量 · 12.3456斤',
  })
  // The defaults of a new form, such as its unit, shop and expiry date, don't count as content.
  // Neither does the category passed in here: only the form's own categoryId does.
  expect(draftOf(newForm(UNITS, SHOP), circumstances)).toBeNull()
})
