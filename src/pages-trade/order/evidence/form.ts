/*
 * Holds the state of the form for recording a deal and the logic around it, apart from the page.
 * The form starts as a copy of the empty values. The patch functions return just the fields to
 * change when the buyer, the payment method or the product changes, and the caller merges them.
 * The rules must pass before the request body is built, because the body takes the buyer, category
 * and unit as given.
 */
import type { ShopAddress } from '@/api/addresses'
import type { TradeUnit } from '@/api/catalogue'
import type { BuyerCandidate, OrderEvidence } from '@/api/order-evidence'
import type { MyProductRow } from '@/api/products'
import { isPhone, isRequired, type ValidationRules } from '@/core/form/validators'
import { dayAfter } from '@/core/format/days'
import type { Id } from '@/core/format/id'
import { toNumberOrNull, trimNumberText } from '@/core/format/numbers'
import { roundMoney, sumMoney, multiplyPrice } from '@/domain/money'
import { DEFAULT_UNIT, PAY_TYPE_CREDIT } from '@/domain/trade-const'

/**
 * Quantity and prices stay text, as typed, so that an empty field differs from 0. The casts on the
 * null values widen their types; without them EvidenceForm would allow nothing but null there.
 */
export const NEW_EVIDENCE = {
  siteText: '',
  /** The buyer has no account. */
  walkIn: false,
  buyerName: '',
  buyerPhone: '',
  buyer: null as BuyerCandidate | null,
  categoryId: null as Id | null,
  productName: '',
  quantity: '',
  unitId: null as Id | null,
  unitPrice: '',
  /** The price that came from the chosen product. While `unitPrice` is the same, the user has not changed it. */
  listPrice: '',
  freightAmount: '',
  payType: 1,
  payTiming: 3,
  paidOnSpot: false,
  creditDueDate: '',
  invoiceIncluded: false,
  remark: '',
}

/**
 * Derived from the empty form, so a new field needs a start value above and nothing here.
 */
export type EvidenceForm = typeof NEW_EVIDENCE

const isWalkIn = ({ walkIn }: EvidenceForm) => walkIn

/**
 * The order matters: if several rules fail, the message of the first is shown. Quantity and price
 * differ in how they treat 0. An unreadable quantity counts as 0 and fails, as 0 itself does. An
 * unreadable price counts as -1 and fails, while a price of 0 passes.
 */
export const EVIDENCE_RULES: ValidationRules<EvidenceForm> = {
  buyerName: [{ test: isRequired, msg: '散客单必须填写买方名称', when: isWalkIn }],
  buyerPhone: [
    { test: isRequired, msg: '散客单必须填写电话', when: isWalkIn },
    { test: isPhone, msg: '散客手机号格式不正确（11 位）', when: isWalkIn },
  ],
  buyer: [{ test: (buyer) => buyer?.tenantCode, msg: '请选择买方企业', when: (form) => !isWalkIn(form) }],
  categoryId: [{ test: isRequired, msg: '请选择成交品类' }],
  productName: [{ test: isRequired, msg: '请填写成交品种' }],
  unitId: [{ test: isRequired, msg: '请选择成交单位' }],
  quantity: [{ test: (quantity) => (toNumberOrNull(quantity) ?? 0) > 0, msg: '请填写成交数量' }],
  unitPrice: [{ test: (price) => (toNumberOrNull(price) ?? -1) >= 0, msg: '请填写成交单价' }],
  creditDueDate: [{ test: isRequired, msg: '赊账请选择到期日', when: isOnCredit }],
}

/**
 * Needs just the payment method, so patchForPayType can ask about a new method that is not in the
 * form yet.
 */
export function isOnCredit({ payType }: Pick<EvidenceForm, 'payType'>): boolean {
  return payType === PAY_TYPE_CREDIT
}

// ---- values that the form fills in

/** The fields to change for a buyer with or without an account. Buyers without one usually pay at once. */
export function patchForBuyer(form: EvidenceForm, walkIn: boolean): Partial<EvidenceForm> {
  // An account buyer gets false here even if the box was ticked before. The chosen company is not
  // part of the patch, so it is still there after switching to a walk-in buyer and back.
  const paidOnSpot = walkIn && !isOnCredit(form)
  return walkIn ? { walkIn, paidOnSpot } : { walkIn, paidOnSpot, buyerName: '', buyerPhone: '' }
}

