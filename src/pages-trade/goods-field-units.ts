import type { FieldUnits } from '@/core/form/form-fields'

type FieldOf<Form> = keyof Form & string

/** The `fieldUnits` of a form about goods: 元/斤 for prices, 斤 for quantities. */
export function goodsFieldUnits<Form>(
  unitName: (form: Form) => string | undefined,
  { prices, quantities }: { prices: readonly FieldOf<Form>[]; quantities: readonly FieldOf<Form>[] },
): FieldUnits<Form> {
  const quantity = (form: Form) => unitName(form) ?? ''
  const price = (form: Form) => `元/${quantity(form)}`
  return Object.fromEntries([
    ...prices.map((field) => [field, price]),
    ...quantities.map((field) => [field, quantity]),
  ]) as FieldUnits<Form>
}
