/*
 * Checks how units, quantities and prices become a request, and how a stored quote or a listing
 * gets back into the form. The cases about quotes build a demand with wantedIn, make a form from
 * it with quoteIn or formFrom, and compare what validate, quoteBody or totalText gives. The shared
 * unit table decides the numbers: a fixed quantity passes through kilograms, so the result is the
 * count times the ratio of the demand's unit, divided by the ratio of the quote's unit.
 */
import { describe, expect, it } from 'vitest'
import type { ListingDetail } from '@/api/products'
import type { DemandDetail } from '@/api/purchases'
import { validate } from '@/core/form/validators'
import { formFrom, patchForUnit, newQuote, type QuoteForm, rulesFor, quoteBody, totalText } from './form'
import { certsOf, patchForListing, picturesOf } from './listing'
import type { Wanted } from './units'

const [JIN, KG, TON, BOX, BAG] = [1, 2, 3, 4, 5]
/**
 * `ratio` is the kilograms in one unit. The 1 of 箱 stands for an unknown weight because 箱 is no
 * unit of weight, so boxes need a typed ratio, while 袋 comes with a usable 25.
 */
const UNITS = [
  { unitId: JIN, unitName: '斤', isWeight: 1, ratio: 0.5, isDefault: 1 },
  { unitId: KG, unitName: '公斤', isWeight: 1, ratio: 1 },
  { unitId: TON, unitName: '吨', isWeight: 1, ratio: 1000 },
  { unitId: BOX, unitName: '箱', isWeight: 0, ratio: 1 },
  { unitId: BAG, unitName: '袋', isWeight: 0, ratio: 25 },
]

function wantedIn(unitId: number, demand: Partial<DemandDetail> = {}): Wanted {
  // Without overrides the demand has a fixed quantity of 500, as text with decimals. Other cases
  // pass plain numbers, and the form has to cope with both.
  return { demand: { id: 1, unitId, quantityMode: 1, quantity: '500.000', ...demand }, units: UNITS }
}

const UNLIMITED = { quantityMode: 'unlimited', quantity: 0 }

/** A new quote in this unit. `typed` is filled in afterwards. */
function quoteIn(unitId: number, typed: Partial<QuoteForm>, wanted: Wanted): QuoteForm {
  const form = newQuote(wanted)
  // The order of the spreads matters: for another unit, patchForUnit empties the price and, if the
  // demand is unlimited, the quantity. `typed` has to come last or its values would be lost.
  return { ...form, ...patchForUnit(unitId, form, wanted), ...typed }
}

describe('quantity, unit and price', () => {
  // Fixed demands are converted: 500 kg make 50 boxes of 10 kg, 0.5 吨 or 20 bags of 25 kg, and 800
  // 斤 are 400 kg or 40 boxes. A remaining quantity takes the place of the full one. For unlimited
  // demands the typed 40 is sent as it is, because it is already in the unit of the quote. A price
  // of 0 passes validation.
  it.each<[asked: string, wanted: Wanted, unitId: number, typed: Partial<QuoteForm>, sent: object]>([
    ['500 公斤', wantedIn(KG), KG, { unitPrice: '4.5' }, { quantity: 500, unitRatio: 1 }],
    ['500 公斤', wantedIn(KG), BOX, { unitRatio: '10', unitPrice: '44' }, { unitId: BOX, quantity: 50, unitRatio: 10 }],
    ['500 公斤', wantedIn(KG), TON, { unitPrice: '4000' }, { unitId: TON, quantity: 0.5, unitRatio: 1000 }],
    ['500 公斤', wantedIn(KG), BAG, { unitPrice: '99' }, { unitId: BAG, quantity: 20, unitRatio: 25 }],
    [
      '800 斤',
      wantedIn(JIN, { quantity: 800 }),
      BOX,
      { unitRatio: '10', unitPrice: '0' },
      { quantity: 40, unitPrice: 0 },
    ],
    ['what is left of 500', wantedIn(KG, { remainingQuantity: 120.5 }), KG, { unitPrice: '4' }, { quantity: 120.5 }],
    ['500 箱', wantedIn(BOX), BOX, { unitPrice: '30' }, { unitId: BOX, quantity: 500, unitRatio: undefined }],
    ['any', wantedIn(KG, UNLIMITED), BOX, { quantity: '40', unitRatio: '10', unitPrice: '44' }, { quantity: 40 }],
    ['any 箱', wantedIn(BOX, UNLIMITED), JIN, { quantity: '40', unitPrice: '2.2' }, { unitId: JIN, quantity: 40 }],
  ])('are sent for a demand of %s', (_, wanted, unitId, typed, sent) => {
    const form = quoteIn(unitId, typed, wanted)
    // An empty message means that the form is valid. quoteBody relies on this, as it asserts that
    // unit and quantity are not null.
    expect(validate(form, rulesFor(wanted)).message).toBe('')
    expect(quoteBody(form, wanted)).toMatchObject(sent)
  })

  // In the first case the unknown box weight also leaves no converted quantity, but the message
  // has to be the one about the weight, which is what the user can fill in. 0.2 kg are 0.0002 吨,
  // which becomes 0 at three decimals and so counts as no quantity. An empty price and a negative
  // one get the same message.
  it.each<[wanted: Wanted, unitId: number, typed: Partial<QuoteForm>, error: string]>([
    [wantedIn(KG), BOX, { unitPrice: '30' }, '请填写「1 箱 = 多少公斤/斤」'],
    [wantedIn(KG, UNLIMITED), BOX, { quantity: '5', unitPrice: '30' }, '请填写「1 箱 = 多少公斤/斤」'],
    [wantedIn(BOX), JIN, { unitPrice: '3' }, '这条需求按「箱」采购，只能用「箱」报价'],
    [wantedIn(KG, UNLIMITED), KG, { unitPrice: '3' }, '请填写报价数量'],
    [wantedIn(KG, { quantity: 0.2 }), TON, { unitPrice: '3' }, '请填写报价数量'],
    [wantedIn(KG), KG, {}, '请填写报价单价'],
    [wantedIn(KG), KG, { unitPrice: '-1' }, '请填写报价单价'],
    [wantedIn(KG), KG, { unitId: null }, '请选择报价单位'],
  ])('%# are rejected if a value is missing or unclear', (wanted, unitId, typed, error) => {
    expect(validate(quoteIn(unitId, typed, wanted), rulesFor(wanted)).message).toBe(error)
  })

  it('are cleared if they were typed for another unit', () => {
    const wanted = wantedIn(KG, UNLIMITED)
    const form = quoteIn(KG, { unitPrice: '4.5', quantity: '300' }, wanted)
    // Choosing the current unit again must give an empty patch, or the typed price and quantity
    // would be wiped.
    expect(patchForUnit(KG, form, wanted)).toEqual({})
    // The ratio is empty because the 1 of 箱 is read as unknown. The quantity goes too, since for
    // an unlimited demand it counts units of the quote: 300 公斤 must not turn into 300 箱.
    expect(patchForUnit(BOX, form, wanted)).toEqual({ unitId: BOX, unitRatio: '', unitPrice: '', quantity: '' })
  })
})