export function patchForPayType({ creditDueDate }: EvidenceForm, payType: number): Partial<EvidenceForm> {
  // Leaving credit keeps the due date in the form, so it returns if the user picks credit again.
  // evidenceBody doesn't send it meanwhile.
  if (!isOnCredit({ payType })) return { payType }
  // Credit and payment on the spot exclude each other, so the latter is switched off.
  return { payType, paidOnSpot: false, creditDueDate: creditDueDate || dayAfter(30) }
}

/**
 * The fields to fill in from a chosen product. Its price is left out if its unit can't be chosen here, or if it is 0,
 * which means 面议.
 */
export function patchForProduct(product: MyProductRow, units: readonly TradeUnit[]): Partial<EvidenceForm> {
  const { variety = '', categoryId, unit, listPrice } = product
  // Units are matched by their exact name, since the product carries a name and the form needs an
  // id.
  const knownUnit = units.find(({ unitName }) => unitName === unit)
  // A condition that fails spreads nothing, so that key is missing from the patch and the form
  // keeps its old value. The name is the exception: a product without a variety empties it. A
  // product with no unit at all still gives its price, and a null price counts as 0 and is left
  // out.
  return {
    productName: variety,
    ...(categoryId && { categoryId }),
    ...(knownUnit && { unitId: knownUnit.unitId }),
    ...((knownUnit || !unit) && Number(listPrice) > 0 && { unitPrice: trimNumberText(listPrice, 2) }),
  }
}

export function firstUnitOf(units: readonly TradeUnit[]): TradeUnit | undefined {
  const named = (name: string) => units.find(({ unitName }) => unitName === name)
  // A list of 箱 and 公斤 with no default mark gives 公斤, although 箱 comes first. An empty list gives
  // undefined.
  return units.find(({ isDefault }) => isDefault === 1) ?? named('斤') ?? named(DEFAULT_UNIT) ?? units[0]
}

export function siteOf(address: ShopAddress | null): string {
  // A text of nothing but spaces counts as missing, so the detailed address takes over; '' if
  // there is no address.
  return address?.locationText?.trim() || address?.detailAddr?.trim() || ''
}

// ---- totals and request body

export function goodsAmountOf({ unitPrice, quantity }: EvidenceForm): number {
  return multiplyPrice(unitPrice, quantity)
}

export function totalOf(form: EvidenceForm): number {
  // The goods amount is already rounded to the cent here: 22.5 × 0.59 enters the sum as 13.28, not
  // 13.275.
  return sumMoney([goodsAmountOf(form), form.freightAmount])
}

/**
 * Call this after EVIDENCE_RULES have passed. The assertions on buyer, category and unit do not
 * check anything at run time, and Number('') would send an empty quantity as 0. The buyer fields
 * depend on walkIn, so a company chosen before the switch to a walk-in buyer is not sent. Blank
 * site and remark become undefined instead of ''.
 */
export function evidenceBody(form: EvidenceForm, requestId: string): OrderEvidence {
  const { categoryId, unitId, payType } = form
  return {
    requestId,
    siteText: form.siteText.trim() || undefined,
    ...(form.walkIn
      ? { buyerType: 2, buyerName: form.buyerName.trim(), buyerPhone: form.buyerPhone.trim() }
      : { buyerType: 1, buyerTenantCode: form.buyer!.tenantCode }),
    tradeMode: 1,
    payType,
    payTiming: form.paidOnSpot ? 1 : form.payTiming,
    creditDueDate: isOnCredit(form) ? form.creditDueDate : undefined,
    invoiceIncluded: form.invoiceIncluded ? 1 : 0,
    deliveryType: 1,
    freightAmount: roundMoney(form.freightAmount),
    remark: form.remark.trim() || undefined,
    items: [
      {
        productName: form.productName.trim(),
        categoryId: categoryId!,
        unitId: unitId!,
        quantity: Number(form.quantity),
        unitPrice: Number(form.unitPrice),
      },
    ],
  }
}
