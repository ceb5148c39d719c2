import { type Figure, trimNumberText } from '@/core/format/numbers'
import type { Category } from '@/store/category-tree'

interface DraftGoods {
  category?: Category
  grade: string
  quantity: Figure
  unitName: string
  /** Where that can be chosen. */
  isLimited?: boolean
  /** In words. */
  price?: string
}

/** Two lines on the goods of a draft, for the draft box. */
export function draftSummary({ category, grade, quantity, unitName, isLimited, price }: DraftGoods): string {
  const names = category?.path.map(({ name }) => name) ?? []
  const amount = Number(quantity) > 0 && `${trimNumberText(quantity)}${unitName}`
  const lines = [[...names, grade], isLimited === false ? ['不限量'] : [isLimited && '限量', amount, price]]
  return lines.flatMap((line) => line.filter(Boolean).join(' · ') || []).join('\n')
}

/** A draft may be as old as the app. What it doesn't know is as in `start`. */
export function formOfDraft<Form extends object>(kept: Partial<Form>, start: Form): Form {
  const fields = Object.entries(start).map(([field, value]) => [field, kept[field as keyof Form] ?? value])
  return Object.fromEntries(fields) as Form
}
