import type { FeeRow } from '@/api/catalogue'
import type { Order, OrderItem } from '@/api/orders'
import { type Numeric, formatYuan, isEmptyValue, trimNumberText } from '@/core/format/numbers'
import { labelOf } from '@/core/format/options'
import { sumMoney } from '@/domain/money'
import { lacksPrice } from '@/domain/order-price'
import { DELIVERY_TYPE_OPTIONS } from '@/domain/purchase-const'
import { ORDER_SOURCE, ORDER_STATUS, ORDER_STATUS_TEXT, PAY_TIMING_OPTIONS } from '@/domain/trade-const'

/** The first line of an order, and the number of its lines: see `firstLineOf`. */
export interface OrderGoods extends OrderItem {
  itemCount: number
}

/**
 * The first line of an order, and how many lines it has. Orders in lists have no `items`: the fields of the first line
 * are in the order itself.
 */
export function firstLineOf(order: Order): OrderGoods {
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
export function unitPriceText(price: Numeric, unit?: string | null): string {
  return isEmptyValue(price) ? '' : `${formatYuan(price)}${unit ? `/${unit}` : ''}`
}

/** The total that the buyer pays; 待报价 while the seller has not named a price. */
export function totalText(order: Order, format = formatYuan): string {
  return lacksPrice(order) ? '待报价' : format(order.amount)
}

/** 规格 皮红肉红 · 2000斤 */
export function specText(goods: OrderGoods): string {
  const spec = goods.spec?.trim()
  const parts = [spec && `规格 ${spec}`, quantityText(goods)].filter(Boolean).join(' · ')
  return parts || (goods.itemCount > 1 ? `${goods.itemCount} 种规格` : '')
}

/**
 * Whether a new order is still a quote, whose price can be rejected. Orders from a long-term agreement are no quotes:
 * their price is fixed.
 */
export function isQuoteOrder({ status, sourceType }: Order): boolean {
  return status === ORDER_STATUS.PENDING && sourceType !== ORDER_SOURCE.AGREEMENT
}

/** Whether either side has cancelled or rejected the order. */
export function isGivenUp({ status }: Order): boolean {
  return status === ORDER_STATUS.CANCELLED || status === ORDER_STATUS.REJECTED
}

/** Whether a new order waits for the user's confirmation. */
export function awaitsUser({ canConfirm, canConfirmQuote, canBuyerConfirm }: Order): boolean {
  return Boolean(canConfirm || canConfirmQuote || canBuyerConfirm)
}

/**
 * Who has to confirm or price a new order, such as 待你确认. '' for any other order. Also '' if the order has a price, but
 * the back end doesn't say who may confirm it.
 */
export function turnText(order: Order): string {
  const { status, myRole, canConfirm, canConfirmQuote, canBuyerConfirm } = order
  if (lacksPrice(order)) return myRole === 'sell' ? '待你报价' : '待卖方报价'
  const isUnknown = [canConfirm, canConfirmQuote, canBuyerConfirm].every((may) => may == null)
  if (status !== ORDER_STATUS.PENDING || isUnknown) return ''
  if (awaitsUser(order)) return '待你确认'
  return myRole === 'sell' ? '待买方确认' : '待卖方确认'
}

/** The state of an order: whose turn it is, such as 待你确认, or else the back end's own text for the status. */
export function stateText(order: Order): string {
  const { status, statusText } = order
  return turnText(order) || statusText || ORDER_STATUS_TEXT[status ?? ''] || String(status ?? '')
}

export function deliveryText(deliveryType: Numeric): string {
  return labelOf(DELIVERY_TYPE_OPTIONS, Number(deliveryType)) || '—'
}

export function payTimingText(payTiming: Numeric): string {
  return Number(payTiming) === 1 ? '当场结清' : labelOf(PAY_TIMING_OPTIONS, Number(payTiming)) || '—'
}

/** 10 天 · 到期 2027-01-04; '' if the order is not on credit, or is paid. */
export function creditText({ isCredit, payStatus, creditDays, creditDueDate }: Order): string {
  if (isCredit !== 1 || payStatus === 2) return ''
  return [creditDays ? `${creditDays} 天` : '未定', creditDueDate && `到期 ${creditDueDate}`]
    .filter(Boolean)
    .join(' · ')
}

export function invoiceText({ invoiceIncluded }: Order): string {
  return invoiceIncluded === 1 ? '含票' : '不含票'
}

/** The text of the button that shows how a dispute is going. Sellers and buyers have different words for it. */
export function caseText({ myRole }: Order): string {
  return myRole === 'sell' ? '争议进度' : '售后进度'
}

/** The single charges that make up the freight. Empty if the order only has their total (`freightAmount`). */
export function feesOf({ feeList }: Order): FeeRow[] {
  return (feeList ?? []).filter(({ feeName, amount }) => feeName || !isEmptyValue(amount))
}

export function freightOf(order: Order): number {
  const fees = feesOf(order)
  return sumMoney(fees.length ? fees.map(({ amount }) => amount) : [order.freightAmount])
}

const FREIGHT_MODES: Readonly<Record<number, string>> = { 1: '运费另计', 2: '运费面议' }

/** The freight of an order without single charges: an amount, or a text such as 运费面议 (to be agreed). */
export function freightText({ freightAmount, freightMode }: Pick<Order, 'freightAmount' | 'freightMode'>): string {
  return Number(freightAmount) > 0 ? formatYuan(freightAmount) : (FREIGHT_MODES[freightMode ?? 0] ?? '含运费')
}

/** The terms that a user agrees to by confirming or changing an order: for `createChangeCheck`. */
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
