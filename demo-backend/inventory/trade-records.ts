/*
 * Lists purchases and sales, shows one with its lines, and voids documents of all three kinds. A
 * list request runs from `foundDocuments` through `sorted` to a row function, and a detail request
 * extends the same row with `items`. Totals are calculated from the lines on each request.
 * `headOf`, `foundDocuments` and `lineFields` are not tied to prices, so they suit stocktakes as
 * well.
 */
import { type Context, Hono } from 'hono'
import type { InventoryPurchase, InventorySale } from '@/api/inventory-documents'
import { INVENTORY_STATUS } from '@/domain/inventory'
import { roundMoney, sumPrices, multiplyPrice } from '@/domain/money'
import { sharedUnit, sumQuantities } from '@/domain/warehouse'
import type { Tour, Write } from '../app'
import { ok, okPage, refuse } from '../envelope'
import type { Market } from '../market'
import type { Demo } from '../session'
import { books, clerkOf, documentsOf, findDocument } from './book'
import { type Clerk, type Document, type Kind, type Line, ownProduct, voidDocument } from './documents'

export const TOUR: Tour[] = [
  { url: '/pages-inventory/purchase/list', as: '01' },
  { url: '/pages-inventory/purchase/list', as: '03', note: '还没有进货' },
  { url: '/pages-inventory/purchase/detail?id=9029', as: '01', note: '二十八种' },
  { url: '/pages-inventory/purchase/detail?id=9049', as: '01', note: '已作废' },
  { url: '/pages-inventory/sale/list', as: '01' },
  { url: '/pages-inventory/sale/list', as: '03', note: '还没有销售' },
  { url: '/pages-inventory/sale/detail?id=9067', as: '01', note: '一种低于成本' },
  { url: '/pages-inventory/sale/detail?id=9067', as: '06', note: '别家的单据' },
]

/**
 * Fails with an error if no document has this id, so a shifted sample id shows up at once.
 */
export const statusOf = (market: Market, id: number) =>
  books(market).documents.find((document) => document.id === id)!.status

export const WRITES: Write[] = [
  {
    url: '/pages-inventory/purchase/detail?id=9090',
    as: '01',
    tap: ['作废此进货单', '确定作废'],
    look: (market) => statusOf(market, 9090),
    result: '90',
  },
  {
    url: '/pages-inventory/sale/detail?id=9087',
    as: '01',
    tap: ['作废此销售单', '确定作废'],
    look: (market) => statusOf(market, 9087),
    result: '90',
  },
]

export const routes = new Hono<Demo>()

// ---- what all documents share

export function headOf({ id, status, lines }: Document) {
  // Every status other than voided reads as confirmed.
  const statusText = status === INVENTORY_STATUS.VOIDED ? '已作废' : '已确认'
  return { id, status, statusText, itemCount: lines.length }
}

/** The documents of one kind that match the filters in the query. */
export function foundDocuments(c: Context<Demo>, kind: Kind): Document[] {
  // A missing begin or end day falls back to a text that sorts before or after the dates. The time
  // is cut off below, because "… 00:00:00" sorts after the bare day and would exclude the end day
  // itself.
  const { billNo = '', status, beginDate = '', endDate = '9' } = c.req.query()
  return documentsOf(clerkOf(c), kind).filter(
    (document) =>
      document.no.includes(billNo) &&
      (!status || document.status === status) &&
      document.date.slice(0, 10) >= beginDate &&
      document.date.slice(0, 10) <= endDate,
  )
}

/** The fields that the lines of all documents have in common. */
export function lineFields(clerk: Clerk, { id, productId, qty }: Line) {
  // The line stores only the product's id. Name and unit are those the product has now.
  const { productName, unit } = ownProduct(clerk, productId)
  return { id, productName, unit, qty }
}

// Registers one void route for each kind, and `findDocument` searches by the kind in the path.
for (const kind of ['purchase', 'sale', 'check'] as const) {
  routes.post(`/app/inventory/${kind}/:id/void`, (c) => {
    const clerk = clerkOf(c)
    // `refuse` ends the request, so `voidDocument` runs only with a document that was found.
    voidDocument(clerk, findDocument(clerk, kind, c.req.param('id')) ?? refuse('单据不存在'))
    return ok(c, null)
  })
}

// ---- purchases and sales

