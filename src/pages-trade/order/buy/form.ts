import type { FeeRow } from '@/api/catalogue'
import type { NewOrder } from '@/api/orders'
import type { ListingDetail, SaleUnit } from '@/api/products'
import { feesToSend, feeTotal } from '@/components/trade/fee-editor/fees'
import { unitPriceText } from '@/components/trade/order-texts'
import { isPositive, type ValidationRules } from '@/core/form/validators'
import { type Numeric, isEmptyValue, toNumberOrNull, trimNumberText } from '@/core/format/numbers'
import { sumMoney, multiplyPrice } from '@/domain/money'
import { unitOf, unitPriceOf } from '@/domain/sales-units'
import { QUANTITY_MODE } from '@/domain/trade-const'

export type OrderForm = ReturnType<typeof formFrom>

export const ORDER_RULES: ValidationRules<OrderForm> = {
  unitId: [{ test: Boolean, msg: '请选择采购单位' }],
  quantity: [{ test: isPositive, msg: '请填写采购数量' }],
}

export function formFrom(listing: ListingDetail) {
  return {
    tenantCode: '',
    ...unitAndQuantity(listing),
    receiveTimeNote: '',
    deliveryAddr: '',
    fees: [] as FeeRow[],
    payTiming: 2,
    invoiceIncluded: 0,
    buyerRemark: '',
  }
}

/** The unit and the initial quantity of an order. Without `chosen`, the listing's base unit, or else its first one. */
export function unitAndQuantity(listing: ListingDetail, chosen?: SaleUnit) {
  const units = unitsOf(listing)
  const unit = chosen ?? units.find(({ isBase }) => isBase === 1) ?? units[0]
  return {
    unitId: String(unit?.unitId ?? ''),
    unitName: unit?.unitName || listing.unit || '单位',
    quantity: minQuantity(listing, unit),
  }
}

/** The units in which the goods can be ordered. */
export function unitsOf({ units }: ListingDetail): SaleUnit[] {
  return (units ?? []).filter(({ unitId, isSale }) => isSale !== 0 && !isEmptyValue(unitId))
}

/** The seller's minimum order in this unit, as the value of the field. '' if there is none, or only in another unit. */
export function minQuantity({ minQty, minQtyKg, minQtyUnit }: ListingDetail, unit?: SaleUnit): string {
  if (!unit) return ''
  const ratio = Number(unit.ratio) > 0 ? Number(unit.ratio) : 1
  const minimum = roundUp((toNumberOrNull(minQtyKg) ?? 0) / ratio)
  if (minimum > 0) return String(minimum)
  const isForUnit = minQtyUnit ? minQtyUnit === unit.unitName : unit.isBase === 1
  return isForUnit && Number(minQty) ? trimNumberText(minQty, 3) : ''
}

/** Rounds up to thousandths, but ignores floating-point errors: 2.1 / 0.3 is 7, not 7.000000000000001. */
function roundUp(quantity: number): number {
  return Math.ceil(Number((quantity * 1000).toPrecision(12))) / 1000
}

export function supplyHint({ quantityMode, remainingQuantity, unit }: ListingDetail): string {
  const isLimited = quantityMode !== QUANTITY_MODE.UNLIMITED && Number(remainingQuantity) > 0
  return isLimited ? `可分批供货，最多 ${trimNumberText(remainingQuantity, 3)}${unit ?? ''}` : ''
}

/**
 * The goods and their price, for `createChangeCheck`. The request contains neither, so the buyer has to see first what
 * the seller has changed.
 */
export function offerFacts(listing: ListingDetail, unitId: string): Record<string, string> {
  const unit = unitOf(unitsOf(listing), unitId)
  const name = unit?.unitName ?? ''
  return {
    商品: [listing.variety, listing.grade, listing.spec].filter(Boolean).join(' '),
    单价: unitPriceText((unit && unitPriceOf(listing, unit)) || null, name),
    规格: isEmptyValue(unit?.ratio) ? '' : `1${name} = ${trimNumberText(unit?.ratio)}公斤`,
  }
}

/** The expected total of goods and charges. */
export function totalOf({ quantity, fees }: OrderForm, price: Numeric): number {
  return sumMoney([multiplyPrice(price, quantity), feeTotal(fees)])
}

export async function orderBody({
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
