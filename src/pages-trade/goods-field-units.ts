import type { FieldUnits } from '@/core/form/form-fields'

type FieldOf<Form> = keyof Form & string

/** Builds the option `fieldUnits` of `useForm`. With the unit 箱, prices are in 元/箱 and quantities in 箱. */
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
