import type { Id } from '@/core/format/id'
import { INVENTORY_STATUS } from '@/domain/inventory'
import { roundMoney, multiplyPrice } from '@/domain/money'
import { roundQuantity } from '@/domain/warehouse'
import { datedNumber } from '../dates'
import { refuse } from '../envelope'
import { isSameId } from '../market'

// Only `write` changes the stock. It records each change as a movement, so that it can be reversed when a document is
// voided. Purchases also change the average cost of a product. `adjust` can set this cost directly.

export interface Product {
  id: number
  tenantCode: string
  productCode: string
  productName: string
  unit: string
  spec?: string
  defaultOrigin?: string
  categoryId?: Id
  grade?: string
  /** "1": switched off. */
  status: string
  qty: number
  /** The average cost of a unit, in yuan, not rounded. */
  averageCost: number
}

export interface Line {
  id: number
  productId: number
  /** The quantity that was bought or sold. For stocktakes: the quantity that was found. */
  qty: number
  unitPrice?: number
  origin?: string
  costPrice?: number
  bookQty?: number
  diffReason?: string
}

export type Kind = 'purchase' | 'sale' | 'check'

export interface Document {
  id: number
  no: string
  kind: Kind
  tenantCode: string
  status: string
  date: string
  lines: Line[]
  supplierName?: string
  supplierPhone?: string
  customerType?: string
  salePlace?: string
  checkBy?: string
  checkScope?: string
  remark?: string
}

export interface Movement {
  id: number
  tenantCode: string
  productId: number
  bizNo: string
  bizType: string
  /** Negative if goods have left the stock. */
  change: number
  /** The price of a unit. Only for movements that change the average cost: purchases, and purchases that are voided. */
  price?: number
  amount: number
  balance: number
  time: string
}

/** The stock books of all companies. */
export interface Books {
  products: Product[]
  documents: Document[]
  movements: Movement[]
}

/** Somebody who writes into the stock book of their company. `time` is the time of the new entries. */
export interface Clerk extends Books {
  tenantCode: string
  name: string
  time: string
  nextId: () => number
}

// ---- the ledger

interface Change extends Pick<Movement, 'change' | 'bizType' | 'price'> {
  product: Product
}

/** Makes all changes of a document. If there isn't enough stock for one of them, it refuses and changes nothing. */
function write(clerk: Clerk, bizNo: string, changes: readonly Change[]): void {
  for (const { product, change, bizType } of changes) {
    if (roundQuantity(product.qty + change) >= 0) continue
    const left = `「${product.productName}」库存只剩 ${product.qty} ${product.unit}`
    refuse(bizType === REVERSAL ? `${left}，已经卖出去了，不能作废` : `${left}，不够这次出库`)
  }
  for (const { product, change, bizType, price } of changes) {
    if (!change) continue
    const balance = roundQuantity(product.qty + change)
    const worth = product.qty * product.averageCost + change * (price ?? product.averageCost)
    if (price !== undefined && balance > 0 && worth >= 0) product.averageCost = worth / balance
    product.qty = balance
    clerk.movements.push({
      id: clerk.movements.length + 1,
      tenantCode: clerk.tenantCode,
      productId: product.id,
      bizNo,
      bizType,
      change,
      price,
      amount: multiplyPrice(price ?? product.averageCost, Math.abs(change)),
      balance,
      time: clerk.time,
    })
  }
}

const REVERSAL = '91'

// ---- documents and their products

export function ownProduct({ products, tenantCode }: Clerk, id: unknown): Product {
  return products.find((one) => one.tenantCode === tenantCode && isSameId(one.id, id)) ?? refuse('商品不存在')
}

/**
 * The products in the lines of a form. Refuses an empty form, disabled products, and products that are listed twice.
 */
function productsOf(clerk: Clerk, items: readonly { productId: Id }[]): Product[] {
  const products = items.map(({ productId }) => ownProduct(clerk, productId))
  if (!products.length) refuse('请先选择商品')
  if (new Set(products).size < products.length) refuse('同一商品只能录一行')
  for (const { status, productName } of products) if (status === '1') refuse(`「${productName}」已停用`)
  return products
}

const NUMBER_PREFIXES = { purchase: 'JH', sale: 'XS', check: 'PD' } as const

/** A document as the app sends it. */
type Sent<Item> = Partial<Omit<Document, 'lines'>> & { items: readonly (Item & { productId: Id })[] }
type NewLine = Pick<Line, 'qty'> & Partial<Line>

