import type { AgreementStart } from '@/api/agreements'
import { isPositive, type ValidationRules } from '@/core/form/validators'
import { yearAfter } from '@/core/format/calendar'
import { dayText } from '@/core/format/days'
import type { Id } from '@/core/format/id'
import { toNumberOrNull } from '@/core/format/numbers'
import { unitOf } from '@/domain/sales-units'
import type { AgreementSource } from './source'

/** The form to start an agreement. Amounts are text, as typed. */
export interface StartForm {
  contractUnitId: Id | null
  unitName: string
  agreementMode: number
  execPrice: string
  totalQty: string
  minOrderQty: string
  startDate: string
  endDate: string
  planPeriod: number
  settlePeriod: number
  deliveryType: number
  payTiming: number
  deliveryAddr: string
  absorbSourceOrder: boolean
  specText: string
  originText: string
  markupRatio: string
  priceFloatLimit: string
  installPlanDesc: string
  remark: string
}

/**
 * The chosen unit if the product still has it, otherwise its first unit. Orders and demands have a single unit, without
 * an id.
 */
export function unitIn({ units, unitName }: AgreementSource, chosen: Id | null = null) {
  const unit = unitOf(units, chosen) ?? units[0]
  return { contractUnitId: unit?.unitId ?? null, unitName: unit?.unitName || unitName || '单位' }
}

/** The default duration: a year from today. */
export function yearFromToday() {
  const startDate = dayText()
  return { startDate, endDate: yearAfter(startDate) }
}

export function formFrom(source: AgreementSource): StartForm {
  const { specText, originText } = source
  return {
    ...unitIn(source),
    agreementMode: 1,
    execPrice: '',
    totalQty: '',
    minOrderQty: '',
    ...yearFromToday(),
    planPeriod: 4,
    settlePeriod: 3,
    deliveryType: Number(source.deliveryType) || 2,
    payTiming: Number(source.payTiming) || 2,
    deliveryAddr: source.deliveryAddr ?? '',
    absorbSourceOrder: true,
    specText,
    originText,
    markupRatio: '',
    priceFloatLimit: '',
    installPlanDesc: '',
    remark: '',
  }
}

export function rulesFor({ units }: AgreementSource): ValidationRules<StartForm> {
  const missingDay = '请选择合约起止日'
  return {
    contractUnitId: [{ test: (unitId) => unitId !== null || !units.length, msg: '请选择长协的计量单位' }],
    startDate: [{ test: Boolean, msg: missingDay }],
    endDate: [
      { test: Boolean, msg: missingDay },
      { test: (end, { startDate }) => end >= startDate, msg: '到期日不能早于起始日' },
    ],
    totalQty: [{ test: isPositive, msg: '请填写合约总量' }],
    execPrice: [
      { test: isPositive, msg: '固定执行价模式必须填写执行价', when: ({ agreementMode }) => agreementMode === 1 },
    ],
  }
}

export function agreementBody(form: StartForm, sourceOrderId: Id | null, requestId: string): AgreementStart {
  const { unitName: _, deliveryAddr, specText, originText, installPlanDesc, remark, ...terms } = form
  return {
    ...terms,
    requestId,
    execPrice: toNumberOrNull(form.execPrice),
    totalQty: toNumberOrNull(form.totalQty),
    minOrderQty: Number(form.minOrderQty),
    qtyUpperLimit: 0,
    markupRatio: toNumberOrNull(form.markupRatio),
    priceFloatLimit: Number(form.priceFloatLimit),
    deliveryAddr: deliveryAddr || null,
    specText: specText || null,
    originText: originText || null,
    installPlanDesc: installPlanDesc || null,
    remark: remark || null,
    sourceOrderId,
  }
}
