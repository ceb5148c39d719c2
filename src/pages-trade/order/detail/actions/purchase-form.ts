import type { FeeRow } from '@/api/catalogue'
import type { changeOrderTerms, Order } from '@/api/orders'
import type { ListingDetail } from '@/api/products'
import { feesToSend, feeTotal, feesToEdit } from '@/components/trade/fee-editor/fees'
import { feesOf, firstLineOf } from '@/components/trade/order-texts'
import {
  type Numeric,
  formatAmount,
  formatDecimal2,
  formatYuan,
  isEmptyValue,
  toNumberOrNull,
} from '@/core/format/numbers'
import { multiplyPrice } from '@/domain/money'
import { unitPriceOf } from '@/domain/sales-units'

/** What the buyer can still change in an order. The quantity is text, as typed. */
export interface PurchaseForm {
  unitId: string
  quantity: string
  /**
   * The price that the buyer accepts by saving, with its revision. It is not sent. But once the seller has named a price
   * again, even the same one, saving the same terms counts as another submission, not as a repetition.
   */
  acceptedPrice: string
  deliveryAddr: string
  fees: FeeRow[]
  payTiming: number
  invoiceIncluded: number
  buyerRemark: string
}

export function formFrom(order: Order): PurchaseForm {
  const { unitId, quantity, unitPrice } = firstLineOf(order)
  const { priceRevision, priceChangedTime, deliveryAddr, payTiming, invoiceIncluded, buyerRemark } = order
  return {
    unitId: String(unitId ?? ''),
    quantity: String(toNumberOrNull(quantity) ?? ''),
    acceptedPrice: [unitPrice, priceRevision, priceChangedTime].join(' '),
    deliveryAddr: deliveryAddr || '',
    fees: feesToEdit(feesOf(order), order.freightAmount),
    payTiming: Number(payTiming ?? 2),
    invoiceIncluded: Number(invoiceIncluded ?? 0),
    buyerRemark: buyerRemark || '',
  }
}

export async function orderTermsBody(
  orderId: Order['id'],
  { fees, quantity, acceptedPrice: _, deliveryAddr, buyerRemark, ...terms }: PurchaseForm,
): Promise<Parameters<typeof changeOrderTerms>[0]> {
  return {
    ...terms,
    orderId,
    quantity: Number(quantity),
    deliveryAddr: deliveryAddr || undefined,
    buyerRemark: buyerRemark || undefined,
    freightAmount: feeTotal(fees),
    feeList: (await feesToSend(fees)).map(({ feeItemId, amount }) => ({ feeItemId, amount })),
  }
}

// ---- units and prices

interface OrderUnit {
  unitId: string
  unitName: string
  /** null or 0 until the seller names it. */
  price: number | null
}

/** The units to choose from: those of the listing, and the order's own unit with the order's own price. */
export function unitsOf(order: Order, listing: ListingDetail | null): OrderUnit[] {
  const { unitId, unit, unitPrice } = firstLineOf(order)
  const own: OrderUnit = { unitId: String(unitId ?? ''), unitName: unit ?? '', price: toNumberOrNull(unitPrice) }
  const offered = (listing?.units ?? [])
    .filter(({ unitId, isSale }) => isSale !== 0 && !isEmptyValue(unitId))
    .map((one) =>
      String(one.unitId) === own.unitId
        ? own
        : { unitId: String(one.unitId), unitName: one.unitName ?? '', price: unitPriceOf(listing!, one) },
    )
  return offered.includes(own) || !own.unitId ? offered : [own, ...offered]
}

/** What the changed order will cost; '' if that is unknown. */
export function estimateText(quantity: string, price: Numeric, fees: readonly FeeRow[]): string {
  if (!(Number(quantity) > 0) || !(Number(price) > 0)) return ''
  const freight = feeTotal(fees)
  return (
    `货款预计 ${formatYuan(multiplyPrice(price, quantity))}（${formatDecimal2(quantity)} × ￥${formatAmount(price)}）` +
    `${freight > 0 ? ` + 运费 ${formatYuan(freight)}` : ''}，最终以保存后为准`
  )
}