function addDocument(
  clerk: Clerk,
  header: Partial<Document> & Pick<Document, 'kind' | 'date'>,
  lines: readonly NewLine[],
  changes: readonly Change[],
): void {
  const id = clerk.nextId()
  const no = datedNumber(NUMBER_PREFIXES[header.kind], id, header.date)
  write(clerk, no, changes)
  clerk.documents.push({
    ...header,
    id,
    no,
    tenantCode: clerk.tenantCode,
    status: INVENTORY_STATUS.CONFIRMED,
    lines: lines.map((line, index) => ({
      ...line,
      id: 100 * id + index,
      productId: changes[index]!.product.id,
    })),
  })
}

function checkPriced({ qty, unitPrice }: { qty: number; unitPrice: number }): void {
  if (!(qty > 0)) refuse('数量要大于 0')
  if (!(unitPrice >= 0)) refuse('单价不能为负')
}

export function buy(
  clerk: Clerk,
  { inDate, items, ...header }: Sent<{ qty: number; unitPrice: number; origin: string }> & { inDate: string },
): void {
  const changes = productsOf(clerk, items).map((product, index) => {
    const { qty, unitPrice } = items[index]!
    checkPriced(items[index]!)
    return { product, change: qty, bizType: '10', price: unitPrice }
  })
  const lines = items.map(({ qty, unitPrice, origin }) => ({ qty, unitPrice, origin }))
  addDocument(clerk, { ...header, kind: 'purchase', date: inDate }, lines, changes)
}

export function sell(
  clerk: Clerk,
  { saleDate, items, ...header }: Sent<{ qty: number; unitPrice: number }> & { saleDate: string },
): void {
  const changes = productsOf(clerk, items).map((product, index) => {
    checkPriced(items[index]!)
    return { product, change: -items[index]!.qty, bizType: '20' }
  })
  const lines = items.map(({ qty, unitPrice }, index) => ({
    qty,
    unitPrice,
    costPrice: changes[index]!.product.averageCost,
  }))
  addDocument(clerk, { ...header, kind: 'sale', date: saleDate }, lines, changes)
}

export function count(
  clerk: Clerk,
  {
    checkDate,
    items,
    ...header
  }: Sent<{ bookQty: number; actualQty: number; diffReason?: string }> & { checkDate: string },
): void {
  const changes = productsOf(clerk, items).map((product, index) => {
    const { actualQty, bookQty } = items[index]!
    if (!(actualQty >= 0)) refuse('实盘数量不能为负')
    const change = roundQuantity(actualQty - bookQty)
    return { product, change, bizType: change > 0 ? '30' : '31' }
  })
  const lines = items.map(({ actualQty, bookQty, diffReason }) => ({ qty: actualQty, bookQty, diffReason }))
  addDocument(clerk, { ...header, kind: 'check', date: checkDate }, lines, changes)
}

export function adjust(
  clerk: Clerk,
  items: readonly { productId: Id; currentQty: number; costPrice?: number; reason: string }[],
): void {
  const changes = productsOf(clerk, items).map((product, index) => {
    const { currentQty, costPrice = 0 } = items[index]!
    if (!(currentQty >= 0) || !(costPrice >= 0)) refuse('数量和成本单价不能为负')
    const change = roundQuantity(currentQty - product.qty)
    return { product, change, bizType: change > 0 ? '40' : '50' }
  })
  for (const [index, { product }] of changes.entries()) {
    const { costPrice } = items[index]!
    // The form shows the rounded cost. If it comes back unchanged, keep the exact one.
    if (costPrice !== undefined && costPrice !== roundMoney(product.averageCost)) product.averageCost = costPrice
  }
  write(clerk, datedNumber('TZ', clerk.nextId(), clerk.time), changes)
}

/** Voids a document, and reverses its changes of the stock. */
export function voidDocument(clerk: Clerk, document: Document): void {
  if (document.status !== INVENTORY_STATUS.CONFIRMED) refuse('单据已作废')
  const written = clerk.movements.filter(({ bizNo }) => bizNo === document.no)
  const changes = written.map(({ productId, change, price }) => {
    return { product: ownProduct(clerk, productId), change: -change, bizType: REVERSAL, price }
  })
  write(clerk, document.no, changes)
  document.status = INVENTORY_STATUS.VOIDED
}
