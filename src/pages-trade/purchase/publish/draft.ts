import { textOf } from '@/components/form/use-levels'
import type { Category } from '@/store/category-tree'
import { draftSummary, formOfDraft } from '../../draft-content'
import { isLimited, type PurchaseForm, replacePastDates } from './form'

/** The content of a draft. Drafts from older versions of the app may lack fields. */
export interface StoredForm {
  form: Partial<PurchaseForm>
  /** Index of the current step, from 0. */
  current?: number
  /** The names of the category and those above it. */
  catPath?: string
}

interface DraftContext {
  category?: Category
  unitName: string
  step: number
}

/** The draft to save; null if there is nothing worth saving. */
export function draftOf(form: PurchaseForm, { category, unitName, step }: DraftContext) {
  if (!hasContent(form)) return null
  const catPath = textOf(category?.path ?? [])
  const payload: StoredForm = { form, current: step, catPath }
  const { grade, quantity } = form
  return {
    title: form.varietyText.trim() || '未命名采购需求',
    summary: draftSummary({ category, grade, isLimited: isLimited(form), quantity, unitName }),
    payload,
  }
}

/** Whether the form is worth saving. The address doesn't count, because it is filled in automatically. */
function hasContent({ varietyText, categoryId, quantity, expectOriginText, remark }: PurchaseForm): boolean {
  return Boolean(varietyText.trim() || categoryId || Number(quantity) > 0 || expectOriginText || remark)
}

export function formFromDraft(stored: Partial<PurchaseForm>, start: PurchaseForm): PurchaseForm {
  return replacePastDates(formOfDraft(stored, start))
}
