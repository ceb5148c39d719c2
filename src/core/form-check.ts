import { nextTick, shallowRef, watch } from 'vue'
import { validate, type ValidationRules } from '@/core/validators'

/** Checks a form before it is sent. What is wrong stands in `errors`, for the field's row, until the user changes the field. */
export function useFormCheck<Form extends object>(form: Form, rules: ValidationRules<Form>) {
  const errors = shallowRef<{ [Field in keyof Form]?: string }>({})

  /** The first fault in words, or ''. */
  function check(): string {
    const { field, message } = validate(form, rules)
    errors.value = {}
    // In a moment, so that a fault that was there already is shown to the user once more.
    if (field) void nextTick(() => (errors.value = { [field]: message } as typeof errors.value))
    return message
  }

  watch(
    () => ({ ...form }),
    (now, before) => {
      const isChanged = (Object.keys(errors.value) as (keyof Form)[]).some((field) => now[field] !== before[field])
      if (isChanged) errors.value = {}
    },
  )

  return { errors, check }
}
