/*
 * Turns an order into the hints and the labelled rows of the page on which it awaits confirmation.
 * The functions keep no state: each takes the order, and some also the signed-in user or the time
 * of payment chosen so far. The side comes from myRole, and whatever is not 'sell' counts as the
 * buyer. A row with an empty value is meant to be left out by the page, while a dash keeps it in
 * view.
 */
import type { Order } from '@/api/orders'
import {
  creditText,
  feesOf,
  freightText,
  invoiceText,
  isQuoteOrder,
  quantityText,
} from '@/components/trade/order-texts'
import { type Numeric, formatYuanGrouped, isEmptyValue, trimNumberText } from '@/core/format/numbers'
import { labelOf } from '@/core/format/options'
import type { UserInfo } from '@/core/session/current-user'
import { lacksPrice } from '@/domain/order-price'
import { DEFAULT_UNIT, ORDER_STATUS, orderSourceNoLabel, PAY_TIMING_OPTIONS } from '@/domain/trade-const'
import { jinPriceHint } from '@/domain/units'

type Row = readonly [label: string, value: string | null | undefined]

/**
 * The dash keeps a row such as 货款 visible when there is no amount.
 */
const yuan = (amount: Numeric) => formatYuanGrouped(amount) || '—'
const sells = ({ myRole }: Order) => myRole === 'sell'

export function statusHint(order: Order): string {
  if (order.status !== ORDER_STATUS.PENDING) return ''
  // The order of these checks matters: a quote that can be confirmed comes before a missing price,
  // and the texts for the two sides apply only if neither is the case.
  if (order.canConfirmQuote) return '确认后订单正式成交，系统将自动生成并签署合同'
  if (lacksPrice(order)) return '等待商户报价，你确认后才正式成交'
  return sells(order)
    ? '确认后订单正式成交，买方按约定付款'
    : `等待商户确认；不想继续可取消${isQuoteOrder(order) ? '报价' : '订单'}`
}

// ---- time of payment

export function timingText(payTiming: Numeric): string {
  return labelOf(PAY_TIMING_OPTIONS, Number(payTiming)) || '—'
}

/** The time of payment that the seller has chosen, if it differs from the buyer's. */
export function changedTiming({ canConfirm, payTiming }: Order, chosen?: number): number | undefined {
  // If nothing is chosen, the result is undefined either way. With a payTiming of 2, choosing 2
  // gives undefined and choosing 3 gives 3.
  return canConfirm && chosen !== payTiming ? chosen : undefined
}

export function timingHint(order: Order, chosen?: number): string {
  return changedTiming(order, chosen)
    ? `买家报价时选择的是「${timingText(order.payTiming)}」，确认后以你选的为准`
    : '确认前可改，以最后确认的一方为准'
}

// ---- rows

/** `user` is the signed-in user. Buyers see their own name and phone number on their orders. */
export function requestRows(order: Order, user: UserInfo | null): Row[] {
  const { orderTypeText, sourceType, sourceNo, partyContact, partyName, partyPhone } = order
  // Each part may be absent. The filter before the join below then leaves no stray space.
  const contact = sells(order)
    ? [partyContact || partyName, partyPhone]
    : [user?.nickName || user?.userName, user?.phone]
  // Without orderTypeText the first row has neither label nor value and drops out. 付款方式 is empty
  // if canConfirm is set, the same condition under which changedTiming accepts a choice.
  return [
    [orderTypeText ?? '', orderTypeText && (sourceNo ? `${orderSourceNoLabel(sourceType)} ${sourceNo}` : '—')],
    ['企业', sells(order) ? order.partyCompany : order.receiverCompany],
    ['联系人', contact.filter(Boolean).join(' ')],
    [order.deliveryType === 1 ? '自提地址' : '收货地址', order.deliveryAddr],
    ['付款方式', order.canConfirm ? '' : timingText(order.payTiming)],
    ['账期', creditText(order)],
    ['报价说明', order.buyerRemark],
  ]
}

export function partyRows(order: Order): Row[] {
  return [
    [sells(order) ? '采购商' : '供应商', order.partyCompany || order.partyName || '—'],
    ['联系人', order.partyContact],
  ]
}

/** The product of an order that has only one. Its price and quantity fit into a row; those of several don't. */
function onlyItem({ items }: Order) {
  return items?.length === 1 ? items[0] : undefined
}

export function quoteRows(order: Order): Row[] {
  const item = onlyItem(order)
  // If there is no single item, its price is empty too, so `item!` is reached only with an item.
  return [
    ['供应商报价', isEmptyValue(item?.unitPrice) ? '' : `${yuan(item!.unitPrice)} /${item!.unit || DEFAULT_UNIT}`],
    ['采购数量', item ? quantityText(item) : order.items?.length ? `${order.items.length} 项明细` : ''],
    ...freightRows(order),
  ]
}

export function costRows(order: Order): Row[] {
  // While a price is missing, the calculation and 折合 are left out, but the other rows stay.
  const item = lacksPrice(order) ? undefined : onlyItem(order)
  // trimEnd removes the space that an absent unit leaves. 2.084 boxes at 52 read ￥52.00 × 2.084 箱.
  return [
    ['单价*数量', item && `${yuan(item.unitPrice)} × ${trimNumberText(item.quantity, 3)} ${item.unit ?? ''}`.trimEnd()],
    ['折合', item && jinPriceHint(item.unitPrice, item.unitRatio, item.unit)],
    ['货款', yuan(order.goodsAmount)],
    ...freightRows(order),
    ['是否含票', invoiceText(order)],
  ]
}

function freightRows(order: Order): Row[] {
  const fees = feesOf(order)
  // Itemised fees replace the freight instead of adding to it: with a freight of 30 and a 装卸费 of
  // 30, only the 装卸费 is listed.
  if (!fees.length) return [['运费', freightText(order)]]
  return fees.map(({ feeName, amount }) => [feeName ?? '', yuan(amount)])
}
