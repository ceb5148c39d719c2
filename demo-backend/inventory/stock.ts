/*
 * Serves the stock list and the ledger of movements, and takes stock adjustments. Stock rows show
 * the present state of each product, while ledger rows and totals come from the recorded
 * movements. Both ledger routes select through `foundMovements`, so the same filters give a list
 * and a summary that match. An adjustment goes to `adjust`, which sets the new level and leaves a
 * movement behind.
 */
import { type Context, Hono } from 'hono'
import type { InventoryLedgerEntry, InventoryLedgerSummary, InventoryStockItem } from '@/api/inventory'
import { roundMoney, sumMoney } from '@/domain/money'
import { sumQuantities } from '@/domain/warehouse'
import type { Tour, Write } from '../app'
import { ok, okPage } from '../envelope'
import { isSameId } from '../market'
import type { Demo } from '../session'
import { books, clerkOf, movementsOf, productsOf } from './book'
import { adjust, type Movement, ownProduct, type Product } from './documents'
import { worthOf } from './goods'

export const TOUR: Tour[] = [
  { url: '/pages-inventory/stock/list', as: '01' },
  { url: '/pages-inventory/stock/list', as: '06' },
  { url: '/pages-inventory/stock/list', as: '03', note: '还没有库存' },
  { url: '/pages-inventory/stock/form', as: '01' },
  { url: '/pages-inventory/stock/form?productId=9008', as: '01' },
  { url: '/pages-inventory/ledger/list', as: '01' },
  { url: '/pages-inventory/ledger/list?productId=9008&productName=胡萝卜', as: '01' },
  { url: '/pages-inventory/ledger/list', as: '03', note: '还没有流水' },
]

export const WRITES: Write[] = [
  {
    url: '/pages-inventory/stock/form?productId=9008',
    as: '01',
    fill: { '实盘库存(斤)': '20', '成本单价(元)': '1.15', 调整原因: ['正常损耗'] },
    tap: ['提交调整', '提交'],
    // Collects the balance after each downward adjustment, oldest first, then the cost. The 30
    // comes from the seeded adjustment, the 20 from this form.
    look: (market) => {
      const { movements, products } = books(market)
      const adjusted = movements.filter(({ productId, bizType }) => productId === 9008 && bizType === '50')
      return [...adjusted.map(({ balance }) => balance), products.find(({ id }) => id === 9008)!.averageCost]
    },
    result: [30, 20, 1.15],
  },
]

/** A product with less stock than this is shown as 缺货, whatever its unit. */
const SHORT = 50

export const routes = new Hono<Demo>()

function stockRow(product: Product): InventoryStockItem {
  const { id, productName, unit, qty, averageCost } = product
  // 49 is short, 50 is not.
  const [stockStatus, stockStatusText] = qty < SHORT ? ['30', '缺货'] : ['10', '正常']
  // The amount comes from the unrounded average, so it can differ slightly from quantity times the
  // cost shown.
  const stock = { currentQty: qty, avgCost: roundMoney(averageCost), stockAmount: worthOf(product) }
  return { productId: id, productName, unit, ...stock, stockStatus, stockStatusText }
}

routes.get('/app/inventory/stock/list', (c) => {
  const { keyword = '' } = c.req.query()
  // A product that is switched off stays listed until its stock is gone. One in use is listed even
  // at zero.
  const found = productsOf(clerkOf(c)).filter(
    ({ productName, qty, status }) => productName.includes(keyword) && (qty > 0 || status !== '1'),
  )
  return okPage(c, found.map(stockRow))
})

routes.post('/app/inventory/stock/adjust', async (c) => {
  // The type follows the signature of `adjust`. `currentQty` in an item is the level to reach:
  // 4000 on a stock of 3980 adds 20.
  const { items } = await c.req.json<{ items: Parameters<typeof adjust>[1] }>()
  adjust(clerkOf(c), items)
  return ok(c, null)
})

// ---- movements

const BIZ_TYPE_TEXTS: Readonly<Record<string, string>> = {
  10: '进货',
  20: '销售',
  30: '盘盈',
  31: '盘亏',
  40: '调增',
  50: '调减',
  91: '作废回冲',
}

/**
 * Goes by the sign, because the type does not settle it: a void (91) brings goods back for a sale
 * and takes them out for a purchase. A change of 0 counts as "out".
 */
function directionOf({ change }: Movement): 'in' | 'out' {
  return change > 0 ? 'in' : 'out'
}

function foundMovements(c: Context<Demo>): Movement[] {
  // Days are compared as text. The empty string sorts before every date and "9" after those of
  // this era, so a missing bound excludes nothing. Both end days are included.
  const { productId, bizType, direction, beginDate = '', endDate = '9' } = c.req.query()
  return movementsOf(clerkOf(c)).filter(
    (movement) =>
      (!productId || isSameId(movement.productId, productId)) &&
      (!bizType || bizType.split(',').includes(movement.bizType)) &&
      (!direction || directionOf(movement) === direction) &&
      movement.time.slice(0, 10) >= beginDate &&
      movement.time.slice(0, 10) <= endDate,
  )
}

/**
 * Ids come from a rising counter, so their order is the order of time. Quantities compare without
 * their sign: −4 is larger than 3.
 */
const ORDERS: Readonly<Record<string, (a: Movement, b: Movement) => number>> = {
  timeAsc: (a, b) => a.id - b.id,
  qtyAsc: (a, b) => Math.abs(a.change) - Math.abs(b.change),
  qtyDesc: (a, b) => Math.abs(b.change) - Math.abs(a.change),
}

routes.get('/app/inventory/ledger/list', (c) => {
  const clerk = clerkOf(c)
  // `filter` has made a new array, so sorting in place leaves the books alone. Without a known
  // sort the order stays as found, newest first.
  const rows = foundMovements(c)
    .sort(ORDERS[c.req.query('sort') ?? ''] ?? (() => 0))
    .map((movement): InventoryLedgerEntry => {
      const { id, productId, bizNo, bizType, change, balance, time } = movement
      // Read from the product at request time, so renaming it also changes its old entries.
      const { productName, unit } = ownProduct(clerk, productId)
      const moved = { direction: directionOf(movement), qty: Math.abs(change), balanceQty: balance }
      return { id, bizNo, bizType, bizTypeText: BIZ_TYPE_TEXTS[bizType], productName, unit, ...moved, bizTime: time }
    })
  return okPage(c, rows)
})

routes.get('/app/inventory/ledger/summary', (c) => {
  const found = foundMovements(c)
  // Splits the movements by direction. If the query already asks for "in", nothing is left for the
  // "out" totals.
  const [into, out] = (['in', 'out'] as const).map((way) => found.filter((movement) => directionOf(movement) === way))
  const quantityOf = (some: Movement[]) => sumQuantities(some.map(({ change }) => Math.abs(change)))
  // Adds the amounts stored with the movements, which are at cost and carry no sign. `change` does
  // have one, hence `Math.abs` above.
  const amountOf = (some: Movement[]) => sumMoney(some.map(({ amount }) => amount))
  return ok<InventoryLedgerSummary>(c, {
    recordCount: found.length,
    inQty: quantityOf(into!),
    outQty: quantityOf(out!),
    inAmount: amountOf(into!),
    outAmount: amountOf(out!),
  })
})
