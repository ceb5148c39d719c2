import type { Category } from '@/store/category-tree'
import { draftSummary } from '../../draft-content'
import { isUnlimited } from './body'
import type { ProductForm } from './form'

/** The content of a draft. Drafts from older versions of the app may lack fields. */
export interface StoredForm {
  form: Partial<ProductForm>
  weightUnit?: string
  /** Index of the current step, from 0. */
  current?: number
}

interface DraftContext {
  category?: Category
  step: number
}

/** The draft to save; null if there is nothing worth saving. */
export function draftOf(form: ProductForm, { category, step }: DraftContext) {
  if (!hasContent(form)) return null
  const payload: StoredForm = { form, weightUnit: form.weightUnit, current: step }
  const { grade, quantity } = form
  const unitName = form.units[0]?.unitName || '单位'
  return {
    title: form.productName.trim() || '未命名商品',
    summary: draftSummary({ category, grade, isLimited: !isUnlimited(form), quantity, unitName }),
    payload,
  }
}

function hasContent(form: ProductForm): boolean {
  const isNamed = form.productName.trim() || form.sellingPoint.trim()
  const isPictured = form.coverList.length || form.mainList.length
  return Boolean(isNamed || isPictured || form.categoryId || form.productPrice || Number(form.quantity) > 0)
}
