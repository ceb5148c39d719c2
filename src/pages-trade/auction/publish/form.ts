import type { AuctionTerms } from '@/api/auction-form'
import type { AuctionMode, StartedAuction } from '@/api/auctions'
import type { TradeUnit } from '@/api/catalogue'
import { isPositive, isRequired, type ValidationRules } from '@/core/form/validators'
import { clockText } from '@/core/format/calendar'
import { dayText } from '@/core/format/days'
import type { Id } from '@/core/format/id'
import { toNumberOrNull, trimNumberText } from '@/core/format/numbers'
import { parseTimeMs } from '@/core/format/server-clock'
import { trimSeconds } from '@/core/format/text'
import { defaultUnitOf, kilogramsIn, unitOf } from '@/domain/sales-units'
import type { PickedProduct } from '@/utils/page-result'
import { mapFields } from '../../map-fields'
import { LABELS } from './labels'

/** Text fields. '' where the back end has null. */
const TEXTS = ['grade', 'specText', 'originText', 'depositRule', 'remark'] as const

/** Number fields. The form has them as text, as typed. */
export const FIGURES = [
  'unitRatio',
  'quantity',
  'startPrice',
  'stepPrice',
  'ceilPrice',
  'depositAmount',
  'breachForfeit',
  'delayThresholdSec',
  'delayDurationSec',
  'maxDelaySec',
] as const

/** The form. Drafts have the same fields, except for the two times. */
export type AuctionForm = Record<(typeof TEXTS)[number] | (typeof FIGURES)[number], string> & {
  productId: Id | null
  productName: string
  /** The amounts that came from the chosen listing. Another unit clears them, unless the user has edited them. */
  listed: { quantity: string; startPrice: string }
  categoryId: Id | null
  /** For tenders only, like the next field. */
  deliveryAddrText: string
  deliveryTimeText: string
  unitId: Id | null
  /** Such as "2026-12-31 04:30". The day or the time may be missing. */
  startAt: string
  endAt: string
  /** 0 or 1, like the next two fields. */
  depositRequired: number
  extendRule: number
  forbidLeaderRebid: number
  visibleScope: number
}

// ---- filling the form

export function newForm(units: readonly TradeUnit[], now = new Date()): AuctionForm {
  const unit = defaultUnitOf(units) ?? undefined
  return { ...formFrom({}, units), ...firstTimes(now), unitId: unit?.unitId ?? null, unitRatio: kilogramsIn(unit) }
}

const MINUTE = 60_000

/** By default, an auction starts in about half an hour and lasts two hours. */
export function firstTimes(now = new Date()): Pick<AuctionForm, 'startAt' | 'endAt'> {
  const start = Math.ceil(Math.floor(now.getTime() / MINUTE + 30) / 5) * 5 * MINUTE
  const [startAt, endAt] = [start, start + 120 * MINUTE].map((time) => {
    const date = new Date(time)
    return `${dayText(date)} ${clockText(date)}`
  }) as [string, string]
  return { startAt, endAt }
}

export function formFrom(auction: Partial<StartedAuction>, units: readonly TradeUnit[]): AuctionForm {
  return {
    ...mapFields(TEXTS, (field) => auction[field] ?? ''),
    ...mapFields(FIGURES, (field) => trimNumberText(auction[field], 2)),
    productId: null,
    listed: { quantity: '', startPrice: '' },
    productName: auction.productName || auction.varietyText || '',
    categoryId: auction.categoryId ?? null,
    deliveryAddrText: auction.deliveryAddr ?? '',
    deliveryTimeText: auction.deliveryTime ?? '',
    unitId: auction.unitId ?? null,
    unitRatio: kilogramsIn(unitOf(units, auction.unitId), auction.unitRatio),
    quantity: trimNumberText(auction.quantity),
    startAt: trimSeconds(auction.startTime),
    endAt: trimSeconds(auction.endTime),
    depositRequired: auction.depositRequired === 1 ? 1 : 0,
    extendRule: extendRuleOf(auction.extendRule),
    delayThresholdSec: String(auction.delayThresholdSec ?? DELAY_SECONDS),
    delayDurationSec: String(auction.delayDurationSec ?? DELAY_SECONDS),
    maxDelaySec: String(auction.maxDelaySec ?? 0),
    forbidLeaderRebid: auction.forbidLeaderRebid ?? 1,
    visibleScope: auction.visibleScope ?? 1,
  }
}

/** The form to start an auction again, with new times. */
export function copyFrom(auction: StartedAuction, units: readonly TradeUnit[], now = new Date()): AuctionForm {
  return { ...formFrom(auction, units), ...firstTimes(now) }
}

const DELAY_SECONDS = 120

/** 1 if late bids extend the auction, otherwise 0. Default: 1. */
export function extendRuleOf(stored: number | string | null | undefined): number {
  return String(stored) === '0' ? 0 : 1
}

