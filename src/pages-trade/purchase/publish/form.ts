/*
 * Converts a purchase demand between its stored record, the form and the request body, and holds
 * the rules that the form must pass. `formFrom` turns nulls into values for the inputs and
 * `purchaseBody` turns them back, so a change to one of them usually needs its counterpart in the
 * other. `isLimited` and `isLongTerm` decide both which rules apply and which values are sent,
 * which keeps the two in step.
 */
import type { PurchaseTerms, StoredPurchase } from '@/api/purchase-form'
import { isPositive, isRequired, type ValidationRules } from '@/core/form/validators'
import { tomorrowIfPast } from '@/core/format/calendar'
import { dayAfter, dayOf, dayText } from '@/core/format/days'
import type { Id } from '@/core/format/id'
import { toNumberOrNull, trimNumberText } from '@/core/format/numbers'
import { mapFields } from '../../map-fields'
import { parseDeliveryTime } from './delivery-time'

/** Text fields. '' where the back end has null. */
const TEXTS = [
  'varietyText',
  'grade',
  'originText',
  'specText',
  'frequencyDesc',
  'expectOriginText',
  'deliveryAddrText',
  'deliveryTimeText',
  'purpose',
  'remark',
] as const

/** Number fields. The form has them as text, as typed. */
const FIGURES = ['quantity', 'agreementMonths', 'expectExecPrice', 'listPrice'] as const

/** The form. Drafts have the same fields. */
export type PurchaseForm = Record<(typeof TEXTS | typeof FIGURES)[number], string> & {
  /**
   * Null until a category is chosen, which the rules reject.
   */
  categoryId: Id | null
  unitId: Id | null
  /**
   * `LIMITED` or `UNLIMITED`.
   */
  quantityMode: number
  buyFrequency: number
  /**
   * `SPOT` or `LONG_TERM`.
   */
  purchaseMode: number
  expectSupplyPeriod: number
  deliveryType: number | null
  payTiming: number
  invoiceIncluded: number
  /** The last day of the demand; '' if it doesn't expire. */
  validUntil: string
  contactHidden: number
  /** `KEEP_VISIBILITY` for an edit, until the user chooses an audience. */
  visibility: number
  visibleUserIds: Id[]
}

const LIMITED = 1
export const UNLIMITED = 2
const SPOT = 1
export const LONG_TERM = 2

/**
 * The expiry date is computed on each call, so it is tomorrow as seen from the moment the form is
 * opened.
 */
export function newForm(): PurchaseForm {
  return { ...formFrom({}), validUntil: dayAfter(1) }
}

/**
 * Later keys override earlier ones: `quantity` and `agreementMonths` first get their text like the
 * other figures, then '' if they are 0 or missing. `purchaseBody` sends 0 where they don't apply,
 * and that 0 must not appear as if typed. The audience is not read from the record.
 */
export function formFrom(demand: StoredPurchase): PurchaseForm {
  return {
    ...mapFields(TEXTS, (field) => demand[field] ?? ''),
    ...mapFields(FIGURES, (field) => trimNumberText(demand[field])),
    quantity: Number(demand.quantity) ? trimNumberText(demand.quantity) : '',
    agreementMonths: Number(demand.agreementMonths) ? String(demand.agreementMonths) : '',
    categoryId: demand.categoryId ?? null,
    unitId: demand.unitId ?? null,
    quantityMode: demand.quantityMode ?? LIMITED,
    buyFrequency: demand.buyFrequency ?? 1,
    purchaseMode: demand.purchaseMode ?? SPOT,
    expectSupplyPeriod: demand.expectSupplyPeriod ?? 0,
    deliveryType: demand.deliveryType ?? null,
    payTiming: demand.payTiming ?? 2,
    invoiceIncluded: demand.invoiceIncluded ?? 0,
    validUntil: dayOf(demand.validUntil),
    contactHidden: demand.contactHidden ?? 1,
    visibility: 0,
    visibleUserIds: [],
  }
}

/** Sets an expiry date that has passed to tomorrow, and removes a delivery time on a day that has passed. */
export function replacePastDates(form: PurchaseForm): PurchaseForm {
  // Days written as YYYY-MM-DD sort as text in date order, so `<` is enough. A time today is kept
  // even if its hour has passed.
  const { day } = parseDeliveryTime(form.deliveryTimeText)
  return {
    ...form,
    validUntil: tomorrowIfPast(form.validUntil),
    deliveryTimeText: day && day < dayText() ? '' : form.deliveryTimeText,
  }
}

/**
 * Any mode but `UNLIMITED` counts as limited and so needs a quantity.
 */
export function isLimited({ quantityMode }: Pick<PurchaseForm, 'quantityMode'>): boolean {
  return quantityMode !== UNLIMITED
}

export function isLongTerm({ purchaseMode }: Pick<PurchaseForm, 'purchaseMode'>): boolean {
  return purchaseMode === LONG_TERM
}

export const PURCHASE_RULES: ValidationRules<PurchaseForm> = {
  varietyText: [{ test: isRequired, msg: '请填写采购品种' }],
  categoryId: [{ test: isRequired, msg: '请选择所属类目（要选到最末一级品种）' }],
  quantity: [{ test: isPositive, msg: '「限量」模式下采购数量必须大于 0', when: isLimited }],
  unitId: [{ test: isRequired, msg: '请选择单位' }],
  agreementMonths: [{ test: (text) => monthsOf(text), msg: '长协采购必须填写期望合约期(月)', when: isLongTerm }],
}

/**
 * Gives null for text without a number and 0 for less than half a month; the rule rejects both as
 * falsy. "12.5" gives 13.
 */
function monthsOf(text: string): number | null {
  return toNumberOrNull(text) && Math.round(Number(text))
}

/**
 * The audience fields are taken out here; `audienceBody` builds them separately. `varietyText`
 * must come after the mapped texts, so that it is sent trimmed. Values typed before a switch to
 * unlimited or spot stay in the form but are sent as 0. The last day counts in full, up to
 * 23:59:59.
 */
export function purchaseBody(form: PurchaseForm): PurchaseTerms {
  const { visibility: _, visibleUserIds: __, ...same } = form
  return {
    ...same,
    ...mapFields(TEXTS, (field) => form[field] || null),
    varietyText: form.varietyText.trim(),
    quantity: isLimited(form) ? toNumberOrNull(form.quantity) : 0,
    listPrice: toNumberOrNull(form.listPrice),
    agreementMonths: isLongTerm(form) ? monthsOf(form.agreementMonths) : 0,
    expectExecPrice: isLongTerm(form) ? toNumberOrNull(form.expectExecPrice) : 0,
    expectSupplyPeriod: isLongTerm(form) ? form.expectSupplyPeriod : 0,
    validUntil: form.validUntil ? `${form.validUntil} 23:59:59` : null,
  }
}