export function amountOf({ lines }: Document): number {
  return sumPrices(lines.map(({ unitPrice, qty }) => ({ price: unitPrice, quantity: qty })))
}

/**
 * The fields that purchases and sales show alike. Up to three product names appear in full; with
 * five, the summary has the first three followed by "等5种".
 */
function totalsOf(clerk: Clerk, document: Document) {
  const goods = document.lines.map((line) => lineFields(clerk, line))
  const names = goods.map(({ productName }) => productName)
  return {
    ...headOf(document),
    productSummary: names.length > 3 ? `${names.slice(0, 3).join('、')}等${names.length}种` : names.join('、'),
    totalQty: sumQuantities(goods.map(({ qty }) => qty)),
    qtyUnit: sharedUnit(goods.map(({ unit }) => ({ unitName: unit }))),
    totalAmount: amountOf(document),
    remark: document.remark,
  }
}

/**
 * Rounds this line by itself, for display. The total must come from `amountOf`, not from adding
 * these amounts.
 */
function pricedLine(clerk: Clerk, line: Line) {
  const { unitPrice, qty } = line
  return { ...lineFields(clerk, line), unitPrice, amount: multiplyPrice(unitPrice, qty) }
}

function purchaseRow(clerk: Clerk, document: Document): InventoryPurchase {
  const { no, date, supplierName, supplierPhone } = document
  return { ...totalsOf(clerk, document), inNo: no, inDate: date, supplierName, supplierPhone }
}

function saleRow(clerk: Clerk, document: Document): InventorySale {
  const { no, date, salePlace } = document
  return { ...totalsOf(clerk, document), outNo: no, saleDate: date, salePlace }
}

/**
 * Sorts in place, which is fine for the new array from `foundDocuments` but would reorder the
 * books if given their own. An unknown sort gives the newest date first.
 */
function sorted(documents: Document[], sort = 'default'): Document[] {
  if (sort === 'amountDesc') return documents.sort((a, b) => amountOf(b) - amountOf(a))
  if (sort === 'amountAsc') return documents.sort((a, b) => amountOf(a) - amountOf(b))
  const latest = documents.sort((a, b) => b.date.localeCompare(a.date))
  // Reversing also turns round documents of the same date, so "dateAsc" is the exact opposite of
  // the default order.
  return sort === 'dateAsc' ? latest.reverse() : latest
}

routes.get('/app/inventory/purchase/list', (c) => {
  const clerk = clerkOf(c)
  const found = sorted(foundDocuments(c, 'purchase'), c.req.query('sort'))
  return okPage(
    c,
    found.map((document) => purchaseRow(clerk, document)),
  )
})

routes.get('/app/inventory/purchase/:id', (c) => {
  const clerk = clerkOf(c)
  const document = findDocument(clerk, 'purchase', c.req.param('id'))
  // A missing document gives null here, whereas the void route refuses.
  if (!document) return ok(c, null)
  // Only purchase lines have an origin, so it is added here and not in `pricedLine`.
  const items = document.lines.map((line) => ({ ...pricedLine(clerk, line), origin: line.origin }))
  return ok<InventoryPurchase>(c, { ...purchaseRow(clerk, document), items })
})

routes.get('/app/inventory/sale/list', (c) => {
  const clerk = clerkOf(c)
  const found = sorted(foundDocuments(c, 'sale'), c.req.query('sort'))
  return okPage(
    c,
    found.map((document) => saleRow(clerk, document)),
  )
})

routes.get('/app/inventory/sale/:id', (c) => {
  const clerk = clerkOf(c)
  const document = findDocument(clerk, 'sale', c.req.param('id'))
  if (!document) return ok(c, null)
  const items = document.lines.map((line) => {
    const costPrice = roundMoney(line.costPrice)
    // Uses the unrounded cost, so it can differ from quantity times `costPrice`. A line without a
    // cost counts as 0.
    const costAmount = roundMoney(line.qty * (line.costPrice ?? 0))
    // Compares with the rounded cost that the app shows. At a cost of 1.954, shown as 1.95, a
    // price of 1.95 is not below cost.
    return { ...pricedLine(clerk, line), costPrice, costAmount, belowCost: (line.unitPrice ?? 0) < costPrice }
  })
  return ok<InventorySale>(c, { ...saleRow(clerk, document), items })
})
