import type { FieldUnits } from '@/core/form/form-fields'

type FieldOf<Form> = keyof Form & string

/** The option `fieldUnits` for forms about goods: the unit of prices is 元/斤 or the like, that of quantities 斤. */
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
