import { trimNumberText } from '@/core/format'
import type { Category } from '@/store/category-tree'
import { isUnlimited } from './body'
import type { ProductForm } from './form'

/** What a draft holds. Those of older versions may lack fields. */
export interface KeptForm {
  form: Partial<ProductForm>
  weightUnit?: string
  /** The step, from 0. */
  current?: number
}

interface Circumstances {
  category?: Category
  step: number
  tenantCode: string
}

/** null while there is nothing worth keeping. */
export function draftOf(form: ProductForm, { category, step, tenantCode }: Circumstances) {
  if (!hasContent(form)) return null
  const payload: KeptForm = { form, weightUnit: form.weightUnit, current: step }
  const names = category?.path.map(({ name }) => name) ?? []
  const quantity = Number(form.quantity) > 0 && `${trimNumberText(form.quantity)}${form.units[0]?.unitName || '单位'}`
  const lines = [[...names, form.grade], isUnlimited(form) ? ['不限量'] : ['限量', quantity]]
  return {
    title: form.productName.trim() || '未命名商品',
    summary: lines.flatMap((line) => line.filter(Boolean).join(' · ') || []).join('\n'),
    payload,
    publishTenantCode: tenantCode || undefined,
  }
}

function hasContent(form: ProductForm): boolean {
  const isNamed = form.productName.trim() || form.sellingPoint.trim()
  const isPictured = form.coverList.length || form.mainList.length
  return Boolean(isNamed || isPictured || form.categoryId || form.productPrice || Number(form.quantity) > 0)
}
