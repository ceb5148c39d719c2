/*
 * Answers the app's requests about products: choice lists, the stock summary, and listing,
 * creating and changing products. Handlers get their clerk from `clerkOf` and work on the shared
 * product objects in place, so a change shows in the next request. A product starts with no stock
 * and no cost here, and neither handler that writes products lets the client set them. `worthOf`
 * and `optionText` are exported so that other code values stock and names options in the same way.
 */
import { Hono } from 'hono'
import type { InventoryOption, InventoryProduct, InventoryStockSummary } from '@/api/inventory'
import { dayText } from '@/core/format/days'
import type { Id } from '@/core/format/id'
import { INVENTORY_STATUS } from '@/domain/inventory'
import { roundMoney, sumMoney } from '@/domain/money'
import type { Tour, Write } from '../app'
import { ok, refuse } from '../envelope'
import { type Market, isSameId } from '../market'
import type { Demo } from '../session'
import { books, clerkOf, documentsOf, productsOf } from './book'
import { type Clerk, type Kind, ownProduct, type Product } from './documents'
import { amountOf } from './trade-records'

export const TOUR: Tour[] = [
  { url: '/pages-inventory/index/index' },
  { url: '/pages-inventory/index/index', as: '01' },
  { url: '/pages-inventory/index/index', as: '03', note: '还没有账' },
  { url: '/pages-inventory/product/list', as: '01' },
  { url: '/pages-inventory/product/list', as: '03', note: '还没有商品' },
]

/**
 * Joins name and unit into one string, so a single comparison in `WRITES` checks both: "甜玉米" and
 * "斤" give "甜玉米斤".
 */
const productNames = (market: Market) =>
  books(market)
    .products.filter(({ tenantCode }) => tenantCode === '100109')
    .map(({ productName, unit }) => productName + unit)

export const WRITES: Write[] = [
  {
    url: '/pages-inventory/product/list',
    as: '03',
    open: '新建商品',
    fill: { 商品名称: '甜玉米', 计量单位: ['斤'] },
    tap: ['保存'],
    look: productNames,
    result: ['甜玉米斤'],
  },
  {
    url: '/pages-inventory/product/list',
    as: '01',
    open: '修改 大白菜',
    fill: { 规格: '30斤/袋' },
    tap: ['保存'],
    // 9001 is the first id that `seedBooks` hands out, so this is the first vegetable in the
    // sample books.
    look: (market) => books(market).products.find(({ id }) => id === 9001)!.spec,
    result: '30斤/袋',
  },
]

const OPTIONS: Readonly<Record<string, readonly InventoryOption[]>> = {
  customerType: [
    { value: '10', label: '个人' },
    { value: '20', label: '餐饮' },
    { value: '30', label: '商超' },
    { value: '40', label: '批发商' },
  ],
  diffReason: [
    { value: '10', label: '自然损耗' },
    { value: '20', label: '称重误差' },
    { value: '30', label: '漏记进货' },
    { value: '40', label: '漏记销售' },
    { value: '90', label: '其他' },
  ],
}

export function optionText(type: string, value: unknown): string | undefined {
  // An unknown type or value gives undefined. The comparison is strict: the number 10 does not
  // match '10'.
  return OPTIONS[type]?.find((option) => option.value === value)?.label
}

/**
 * Multiplies the unrounded average cost and rounds only the result. Ten boxes at 6.303 are worth
 * 63.03, although the app shows 6.3 as their cost.
 */
export function worthOf({ qty, averageCost }: Product): number {
  return roundMoney(qty * averageCost)
}

export const routes = new Hono<Demo>()

routes.get('/app/inventory/dict', (c) => {
  // The clerk is not needed for the answer. The call makes this route refuse the same people as
  // the other routes.
  clerkOf(c)
  return ok(c, OPTIONS[c.req.query('type') ?? ''] ?? [])
})

