import type { Measures } from '@/core/form/form-fields'

type FieldOf<Form> = keyof Form & string

/** What stands behind the figures of goods: 元/斤 for their prices, 斤 for their quantities. */
export function goodsMeasures<Form>(
  unitName: (form: Form) => string | undefined,
  { prices, quantities }: { prices: readonly FieldOf<Form>[]; quantities: readonly FieldOf<Form>[] },
): Measures<Form> {
  const quantity = (form: Form) => unitName(form) ?? ''
  const price = (form: Form) => `元/${quantity(form)}`
  return Object.fromEntries([
    ...prices.map((field) => [field, price]),
    ...quantities.map((field) => [field, quantity]),
  ]) as Measures<Form>
}
