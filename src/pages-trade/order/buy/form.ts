import type { FeeRow } from '@/api/catalogue'
import type { NewOrder } from '@/api/orders'
import type { ListingDetail, SaleUnit } from '@/api/products'
import { feesToSend, feeTotal } from '@/components/trade/fee-editor/fees'
import { unitPriceText } from '@/components/trade/order-texts'
import { type Figure, isEmptyValue, toNumberOrNull, trimNumberText } from '@/core/format/numbers'
import { isPositive, type ValidationRules } from '@/core/form/validators'
import { sumMoney, timesPrice } from '@/domain/money'
import { unitOf, unitPriceOf } from '@/domain/sales-units'
import { QUANTITY_MODE } from '@/domain/trade-const'

export type OrderForm = ReturnType<typeof formFor>

export const ORDER_RULES: ValidationRules<OrderForm> = {
  unitId: [{ test: Boolean, msg: '请选择采购单位' }],
  quantity: [{ test: isPositive, msg: '请填写采购数量' }],
}

export function formFor(listing: ListingDetail) {
  return {
    tenantCode: '',
    ...orderedBy(listing),
    receiveTimeNote: '',
    deliveryAddr: '',
    fees: [] as FeeRow[],
    payTiming: 2,
    invoiceIncluded: 0,
    buyerRemark: '',
  }
}

/** A unit, else the listing's own, with the quantity that an order begins with. */
export function orderedBy(listing: ListingDetail, chosen?: SaleUnit) {
  const units = unitsOf(listing)
  const unit = chosen ?? units.find(({ isBase }) => isBase === 1) ?? units[0]
  return {
    unitId: String(unit?.unitId ?? ''),
    unitName: unit?.unitName || listing.unit || '单位',
    quantity: leastQuantity(listing, unit),
  }
}

/** The units that can be ordered by. */
export function unitsOf({ units }: ListingDetail): SaleUnit[] {
  return (units ?? []).filter(({ unitId, isSale }) => isSale !== 0 && !isEmptyValue(unitId))
}

/** The least that the seller gives, as text for the field; '' where he takes any order. */
export function leastQuantity({ minQty, minQtyKg, minQtyUnit }: ListingDetail, unit?: SaleUnit): string {
  if (!unit) return ''
  const ratio = Number(unit.ratio) > 0 ? Number(unit.ratio) : 1
  const least = roundUp((toNumberOrNull(minQtyKg) ?? 0) / ratio)
  if (least > 0) return String(least)
  const isMeant = minQtyUnit ? minQtyUnit === unit.unitName : unit.isBase === 1
  return isMeant && Number(minQty) ? trimNumberText(minQty, 3) : ''
}

/** To thousandths. 2.1 kg in units of 0.3 are 7, though the phone finds a trace more. */
function roundUp(quantity: number): number {
  return Math.ceil(Number((quantity * 1000).toPrecision(12))) / 1000
}

export function supplyHint({ quantityMode, remainingQuantity, unit }: ListingDetail): string {
  const isLimited = quantityMode !== QUANTITY_MODE.UNLIMITED && Number(remainingQuantity) > 0
  return isLimited ? `可分批供货，最多 ${trimNumberText(remainingQuantity, 3)}${unit ?? ''}` : ''
}

/** What the seller may have changed, for `secondLookAt`: the order itself names neither goods nor price. */
export function offerFacts(listing: ListingDetail, unitId: string): Record<string, string> {
  const unit = unitOf(unitsOf(listing), unitId)
  const name = unit?.unitName ?? ''
  return {
    商品: [listing.variety, listing.grade, listing.spec].filter(Boolean).join(' '),
    单价: unitPriceText((unit && unitPriceOf(listing, unit)) || null, name),
    规格: isEmptyValue(unit?.ratio) ? '' : `1${name} = ${trimNumberText(unit?.ratio)}公斤`,
  }
}

/** What the order will cost, as far as that is known. */
export function totalOf({ quantity, fees }: OrderForm, price: Figure): number {
  return sumMoney([timesPrice(price, quantity), feeTotal(fees)])
}

/** What the back end is sent. */
export async function orderFrom({
  tenantCode,
  unitName: _,
  fees,
  quantity,
  ...terms
}: OrderForm): Promise<Omit<NewOrder, 'productId' | 'requestId'>> {
  return {
    ...terms,
    buyerTenantCode: tenantCode || undefined,
    quantity: Number(quantity),
    receiveTimeNote: terms.receiveTimeNote || undefined,
    deliveryAddr: terms.deliveryAddr || undefined,
    buyerRemark: terms.buyerRemark || undefined,
    ...(fees.length && { freightAmount: feeTotal(fees), feeList: await feesToSend(fees) }),
  }
}
