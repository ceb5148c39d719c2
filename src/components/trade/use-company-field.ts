import { computed, type WritableComputedRef } from 'vue'

interface Acting {
  /** '' until it is known, and where there is none. */
  tenantCode: string
}

/**
 * The model of `acting-company` in a form, which keeps the choice with all else that was typed. The first one is made
 * for the user: no unsaved change of his.
 */
export function useCompanyIn<Form extends Acting>(
  form: Form,
  fill: (values: Partial<Form>) => void,
): WritableComputedRef<string> {
  return computed({
    get: () => form.tenantCode,
    set(tenantCode) {
      if (form.tenantCode) form.tenantCode = tenantCode
      else fill({ tenantCode } as Partial<Form>)
    },
  })
}
