import { computed, nextTick, shallowRef } from 'vue'
import { validate, type ValidationRules } from '@/core/form/validators'
import { toast } from '@/core/ui/feedback'

type FieldOf<Form> = keyof Form & string

/**
 * Checks a form and shows its first error as a toast. `errors` also holds it, for the field's row, until the field is
 * changed or another field makes it valid. `openField` opens the step or section that contains the row.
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
    // On the next tick: by then the row is rendered, and an error that was there before shows up again.
    void nextTick(() => (firstError.value = { field, value: valueOf(field) }))
    return false
  }

  return { errors, check }
}