routes.get('/app/inventory/stock/summary', (c) => {
  const clerk = clerkOf(c)
  // Products without stock are left out, so `productCount` is the number of kinds in stock, not of
  // products on file.
  const stocked = productsOf(clerk).filter(({ qty }) => qty > 0)
  return ok<InventoryStockSummary>(c, {
    stockAmount: sumMoney(stocked.map(worthOf)),
    todayInAmount: todaysAmount(clerk, 'purchase'),
    todayOutAmount: todaysAmount(clerk, 'sale'),
    productCount: stocked.length,
  })
})

function todaysAmount(clerk: Clerk, kind: Kind): number {
  // Compares only the start of `date`, because a document may carry a time after the day, as the
  // seeded ones do. Voided documents do not count.
  const today = documentsOf(clerk, kind).filter(
    ({ date, status }) => date.startsWith(dayText()) && status === INVENTORY_STATUS.CONFIRMED,
  )
  return sumMoney(today.map(amountOf))
}

// ---- products

routes.get('/app/inventory/product/list', (c) => {
  const { keyword = '', onlyEnabled } = c.req.query()
  // Query values are text, so only the exact word "false" brings in products that are switched
  // off. An empty keyword matches every name.
  const found = productsOf(clerkOf(c)).filter(
    ({ productName, status }) => productName.includes(keyword) && (onlyEnabled === 'false' || status !== '1'),
  )
  return ok(c, found.map(productRow))
})

/**
 * Renames the stock fields for the app and keeps `tenantCode` out of the answer.
 */
function productRow({ qty, averageCost, tenantCode: _, ...product }: Product): InventoryProduct {
  return { ...product, currentQty: qty, avgCost: roundMoney(averageCost) }
}

type Sent = Partial<
  Pick<Product, 'productName' | 'unit' | 'spec' | 'defaultOrigin' | 'categoryId' | 'grade' | 'status'>
>

routes.post('/app/inventory/product', async (c) => {
  const clerk = clerkOf(c)
  const { productCode, ...sent } = await c.req.json<Sent & { productCode?: string }>()
  const code = productCode ?? nextCode(clerk, sent.categoryId)
  // Comes before `nextId`, so a duplicate code uses up no id. Generated codes are checked as well.
  if (productsOf(clerk).some((product) => product.productCode === code)) refuse('商品编码已存在')
  const id = clerk.nextId()
  clerk.products.push({
    ...fieldsOf(sent),
    id,
    tenantCode: clerk.tenantCode,
    productCode: code,
    qty: 0,
    averageCost: 0,
  })
  return ok(c, id)
})

routes.put('/app/inventory/product/:id', async (c) => {
  const product = ownProduct(clerkOf(c), c.req.param('id'))
  const fields = fieldsOf(await c.req.json<Sent>())
  // Must precede `Object.assign`, or a refused request would still change the product. Old lines
  // and movements take their unit from the product, so a new unit would relabel all past
  // quantities.
  if (fields.unit !== product.unit) refuse('单位建档后不可修改')
  // Copies undefined values too, so a field missing from the request is cleared. Code, quantity
  // and cost stay.
  Object.assign(product, fields)
  return ok(c, null)
})

/** The fields to store. Optional fields that the app has left out become empty, and `status` becomes "0" (in use). */
function fieldsOf({ productName, unit, spec, defaultOrigin, categoryId, grade, status = '0' }: Sent) {
  if (!productName || !unit) refuse('请填商品名称和计量单位')
  // Naming the fields drops everything else in the request body, so it cannot overwrite `id`,
  // `qty` or `averageCost`.
  return { productName, unit, spec, defaultOrigin, categoryId, grade, status }
}

/**
 * Counts the products of the category and adds one: with two in "SP", the next is SP003. Products
 * without a category count as "SP".
 */
function nextCode(clerk: Clerk, categoryId: Id = 'SP'): string {
  const sameCategory = productsOf(clerk).filter((product) => isSameId(product.categoryId ?? 'SP', categoryId))
  return `${categoryId}${String(sameCategory.length + 1).padStart(3, '0')}`
}
