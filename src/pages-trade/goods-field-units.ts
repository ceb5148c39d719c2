import type { FieldUnits } from '@/core/form/form-fields'

type FieldOf<Form> = keyof Form & string

/** The units of the amounts in a form about goods, for its option `fieldUnits`: prices are in 元/斤, quantities in 斤. */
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