// 500 kg are 50 boxes of 10 kg, so 50 × 44 plus 40 for freight is 2240. A price of 0 may be sent
// but shows no total, and neither does a missing price or an unknown box weight.
it.each<[typed: Partial<QuoteForm>, total: string]>([
  [{ unitRatio: '10', unitPrice: '44', fees: [{ feeItemId: 'FREIGHT', amount: '40' }] }, '￥2240.00'],
  [{ unitRatio: '10', unitPrice: '0' }, '￥--'],
  [{ unitRatio: '10' }, '￥--'],
  [{ unitPrice: '44' }, '￥--'],
])('%# calculates the total of 500 公斤 in boxes', (typed, total) => {
  const wanted = wantedIn(KG)
  expect(totalText(quoteIn(BOX, typed, wanted), wanted)).toBe(total)
})

describe('an edited quote', () => {
  const stored = { id: 9, unitPrice: '44.00', listing: null }

  // 41.667 boxes of 12 kg would come back as 500.004 kg, so the form has to recognise the whole
  // demand and show 500. With 400 kg remaining, 50 boxes differ from the 40 that are needed; they
  // become 500 kg in the form and 50 boxes again in the request. Unlimited demands keep the 35 in
  // the unit of the quote.
  it.each([
    { wanted: wantedIn(KG), unit: '箱', unitRatio: 10, quantity: '50.000' },
    { wanted: wantedIn(KG), unit: '箱', unitRatio: 12, quantity: 41.667 },
    { wanted: wantedIn(KG, { remainingQuantity: 400 }), unit: '箱', unitRatio: 10, quantity: 50 },
    { wanted: wantedIn(BOX), unit: '箱', unitRatio: null, quantity: 500 },
    { wanted: wantedIn(KG, UNLIMITED), unit: '箱', unitRatio: 10, quantity: 35 },
    { wanted: wantedIn(KG, UNLIMITED), unit: '斤', unitRatio: null, quantity: 35 },
    { wanted: wantedIn(9, { unit: '筐' }), unit: '筐', unitRatio: null, quantity: 500 }, // unit no longer offered
  ])('is sent unchanged: $quantity $unit', ({ wanted, ...measure }) => {
    const form = formFrom({ ...stored, ...measure, unitRatio: measure.unitRatio ?? undefined }, wanted)
    // 筐 is not in UNITS, so the expected id is that of the demand, 9.
    const unit = UNITS.find(({ unitName }) => unitName === measure.unit) ?? wanted.demand
    expect(validate(form, rulesFor(wanted)).message).toBe('')
    expect(quoteBody(form, wanted)).toMatchObject({
      unitId: unit.unitId,
      quantity: Number(measure.quantity),
      unitPrice: 44,
    })
  })

  it('offers the whole quantity again when it changes to the unit of the demand', () => {
    // The form holds 500 and not 500.004, and patchForUnit leaves the quantity of a fixed demand
    // alone, so the quote in 公斤 is for exactly 500.
    const wanted = wantedIn(KG)
    const form = formFrom({ ...stored, unit: '箱', unitRatio: 12, quantity: 41.667 }, wanted)
    expect(quoteBody({ ...form, ...patchForUnit(KG, form, wanted) }, wanted).quantity).toBe(500)
  })

  it('keeps its terms, charges and files', () => {
    const wanted = wantedIn(KG)
    // Payment and invoice differ from the defaults 2 and 0 in formFrom, so a term that gets lost
    // on the way shows up as a difference.
    const terms = {
      payTiming: 3,
      invoiceIncluded: 1,
      deliveryDays: 2,
      remark: '产地直发',
      originText: '河北徐水',
      feeList: [{ feeItemId: 'TOLL', amount: 15.5 }],
      mediaList: [{ fileId: '7', url: '/a.jpg', sort: 0 }],
      certList: [{ certType: 2, certName: '农残速测', issuer: null, fileId: '8', certUrl: '/b.jpg', sort: 0 }],
    }
    const form = formFrom({ ...stored, ...terms, unit: '公斤', quantity: 500 }, wanted)
    // The freight is not among the stored terms: quoteBody adds it up from the charges, here the
    // single 15.5.
    expect(quoteBody(form, wanted)).toMatchObject({ ...terms, freightAmount: 15.5 })
  })

  // A stored quote without a list of charges can still have a freight, which becomes a charge
  // named 运费 without an item id. A freight of 0 gives no charge, and then no freight amount is
  // sent either.
  it.each([
    {
      freightAmount: '40.00',
      sent: { freightAmount: 40, feeList: [{ feeItemId: null, feeName: '运费', amount: 40 }] },
    },
    { freightAmount: 0, sent: { freightAmount: undefined, feeList: [] } },
  ])('has a single freight of $freightAmount as a charge', ({ freightAmount, sent }) => {
    const wanted = wantedIn(KG)
    const form = formFrom({ ...stored, unit: '公斤', quantity: 500, freightAmount }, wanted)
    expect(quoteBody(form, wanted)).toMatchObject(sent)
  })
})

