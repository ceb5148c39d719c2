/*
 * Fills, checks and converts the two forms of an agreement's detail page: a new version of the
 * terms, and a renewal. Both follow one path: loaded data becomes texts for the inputs, rules
 * check those texts, and a body function turns them into the request. The body functions check
 * nothing themselves, so the rules have to pass first. For proposals, the form can also be
 * compared with the newest loaded version, to tell whether it has already arrived.
 */
import type { Agreement, AgreementTerm, proposeAgreementTerm, renewAgreement } from '@/api/agreements'
import { isPositive, type ValidationRules } from '@/core/form/validators'
import { dateOf, yearAfter } from '@/core/format/calendar'
import { dayAfter, dayOf } from '@/core/format/days'
import { deepEqual } from '@/core/format/deep-equal'
import type { Id } from '@/core/format/id'
import type { Numeric } from '@/core/format/numbers'
import type { AgreementFile } from './agreement-file'

/** The first of these figures that is neither empty nor 0, as the value of an input. */
function firstAmount(...figures: Numeric[]): string {
  // Number() turns null, '' and '0.000' into 0 and undefined into NaN, and `find(Boolean)` skips
  // both. It also shortens the text: '2.80' becomes '2.8'.
  return String(figures.map(Number).find(Boolean) ?? '')
}

// ---- a version of the terms

interface Proposal {
  /**
   * Amounts stay texts while the user types; `proposalBody` turns them into numbers.
   */
  execPrice: string
  totalQty: string
  startDate: string
  endDate: string
  termsText: string
}

/**
 * The price prefers the agreement, everything else the current version, which is undefined while
 * there are no versions. The remark starts empty, so the text of an earlier version is not carried
 * over.
 */
export function proposalFormFrom({ agreement, terms: [current] }: AgreementFile): Proposal {
  return {
    execPrice: firstAmount(agreement.execPrice, current?.execPrice),
    totalQty: firstAmount(current?.totalQty, agreement.totalQty),
    startDate: dayOf(current?.startDate || agreement.startDate),
    endDate: dayOf(current?.endDate || agreement.endDate),
    termsText: '',
  }
}

/**
 * The days have no rule here: a proposal may leave them out.
 */
export const PROPOSAL_RULES: ValidationRules<Proposal> = {
  execPrice: [{ test: isPositive, msg: '请填写本版执行价' }],
  totalQty: [{ test: isPositive, msg: '请填写本版合约总量' }],
}

/**
 * Empty days become undefined and so drop out of the JSON, while an empty text is sent as null. An
 * empty amount would become 0, which `PROPOSAL_RULES` keeps from getting here.
 */
export function proposalBody(agreementId: Id, form: Proposal): Parameters<typeof proposeAgreementTerm>[0] {
  return {
    agreementId,
    execPrice: Number(form.execPrice),
    totalQty: Number(form.totalQty),
    startDate: form.startDate || undefined,
    endDate: form.endDate || undefined,
    termsText: form.termsText || null,
  }
}

/** Whether the newest version of the terms is this proposal: made by the user, with the same values. */
export function isProposed({ terms: [newest] }: AgreementFile, form: Proposal): boolean {
  // An older version with the same values does not count. `&&` stops when there is no version,
  // which is why `newest!` holds.
  return Boolean(newest?.mine) && deepEqual(termsIn(newest!), termsIn(form))
}

/**
 * Brings loaded terms and typed texts to one form, so that 2.8 equals '2.80', a day equals the
 * same day with a time, and null equals ''.
 */
function termsIn({ execPrice, totalQty, startDate, endDate, termsText }: AgreementTerm | Proposal) {
  return [Number(execPrice), Number(totalQty), dayOf(startDate), dayOf(endDate), termsText || '']
}

// ---- renewal

type Renewal = Omit<Proposal, 'termsText'>

/** The new agreement starts on the day after the old one ends, and runs for a year. */
export function renewalFormFrom({ execPrice, totalQty, endDate }: Agreement): Renewal {
  // Without an end date, '' is passed on through both `&&`, so no date is calculated and both days
  // stay empty for the user to choose.
  const lastDay = dayOf(endDate)
  const startDate = lastDay && dayAfter(1, dateOf(lastDay))
  return {
    execPrice: firstAmount(execPrice),
    totalQty: firstAmount(totalQty),
    startDate,
    endDate: startDate && yearAfter(startDate),
  }
}

/**
 * Days are compared as texts, which works because YYYY-MM-DD sorts by date. A price is required
 * only in mode 1; the mode comes from the old agreement, as the form has no field for it.
 */
export function renewalRules({ agreementMode }: Agreement): ValidationRules<Renewal> {
  const missing = '请选择新合约的起止日'
  return {
    startDate: [{ test: Boolean, msg: missing }],
    endDate: [
      { test: Boolean, msg: missing },
      { test: (end, { startDate }) => end > startDate, msg: '到期日要晚于起始日' },
    ],
    totalQty: [{ test: isPositive, msg: '请填写新合约总量' }],
    execPrice: [{ test: isPositive, msg: '固定执行价模式必须填写执行价', when: () => agreementMode === 1 }],
  }
}

export function renewalBody(
  { agreementMode }: Agreement,
  { execPrice, totalQty, startDate, endDate }: Renewal,
): Parameters<typeof renewAgreement>[1] {
  // An empty price or 0 is sent as null, which the rules let through in modes other than 1.
  return { agreementMode, execPrice: Number(execPrice) || null, totalQty: Number(totalQty), startDate, endDate }
}
