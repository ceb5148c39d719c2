import { computed, type WritableComputedRef } from 'vue'

interface CompanyForm {
  /** '' while it is loading, and for users without a company. */
  tenantCode: string
}

/**
 * The `v-model` of a `company-field` in a form: `const tenantCode = useCompanyField(form, fillUntouched)`. A company
 * that was chosen automatically doesn't count as an unsaved change.
 */
export function useCompanyField<Form extends CompanyForm>(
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
