import type { FeeRow } from '@/api/catalogue'
import type { Order, OrderItem } from '@/api/orders'
import { type Figure, formatYuan, isEmptyValue, trimNumberText } from '@/core/format/numbers'
import { labelOf } from '@/core/format/options'
import { sumMoney } from '@/domain/money'
import { lacksPrice } from '@/domain/order-price'
import { DELIVERY_TYPE_OPTIONS } from '@/domain/purchase-const'
import { ORDER_SOURCE, ORDER_STATUS, ORDER_STATUS_TEXT, PAY_TIMING_OPTIONS } from '@/domain/trade-const'

/** What lists and detail alike know of an order's goods. */
export interface OrderGoods extends OrderItem {
  itemCount: number
}

/** The first line of an order, and how many it has. A row of a list has no lines, but the first one's fields. */
export function goodsOf(order: Order): OrderGoods {
  const [first] = order.items ?? []
  const { goodsName: name, cover } = order
  if (first)
    return { ...first, variety: first.variety || name, cover: first.cover || cover, itemCount: order.items!.length }
  return { ...order, variety: order.variety || name, itemCount: Number(order.itemCount) || 0 }
}

/** 苹果 等 3 种 一级 */
export function goodsName({ variety, itemCount, grade }: OrderGoods, unnamed = '这笔订单'): string {
  const name = variety || unnamed
  return [itemCount > 1 ? `${name} 等 ${itemCount} 种` : name, grade?.trim()].filter(Boolean).join(' ')
}

/** 22.5斤 */
export function quantityText({ quantity, unit }: Pick<OrderItem, 'quantity' | 'unit'>): string {
  return isEmptyValue(quantity) ? '' : `${trimNumberText(quantity, 3)}${unit ?? ''}`
}

/** ￥3.20/斤; '' without a price. */
export function unitPriceText(price: Figure, unit?: string | null): string {
  return isEmptyValue(price) ? '' : `${formatYuan(price)}${unit ? `/${unit}` : ''}`
}

/** All that the buyer pays. */
export function totalText(order: Order, write = formatYuan): string {
  return lacksPrice(order) ? '待报价' : write(order.amount)
}

/** 规格 皮红肉红 · 2000斤 */
export function specText(goods: OrderGoods): string {
  const spec = goods.spec?.trim()
  const known = [spec && `规格 ${spec}`, quantityText(goods)].filter(Boolean).join(' · ')
  return known || (goods.itemCount > 1 ? `${goods.itemCount} 种规格` : '')
}

/** Its price can still be turned down. That of an agreement's period was settled before there was an order. */
export function isQuote({ status, sourceType }: Order): boolean {
  return status === ORDER_STATUS.PENDING && sourceType !== ORDER_SOURCE.AGREEMENT
}

/** By either side: there is no deal any more. */
export function isGivenUp({ status }: Order): boolean {
  return status === ORDER_STATUS.CANCELLED || status === ORDER_STATUS.REJECTED
}

/** Whether a new order waits for the user's own word. */
export function awaitsUser({ canConfirm, canConfirmQuote, canBuyerConfirm }: Order): boolean {
  return Boolean(canConfirm || canConfirmQuote || canBuyerConfirm)
}

/** Whose word a new order waits for; '' for any other, and where the back end does not say who may give it. */
export function turnText(order: Order): string {
  const { status, myRole, canConfirm, canConfirmQuote, canBuyerConfirm } = order
  if (lacksPrice(order)) return myRole === 'sell' ? '待你报价' : '待卖方报价'
  const isUnknown = [canConfirm, canConfirmQuote, canBuyerConfirm].every((may) => may == null)
  if (status !== ORDER_STATUS.PENDING || isUnknown) return ''
  if (awaitsUser(order)) return '待你确认'
  return myRole === 'sell' ? '待买方确认' : '待卖方确认'
}

/** The words are the back end's own, and so finer than the state. */
export function stateText(order: Order): string {
  const { status, statusText } = order
  return turnText(order) || statusText || ORDER_STATUS_TEXT[status ?? ''] || String(status ?? '')
}

export function deliveryText(deliveryType: Figure): string {
  return labelOf(DELIVERY_TYPE_OPTIONS, Number(deliveryType)) || '—'
}

export function payTimingText(payTiming: Figure): string {
  return Number(payTiming) === 1 ? '当场结清' : labelOf(PAY_TIMING_OPTIONS, Number(payTiming)) || '—'
}

/** 10 天 · 到期 2027-01-04; '' where nothing is owed. */
export function creditText({ isCredit, payStatus, creditDays, creditDueDate }: Order): string {
  if (isCredit !== 1 || payStatus === 2) return ''
  return [creditDays ? `${creditDays} 天` : '未定', creditDueDate && `到期 ${creditDueDate}`]
    .filter(Boolean)
    .join(' · ')
}

export function invoiceText({ invoiceIncluded }: Order): string {
  return invoiceIncluded === 1 ? '含票' : '不含票'
}

/** What either side calls an open case of its order. */
export function caseText({ myRole }: Order): string {
  return myRole === 'sell' ? '争议进度' : '售后进度'
}

// ---- freight, which comes as one amount or charge by charge

export function feesOf({ feeList }: Order): FeeRow[] {
  return (feeList ?? []).filter(({ feeName, amount }) => feeName || !isEmptyValue(amount))
}

export function freightOf(order: Order): number {
  const fees = feesOf(order)
  return sumMoney(fees.length ? fees.map(({ amount }) => amount) : [order.freightAmount])
}

const FREIGHT_MODES: Readonly<Record<number, string>> = { 1: '运费另计', 2: '运费面议' }

/** In lists, where there is no charge by charge. */
export function freightText({ freightAmount, freightMode }: Pick<Order, 'freightAmount' | 'freightMode'>): string {
  return Number(freightAmount) > 0 ? formatYuan(freightAmount) : (FREIGHT_MODES[freightMode ?? 0] ?? '含运费')
}

/** What somebody agrees to who confirms an order, or changes a part of it: for `secondLookAt`. */
export function dealFacts(order: Order): Record<string, string> {
  const goods = order.items ?? []
  return {
    单价: goods.map(({ unitPrice, unit }) => unitPriceText(unitPrice, unit ?? '单位')).join('、'),
    数量: goods.map(quantityText).join('、'),
    总价: totalText(order),
    付款方式: payTimingText(order.payTiming),
    是否含票: invoiceText(order),
    收货地址: order.deliveryAddr ?? '',
    收货时间要求: order.receiveTimeNote ?? '',
  }
}