it('leaves out certificates without a name', () => {
  const wanted = wantedIn(KG)
  const file = { ossId: '8', url: '/b.jpg', name: '' }
  // A name of spaces counts as missing. The second certificate gets sort 0, because positions are
  // counted after the nameless one is dropped.
  const cert = { certType: null, certTypeLabel: '', certName: ' ', issuer: '', files: [file] }
  const form = quoteIn(KG, { unitPrice: '4', certs: [cert, { ...cert, certName: ' 绿色食品 ' }] }, wanted)
  expect(quoteBody(form, wanted).certList).toEqual([
    { certType: null, certName: '绿色食品', issuer: null, fileId: '8', certUrl: '/b.jpg', sort: 0 },
  ])
})

describe('a listing gives', () => {
  // The price of 84 is for a box of 10 kg, or 8.4 per kilogram. A unit of 5 kg without a price of
  // its own therefore costs 42.
  const APPLES: ListingDetail = { id: 2, variety: '苹果', unit: '箱', listPrice: '84.00', baseUnitRatio: 10 }
  const boxes = { unitId: BOX, unitName: '箱', isBase: 1, ratio: 10, price: 84 }
  const priced = { unitId: BOX, unitRatio: '10', unitPrice: '84' }

  it.each<[what: string, listing: Partial<ListingDetail>, wanted: Wanted, taken: object]>([
    ['its unit with weight and price', { units: [boxes] }, wantedIn(KG), priced],
    ['the same, known by its name alone', {}, wantedIn(KG), priced],
    [
      'the price of its first unit, by weight',
      { unit: '筐', units: [{ ...boxes, isBase: 0, ratio: 5, price: null }] },
      wantedIn(KG),
      { unitRatio: '5', unitPrice: '42' },
    ],
    ['nothing in a unit that is not offered', { unit: '筐' }, wantedIn(KG), {}],
    ['nothing in a unit that the demand cannot be answered in', { unit: '斤' }, wantedIn(BOX), {}],
  ])('%s', (_, listing, wanted, taken) => {
    const offer = patchForListing({ ...APPLES, ...listing }, newQuote(wanted), wanted)
    expect(offer).toMatchObject(taken)
    // toMatchObject accepts any object if {} is expected, so this line is what shows that no price
    // was taken in those cases.
    expect('unitPrice' in offer).toBe('unitPrice' in taken)
  })

  it('its pictures, else its cover, and certificates with a name or picture', () => {
    // The last image has no address and has to be dropped.
    const images = ['/a.jpg', { ossId: 7, path: '/b.jpg' }, {}]
    expect(picturesOf({ images }).map(({ ossId, url }) => [ossId, url])).toEqual([
      ['', '/a.jpg'],
      [7, '/b.jpg'],
    ])
    expect(picturesOf({ images: [], cover: '/c.jpg', coverFileId: 9 })).toMatchObject([{ ossId: 9, url: '/c.jpg' }])
    // An issuer alone is not enough for a certificate to be taken over.
    expect(certsOf({ certs: [{ issuer: '市场' }, { certName: '检测报告' }] })).toMatchObject([{ certName: '检测报告' }])
  })
})
