/*
 * Registers purchases and sales by passing the posted document to `buy` or `sell`, the same
 * functions that create the sample history. The tests in `WRITES` fill in the forms and then read
 * the new lines back through `newLines`.
 */
import { Hono } from 'hono'
import type { Tour, Write } from '../app'
import { ok } from '../envelope'
import type { Market } from '../market'
import type { Demo } from '../session'
import { books, clerkOf } from './book'
import { buy, sell } from './documents'

export const TOUR: Tour[] = [
  { url: '/pages-inventory/purchase/form', as: '01' },
  { url: '/pages-inventory/purchase/form', as: '03', note: '还没有商品' },
  { url: '/pages-inventory/sale/form', as: '01' },
  { url: '/pages-inventory/sale/form', as: '03', note: '还没有商品' },
]

/** For the tests in `WRITES`: the lines of all documents that users have created. */
export function newLines(market: Market) {
  // Seeded ids count up from 9001 and stay below the limit. Each line becomes one entry, such as
  // ["purchase", "菠菜", 300], so a document with two lines gives two.
  const { documents, products } = books(market)
  return documents
    .filter(({ id }) => id > 100_000)
    .flatMap(({ kind, lines }) =>
      lines.map(({ productId, qty }) => [kind, products.find(({ id }) => id === productId)!.productName, qty]),
    )
}

export const WRITES: Write[] = [
  {
    url: '/pages-inventory/purchase/form',
    as: '01',
    fill: { 商品名: ['菠菜（斤） +添加'], 数量: '300', '进货单价（元）': '1.15' },
    tap: ['提交登记'],
    look: newLines,
    result: [['purchase', '菠菜', 300]],
  },
  {
    url: '/pages-inventory/sale/form',
    as: '01',
    fill: {
      销售地: ['河北省', '保定市', '确认'],
      商品名: ['菠菜（斤） +添加'],
      数量: '30',
      '销售单价（元）': '2.8',
    },
    tap: ['提交登记'],
    look: newLines,
    result: [['sale', '菠菜', 30]],
  },
]

export const routes = new Hono<Demo>()

routes.post('/app/inventory/purchase', async (c) => {
  buy(clerkOf(c), await c.req.json())
  return ok(c, null)
})

// `sell` refuses the whole document if one line exceeds the stock, and the success answer is then
// never reached.
routes.post('/app/inventory/sale', async (c) => {
  sell(clerkOf(c), await c.req.json())
  return ok(c, null)
})
