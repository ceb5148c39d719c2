import { computed, nextTick, shallowRef } from 'vue'
import { toast } from '@/core/ui/feedback'
import { validate, type ValidationRules } from './validators'

type FieldOf<Form> = keyof Form & string

/**
 * Checks a form and shows its first error as a toast. `errors` holds this error, too, for the field's row. It is
 * removed when the field is changed, or when another field makes it valid. `openField` opens the step or section that
 * contains the row.
 */
export function useFormCheck<Form extends object>(
  form: Form,
  rules: ValidationRules<Form>,
  openField?: (field: FieldOf<Form>) => void,
) {
  const firstError = shallowRef<{ field: FieldOf<Form>; value: string }>()
  const valueOf = (field: FieldOf<Form>) => JSON.stringify(form[field])

  const errors = computed(() => {
    const { field, value } = firstError.value ?? {}
    const message = field && valueOf(field) === value && validate(form, rules, [field]).message
    return (message ? { [field]: message } : {}) as { [Field in keyof Form]?: string }
  })

  /** Checks all fields, or only those of one step. Returns whether they are valid. */
  function check(fields?: readonly FieldOf<Form>[]): boolean {
    const { ok, field, message } = validate(form, rules, fields)
    firstError.value = undefined
    if (ok) return true
    toast(message)
    openField?.(field)
    // A row scrolls into view when its error appears. So even an unchanged error is removed first, and set again once
    // the row is rendered.
    void nextTick(() => (firstError.value = { field, value: valueOf(field) }))
    return false
  }

  return { errors, check }
}
