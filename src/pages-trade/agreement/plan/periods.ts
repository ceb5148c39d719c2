import { type Agreement, type AgreementPlan, fetchAgreementDetail, fetchAgreementPlans } from '@/api/agreements'
import { daysText, fulfilledText, priceText, quantityText, TONE_TAGS } from '@/components/trade/agreement-texts'
import type { Id } from '@/core/format/id'
import { type Numeric, isEmptyValue, trimNumberText } from '@/core/format/numbers'
import { AGREEMENT_MODE_OPTIONS, optionLabel } from '@/domain/agreement-const'

/** An agreement with its delivery periods. What the user can do in a period depends on both. */
export interface Periods {
  agreement: Agreement
  plans: AgreementPlan[]
}

export async function fetchPeriods(agreementId: Id): Promise<Periods | null> {
  const [agreement, plans] = await Promise.all([fetchAgreementDetail(agreementId), fetchAgreementPlans(agreementId)])
  return agreement && { agreement, plans }
}

export function periodIn({ plans }: Periods, id: Id): AgreementPlan | undefined {
  return plans.find(({ planId }) => String(planId) === String(id))
}

// ---- what the user may do

const FIXED_PRICE = 1
const MARKET_PRICE = 2
const IN_FORCE = 2
const [DONE, SKIPPED] = [2, 5]

const isInForce = ({ agreementStatus }: Agreement) => agreementStatus === IN_FORCE
const hasFixedPrice = ({ agreementMode }: Agreement) => agreementMode === FIXED_PRICE

export function canPropose(agreement: Agreement, { planStatus }: AgreementPlan): boolean {
  return isInForce(agreement) && !hasFixedPrice(agreement) && ![DONE, SKIPPED].includes(planStatus)
}

/** Whether the other side has proposed a price that the user can confirm. The market's staff count as the buyer. */
export function canConfirm(agreement: Agreement, { priceConfirmed, priceProposeSide }: AgreementPlan): boolean {
  const [own, proposer] = [agreement.mySide === 'SELLER' ? 1 : 2, Number(priceProposeSide)]
  return isInForce(agreement) && priceConfirmed !== 1 && proposer > 0 && proposer !== own
}

/**
 * Whether the sheet for a new price also has a field for the market's price. Only for agreements at market prices, and
 * only for the side that has started them.
 */
export function namesBasePrice({ agreementMode, mySide, initiatorSide }: Agreement): boolean {
  const own = { SELLER: 1, BUYER: 2 }[mySide ?? '']
  return agreementMode === MARKET_PRICE && own !== undefined && own === initiatorSide
}

// ---- texts

/** 固定执行价 · 总量 5000斤 · 已履约 500（10%） */
export function summaryText(agreement: Agreement): string {
  const { agreementMode, totalQty, unitName } = agreement
  return [
    optionLabel(AGREEMENT_MODE_OPTIONS, agreementMode),
    `总量 ${quantityText(totalQty)}${unitName ?? ''}`,
    `已履约 ${fulfilledText(agreement)}`,
  ].join(' · ')
}

export function periodName({ periodName, periodNo }: Pick<AgreementPlan, 'periodName' | 'periodNo'>): string {
  return periodName || `第 ${periodNo ?? '—'} 期`
}

export function unitOf({ unitName }: Agreement, plan?: AgreementPlan): string {
  return plan?.unitName || unitName || '单位'
}

const PLAN_TONES = ['wait', 'go', 'ok', 'go', 'danger', 'done'] as const

/** The CSS class of the status tag. */
export function planTone({ planStatus }: AgreementPlan): string {
  return TONE_TAGS[PLAN_TONES[planStatus] ?? 'done']
}

/** The price for a period; '' while nobody has named one. */
export function periodPrice({ execPrice }: AgreementPlan): string {
  return Number(execPrice) > 0 ? priceText(execPrice) : ''
}

function basePriceText(agreement: Agreement, plan: AgreementPlan): string | null | undefined {
  if (hasFixedPrice(agreement)) return undefined
  const { settleBasePrice, basePriceNote } = plan
  return Number(settleBasePrice) > 0 ? `${priceText(settleBasePrice)}/${unitOf(agreement, plan)}` : basePriceNote
}

/** The price of a period, for `createChangeCheck`: checked before the user confirms it or creates an order. */
export function agreedPrice(periods: Periods, id: Id): Record<string, string> {
  const plan = periodIn(periods, id)
  return { 本期执行价: plan ? periodPrice(plan) : '' }
}

/** Whether the price is confirmed, or who still has to confirm it: 已确认, 待买方确认. */
export function priceState({ priceConfirmed, priceProposeSide }: AgreementPlan): string {
  if (priceConfirmed === 1) return '已确认'
  return { 1: '待买方确认', 2: '待卖方确认' }[Number(priceProposeSide)] ?? '待确认'
}

export function planRows(agreement: Agreement, plan: AgreementPlan): [string, string | null | undefined][] {
  const unit = unitOf(agreement, plan)
  return [
    ['计划量', `${quantityText(plan.planQty)} ${unit}`],
    ['实际供货', `${quantityText(plan.actualQty)} ${unit}`],
    ['本期执行价', periodPrice(plan) || '待议定'],
    ['市场基准价', basePriceText(agreement, plan)],
    ['价格确认', priceState(plan)],
    ['已开单', `${plan.orderCount || 0} 单 · ${priceText(plan.actualAmount)}`],
  ]
}

export function planDays({ planStartDate, planEndDate }: AgreementPlan): string {
  return daysText(planStartDate, planEndDate)
}

// ---- forms

/**
 * A price as the value of an input, rounded to the cent: suggested prices can have more decimals. '' if there is none.
 */
export function typedPrice(price: Numeric): string {
  return Number(price) > 0 ? trimNumberText(price, 2) : ''
}

export function priceFormFrom({ execPrice, suggestPrice, settleBasePrice }: AgreementPlan) {
  return {
    execPrice: typedPrice(execPrice) || typedPrice(suggestPrice),
    basePrice: typedPrice(settleBasePrice),
    remark: '',
  }
}

export function orderFormFrom({ remainingQty }: AgreementPlan) {
  return { quantity: isEmptyValue(remainingQty) ? '' : trimNumberText(remainingQty, 3), remark: '' }
}
