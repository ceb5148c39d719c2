import { computed, nextTick, shallowRef } from 'vue'
import { toast } from '@/core/ui/feedback'
import { validate, type ValidationRules } from '@/core/form/validators'

type FieldOf<Form> = keyof Form & string

/**
 * Checks a form and tells its first fault. That stands in `errors`, for the field's row, until the field is changed or
 * another one has made it right. `openField` opens the step or group in which the row is.
 */
export function useFormCheck<Form extends object>(
  form: Form,
  rules: ValidationRules<Form>,
  openField?: (field: FieldOf<Form>) => void,
) {
  const fault = shallowRef<{ field: FieldOf<Form>; value: string }>()
  const valueOf = (field: FieldOf<Form>) => JSON.stringify(form[field])

  const errors = computed(() => {
    const { field, value } = fault.value ?? {}
    const message = field && valueOf(field) === value && validate(form, rules, [field]).message
    return (message ? { [field]: message } : {}) as { [Field in keyof Form]?: string }
  })

  /** Of all fields, or of those of a step. */
  function check(fields?: readonly FieldOf<Form>[]): boolean {
    const { ok, field, message } = validate(form, rules, fields)
    fault.value = undefined
    if (ok) return true
    toast(message)
    openField?.(field)
    // In a moment, when its row is there; and a fault that was there already is shown once more.
    void nextTick(() => (fault.value = { field, value: valueOf(field) }))
    return false
  }

  return { errors, check }
}
