/*
 * Builds the sample stock books by playing a history of documents through `buy`, `sell`, `count`,
 * `adjust` and `voidDocument`, the oldest first. Stock, average costs and movements therefore
 * result from the documents and agree with them. Nothing is random: prices, quantities and kinds
 * follow from a turn number, so ids come out the same as long as the order of calls does. Tours
 * and tests elsewhere name such ids, and adding or moving a call here can shift them.
 */
import { roundMoney } from '@/domain/money'
import { regionPath } from '../common/regions'
import { resolveDates } from '../dates'
import { companyOf, type Market } from '../market'
import { adjust, type Books, buy, type Clerk, count, type Product, sell, voidDocument } from './documents'

const FIRST_ID = 9001

const SUPPLIERS = [
  { supplierName: '葛长顺', supplierPhone: '13800000003' },
  { supplierName: '产地代办' },
  {},
  { supplierName: '一级批发商', supplierPhone: '13800000021' },
]
const PLACES = ['河北省保定市', '河北省石家庄市', '河北省廊坊市']

/** The sample stock books: a month of the vegetable merchant (100101), and a few days of the fruit trader (100103). */
export function seedBooks(market: Market): Books {
  const books: Books = { products: [], documents: [], movements: [] }
  let lastId = FIRST_ID - 1
  // One counter for both merchants. The 28 vegetables take 9001 to 9028, and the first purchase
  // gets 9029.
  const nextId = () => ++lastId

  const at = (tenantCode: string, when: string): Clerk => {
    const time = resolveDates(when, market.start)
    // The spread copies references, so all clerks add to the same three arrays. Replacing an array
    // in `books` would cut them off from it.
    return { ...books, tenantCode, name: companyOf(market, tenantCode)!.contactUserName!, time, nextId }
  }
  const day = ({ time }: Clerk) => `${time.slice(0, 10)} 00:00:00`

  function purchase(clerk: Clerk, products: readonly Product[], turn: number) {
    const items = products.map((product, index) => {
      // Buys at 76% to 84% of the market price: turn 30 gives 76% for the first product and 84%
      // for the fifth. That lies between the normal selling price and the 60% for leftovers.
      const unitPrice = roundMoney(priceOf(product) * (0.76 + ((turn + index) % 5) / 50))
      return { productId: product.id, qty: 400 + 100 * ((turn + index) % 4), unitPrice, origin: product.defaultOrigin! }
    })
    buy(clerk, { ...SUPPLIERS[turn % SUPPLIERS.length], inDate: day(clerk), items })
  }

  /** Sells a fifth of each product. Some goods are leftovers, and are sold below their cost. */
  function sale(clerk: Clerk, products: readonly Product[], turn: number) {
    const items = products.map((product, index) => {
      const isLeftOver = (turn + index) % 11 === 0
      const unitPrice = roundMoney(priceOf(product) * (isLeftOver ? 0.6 : 1))
      // Rounds down to tens, so a sale cannot exceed the stock: 600 gives 120, and less than 50
      // gives 0.
      return { productId: product.id, qty: Math.floor(product.qty / 50) * 10, unitPrice }
    })
    // Runs through the customer types "10" to "40": turn 30 gives "30".
    const customerType = `${1 + (turn % 4)}0`
    sell(clerk, { customerType, salePlace: PLACES[turn % PLACES.length], saleDate: day(clerk), items })
  }

  function stocktake(clerk: Clerk, products: readonly Product[], turn: number) {
    const items = products.map(({ id, qty }, index) => {
      // In turn 29 the first product has 3 too many, the second is right and the third lacks 4.
      // Only losses get a reason.
      const difference = [0, -4, -2.5, 0, 3][(turn + index) % 5]!
      return { productId: id, bookQty: qty, actualQty: qty + difference, diffReason: difference < 0 ? '10' : undefined }
    })
    count(clerk, { checkDate: day(clerk), checkBy: clerk.name, items })
  }

  // The vegetable merchant trades three kinds at a time. Each kind has its turn about every two weeks.
  const greens = addProducts('100101', varietiesOfType(2))
  // With 28 vegetables, turn 30 picks positions 10, 19 and 0. The offsets keep the three apart.
  const threeKinds = (turn: number) => [0, 9, 18].map((step) => greens[(5 * turn + step) % greens.length]!)

  for (let ago = 30; ago > 0; ago--) {
    // The first day buys every vegetable, so that later sales and stocktakes find stock. After
    // that there is a purchase every other day.
    if (ago % 2 === 0) purchase(at('100101', `-${ago}d 04:30`), ago === 30 ? greens : threeKinds(ago), ago)
    // Voids whatever document came last, so its place in the day matters. Day 20 loses its
    // purchase; day 5 has none, so the sale of day 6 goes.
    if (ago % 15 === 5) takeBackLast(at('100101', `-${ago}d 05:10`))
    // On odd days this sells the kinds that were bought the day before.
    sale(at('100101', `-${ago}d 09:20`), threeKinds(ago + 1), ago)
    if (ago % 15 === 8) takeBackLast(at('100101', `-${ago}d 11:40`))
    if (ago % 2) stocktake(at('100101', `-${ago}d 17:30`), threeKinds(ago + 2), ago)
    // Day 3 loses its stocktake. Day 18 has none, so its sale is voided.
    if (ago % 15 === 3) takeBackLast(at('100101', `-${ago}d 17:50`))
  }
  const [short, off] = ['胡萝卜', '荠菜'].map((name) => greens.find(({ productName }) => productName === name)!)
  // Brings the carrots below the limit for 缺货. The purchase that follows takes positions 15, 24
  // and 5, so it does not refill them.
  adjust(at('100101', '-1d 17:55'), [{ productId: short!.id, currentQty: 30, reason: '漏记销售' }])
  purchase(at('100101', '-230m'), threeKinds(3), 1)
  sale(at('100101', '-50m'), threeKinds(4), 1)
  // Comes last, when the product still has stock, so the books contain one that is switched off
  // but not sold out.
  off!.status = '1'

  // The fruit trader has only four kinds.
  const fruit = addProducts('100103', varietiesOfType(1).slice(0, 4))
  purchase(at('100103', '-6d 05:00'), fruit, 2)
  sale(at('100103', '-4d 08:30'), fruit.slice(0, 2), 1)
  sale(at('100103', '-2d 08:30'), fruit.slice(2), 2)
  stocktake(at('100103', '-1d 17:00'), fruit, 1)
  return books

  function takeBackLast(clerk: Clerk) {
    voidDocument(clerk, books.documents.at(-1)!)
  }

  function priceOf({ categoryId }: Product) {
    return market.varieties.find((variety) => variety.categoryId === categoryId)!.price
  }

  function varietiesOfType(type: number) {
    return market.varieties.filter(({ marketType }) => marketType === type)
  }

  function addProducts(tenantCode: string, varieties: Market['varieties']): Product[] {
    const products = varieties.map(({ categoryId, name, unitName, originCode, grades }): Product => {
      // The `!` marks need a region for every variety: an unknown origin code stops the seeding
      // with an error.
      const origin = market.regions.find(({ zipCode }) => zipCode === originCode)!
      const [province, city] = regionPath(market.regions, origin).map(({ regionName }) => regionName)
      const goods = {
        productCode: `${categoryId}001`,
        productName: name,
        unit: unitName,
        categoryId,
        grade: grades[0],
      }
      return {
        ...goods,
        id: nextId(),
        tenantCode,
        defaultOrigin: `${province}${city}`,
        status: '0',
        qty: 0,
        averageCost: 0,
      }
    })
    books.products.push(...products)
    return products
  }
}
