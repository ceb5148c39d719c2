import { type Numeric, trimNumberText } from '@/core/format/numbers'
import type { Category } from '@/store/category-tree'

interface DraftGoods {
  category?: Category
  grade: string
  quantity: Numeric
  unitName: string
  /** Whether the quantity is limited; undefined if the form has no such choice. */
  isLimited?: boolean
  /** Such as 起拍 3.5. */
  price?: string
}

/** Up to two lines about the goods of a draft, for the list of drafts. */
export function draftSummary({ category, grade, quantity, unitName, isLimited, price }: DraftGoods): string {
  const names = category?.path.map(({ name }) => name) ?? []
  const amount = Number(quantity) > 0 && `${trimNumberText(quantity)}${unitName}`
  const lines = [[...names, grade], isLimited === false ? ['不限量'] : [isLimited && '限量', amount, price]]
  return lines.flatMap((line) => line.filter(Boolean).join(' · ') || []).join('\n')
}

/** Turns a stored draft into a form. Old drafts may lack fields: these are taken from `start`. */
export function formOfDraft<Form extends object>(stored: Partial<Form>, start: Form): Form {
  const fields = Object.entries(start).map(([field, value]) => [field, stored[field as keyof Form] ?? value])
  return Object.fromEntries(fields) as Form
}
