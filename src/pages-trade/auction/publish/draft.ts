import type { AuctionMode } from '@/api/auctions'
import type { TradeUnit } from '@/api/catalogue'
import { textOf } from '@/components/form/use-levels'
import { trimNumberText } from '@/core/format/numbers'
import { parseTimeMs } from '@/core/format/server-clock'
import { kilogramsIn, unitOf } from '@/domain/sales-units'
import type { Category } from '@/store/category-tree'
import { draftSummary, formOfDraft } from '../../draft-content'
import { mapFields } from '../../map-fields'
import { type AuctionForm, extendRuleOf, FIGURES } from './form'
import { LABELS } from './labels'

/** The fields as drafts store them: days and times are separate. */
type StoredTerms = Omit<AuctionForm, 'startAt' | 'endAt'> &
  Record<'startDate' | 'startTime' | 'endDate' | 'endTime', string>

/**
 * The content of a draft. Drafts from older versions of the app may lack fields, or have numbers where the form has
 * text.
 */
export interface StoredForm {
  form: Partial<StoredTerms>
  /** Index of the current step, from 0. */
  step?: number
  /** The names of the category and those above it. */
  catPath?: string
}

interface DraftContext {
  mode: AuctionMode
  category?: Category
  unitName: string
  step: number
}

/** The draft to save; null if there is nothing worth saving. */
export function draftOf(form: AuctionForm, { mode, category, unitName, step }: DraftContext) {
  if (!hasContent(form)) return null
  const { startAt, endAt, ...same } = form
  const [startDate = '', startTime = ''] = startAt.split(' ')
  const [endDate = '', endTime = ''] = endAt.split(' ')
  const catPath = textOf(category?.path ?? [])
  const payload: StoredForm = { form: { ...same, startDate, startTime, endDate, endTime }, step, catPath }
  const { grade, quantity, startPrice } = form
  const price = startPrice && `${LABELS[mode].startPriceShort} ${trimNumberText(startPrice, 2)}`
  return {
    title: form.productName.trim() || '未命名竞拍',
    summary: draftSummary({ category, grade, quantity, unitName, price }),
    payload,
  }
}

function hasContent({ productName, specText, originText, remark, categoryId, quantity, startPrice }: AuctionForm) {
  const isWritten = [productName, specText, originText, remark].some((text) => text.trim())
  return Boolean(isWritten || categoryId || Number(quantity) > 0 || startPrice)
}

export function formFromDraft(
  stored: StoredForm['form'],
  start: AuctionForm,
  units: readonly TradeUnit[],
): AuctionForm {
  const { startDate, startTime, endDate, endTime } = stored
  const startAt = startDate && startTime && `${startDate} ${startTime}`
  const endAt = endDate && endTime && `${endDate} ${endTime}`
  const isPast = parseTimeMs(startAt) < Date.now()
  const times = isPast ? {} : { startAt: startAt || undefined, endAt: endAt || undefined }
  const form = formOfDraft({ ...stored, ...times }, start)
  return {
    ...form,
    ...mapFields(FIGURES, (field) => String(form[field])),
    unitRatio: kilogramsIn(unitOf(units, form.unitId), stored.unitRatio),
    extendRule: extendRuleOf(stored.extendRule),
  }
}