/** The fields to fill in from a chosen listing. Amounts are only taken over together with their unit. */
export function patchForProduct(picked: PickedProduct, units: readonly TradeUnit[]): Partial<AuctionForm> {
  const { productId, categoryId, grade, productName, originText, remark } = picked
  const unit = units.find(({ unitName }) => unitName === picked.unitName.trim())
  const quantity = trimNumberText(picked.quantity)
  const startPrice = trimNumberText(picked.startPrice, 2)
  return {
    productId,
    ...(categoryId && { categoryId, grade }),
    ...filled({ productName, specText: picked.packageSpec || picked.specText, originText, remark }),
    ...(unit && {
      unitId: unit.unitId,
      unitRatio: kilogramsIn(unit, picked.baseUnitRatio),
      ...filled({ quantity, startPrice }),
    }),
  }
}

function filled<T extends Record<string, string>>(texts: T): Partial<T> {
  return Object.fromEntries(Object.entries(texts).filter(([, text]) => text)) as Partial<T>
}

// ---- checking and sending

const isMoment = (text: string) => /^\S+ \S+$/.test(text)

/**
 * `originalStart` is the start time of the auction that is edited. It is accepted even if it has passed: the back end
 * decides whether the auction can still be changed.
 */
export function auctionRules(
  mode: AuctionMode,
  units: readonly TradeUnit[],
  originalStart = '',
): ValidationRules<AuctionForm> {
  const labels = LABELS[mode]
  const ratioMissing = ({ unitId }: AuctionForm) =>
    `请填写「1 ${unitOf(units, unitId)?.unitName ?? '单位'} = 多少公斤/斤」`
  return {
    categoryId: [{ test: isRequired, msg: '请选择所属类目（要选到最末一级品种）' }],
    productName: [{ test: isRequired, msg: '请填写商品名称' }],
    unitId: [{ test: isRequired, msg: '请选择计量单位' }],
    unitRatio: [{ test: isPositive, msg: ratioMissing }],
    quantity: [{ test: isPositive, msg: '请填写挂牌总量（大于 0）' }],
    startPrice: [{ test: (text) => isRequired(text) && Number(text) >= 0, msg: `请填写${labels.startPrice}` }],
    stepPrice: [{ test: isPositive, msg: `请填写${labels.stepPrice}（大于 0）` }],
    startAt: [
      { test: isMoment, msg: '请选择竞价开始时间' },
      {
        test: (start) => start === originalStart || parseTimeMs(start) >= Date.now() - MINUTE,
        msg: '开始时间不能早于当前时间，请选当前或之后的时间',
      },
    ],
    endAt: [
      { test: isMoment, msg: '请选择竞价截止时间' },
      { test: (end, { startAt }) => end > startAt, msg: '截止时间必须晚于开始时间' },
    ],
    depositAmount: [
      { test: isPositive, msg: '开启保证金就必须填写保证金金额', when: ({ depositRequired }) => depositRequired },
    ],
  }
}

export function auctionBody(form: AuctionForm, mode: AuctionMode): AuctionTerms {
  const { categoryId, productId, unitId, visibleScope, forbidLeaderRebid, depositRequired, extendRule } = form
  const isTender = mode === 'tender'
  return {
    bidMode: isTender ? 2 : 1,
    ...(productId && { productId }),
    categoryId,
    productName: form.productName.trim(),
    grade: textOrNull(form.grade),
    specText: textOrNull(form.specText),
    ...(isTender
      ? { deliveryAddrText: textOrNull(form.deliveryAddrText), deliveryTimeText: textOrNull(form.deliveryTimeText) }
      : { originText: textOrNull(form.originText), ceilPrice: toNumberOrNull(form.ceilPrice) ?? undefined }),
    unitId,
    unitRatio: Number(form.unitRatio),
    quantity: Number(form.quantity),
    startPrice: Number(form.startPrice),
    stepPrice: Number(form.stepPrice),
    reserveMode: 0,
    forbidLeaderRebid,
    depositRequired,
    ...(depositRequired && {
      depositAmount: Number(form.depositAmount),
      depositRule: textOrNull(form.depositRule),
      breachForfeit: Number(form.breachForfeit),
    }),
    startTime: `${form.startAt}:00`,
    endTime: `${form.endAt}:00`,
    extendRule,
    ...(extendRule && {
      delayThresholdSec: toNumberOrNull(form.delayThresholdSec) ?? DELAY_SECONDS,
      delayDurationSec: toNumberOrNull(form.delayDurationSec) ?? DELAY_SECONDS,
      maxDelaySec: Number(form.maxDelaySec),
    }),
    visibleScope,
    bidderVisible: 2,
    remark: textOrNull(form.remark),
  }
}

function textOrNull(text: string): string | null {
  return text.trim() || null
}
