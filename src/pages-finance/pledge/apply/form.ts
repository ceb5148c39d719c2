import type { FinanceProduct, NewPledge, PledgeableWarrant, PledgeOptions } from '@/api/finance-loans'
import type { ValidationRules } from '@/core/form/validators'
import { type Id, includesId } from '@/core/format/id'
import { type Numeric, toNumberOrNull } from '@/core/format/numbers'
import { formatMoney, formatQuantity, formatRatio } from '@/domain/finance-const'
import { multiplyPrice } from '@/domain/money'

export interface PledgeForm {
  warrantNo: string
  productId: Id
  /** As typed, like all fields below. */
  amount: string
  price: string
  /** In per cent. */
  ratio: string
  basis: string
}

/** The initial values. If there is only one warrant or product, it is chosen already. */
export function formFrom({ warrants, products }: PledgeOptions): PledgeForm {
  const form: PledgeForm = { warrantNo: '', productId: '', amount: '', price: '', ratio: '', basis: '' }
  if (warrants.length === 1) Object.assign(form, patchForWarrant(warrants[0]!))
  if (products.length === 1) Object.assign(form, patchForProduct(products[0]!, form.ratio))
  return form
}

/** Checks that the chosen warrant and product are still on offer. */
export function rulesFor(options: () => PledgeOptions): ValidationRules<PledgeForm> {
  return {
    warrantNo: [{ test: (_, form) => chosenOf(options(), form).warrant, msg: '请选择仓单' }],
    productId: [{ test: (_, form) => chosenOf(options(), form).product, msg: '请选择金融产品' }],
  }
}

export function chosenOf({ warrants, products }: PledgeOptions, form: Pick<PledgeForm, 'warrantNo' | 'productId'>) {
  return {
    warrant: warrants.find(({ warrantNo }) => warrantNo === form.warrantNo),
    product: products.find(({ productId }) => includesId([productId], form.productId)),
  }
}

/**
 * The form's values for a newly chosen warrant. Price and amount are cleared, since they were typed for the former one.
 */
export function patchForWarrant({ warrantNo, pledgeRatio }: PledgeableWarrant) {
  return { warrantNo, price: '', amount: '', ratio: percentOf(pledgeRatio) }
}

export function patchForProduct({ productId, maxRatio }: FinanceProduct, ratio: string) {
  return { productId, ratio: ratio || percentOf(maxRatio) }
}

/** 0.7 reads "70". '' if there is no ratio. */
function percentOf(fraction: Numeric): string {
  const percent = Math.round((toNumberOrNull(fraction) ?? 0) * 100)
  return percent ? String(percent) : ''
}

/** "64.1" becomes 0.641. Without rounding it would be slightly less. */
function fractionOf(percent: string): number {
  return Number((Number(percent) / 100).toFixed(6))
}

const DEFAULT_RATIO = 0.7

/** An estimate of what the bank may lend on the warrant. */
export function estimateOf({ price, ratio }: PledgeForm, warrant: PledgeableWarrant | undefined): number {
  if (!warrant) return 0
  const value = multiplyPrice(price || warrant.valuationPrice, warrant.baseQuantity)
  const amount = multiplyPrice(value, ratio ? fractionOf(ratio) : Number(warrant.pledgeRatio) || DEFAULT_RATIO)
  const limit = toNumberOrNull(warrant.financeLimit) ?? 0
  return limit > 0 ? Math.min(amount, limit) : amount
}

/** The body of the request, without empty fields. The back end fills in amount, price and ratio if they are missing. */
export function pledgeBody({ warrantNo, productId, amount, price, ratio, basis }: PledgeForm): NewPledge {
  return {
    warrantNo,
    productId,
    amount: amount || undefined,
    price: price || undefined,
    ratio: ratio ? fractionOf(ratio) : undefined,
    basis: basis.trim() || undefined,
  }
}

/**
 * The terms that the user agrees to. If they have changed since the user saw them, the form is not sent. A warrant that
 * is no longer offered doesn't count as changed: an earlier request may have pledged it, although its answer was lost.
 */
export function pledgeFacts(options: PledgeOptions, form: PledgeForm): Record<string, string> {
  const { warrant, product } = chosenOf(options, form)
  return {
    ...(warrant && {
      仓单数量: `${formatQuantity(warrant.baseQuantity)} ${warrant.unitName ?? ''}`,
      评估价: formatMoney(warrant.valuationPrice),
      质押率: formatRatio(warrant.pledgeRatio),
      可融额度: formatMoney(warrant.financeLimit),
    }),
    ...(product && { 利率: rateText(product), 期限: termText(product), 质押率上限: maxRatioText(product) }),
  }
}

// ---- texts about a loan product

/** The interest rate for a year, such as 年化 4.35% ~ 6.00% */
export function rateText({ rateMin, rateMax }: FinanceProduct): string {
  const bounds = [rateMin, rateMax].map(toNumberOrNull)
  if (bounds.every((bound) => bound === null)) return '利率面议'
  return `年化 ${bounds.map((bound) => `${bound?.toFixed(2) ?? '—'}%`).join(' ~ ')}`
}

/** "3,6，12" reads 3/6/12 个月 */
export function termText({ termMonths }: FinanceProduct): string {
  const months = (termMonths ?? '').trim().replace(/[,，\s]+/g, '/')
  return months ? `${months} 个月` : '—'
}

export function maxRatioText({ maxRatio }: FinanceProduct): string {
  const ratio = toNumberOrNull(maxRatio)
  return ratio === null ? '—' : `${Math.round(ratio * 100)}%`
}
