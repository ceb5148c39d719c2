import { computed } from 'vue'
import { type InputOverride, saveInputOverride } from '@/api/settlement'
import { fetchTenantProfile, type TenantProfile } from '@/api/tenants'
import { useRecord } from '@/core/data/use-record'
import type { Errand } from '@/core/request/errand'

interface Source {
  /** The field's label, which `report` sends to the back end. */
  name: string
  of: (company: TenantProfile) => string | number | null | undefined
}

export const companyNameOf = ({ companyName, tenantName }: TenantProfile) => companyName || tenantName

/** The unified social credit code. The back end has three names for it. */
export const creditCodeOf = ({ creditCode, socialCreditCode, licenseNumber }: TenantProfile) =>
  creditCode || socialCreditCode || licenseNumber

const DEFAULT_REASONS: Readonly<Record<InputOverride['bizType'], string>> = {
  INVOICE: 'App 开票资料修改企业带出信息',
  WAREHOUSE_CHECK: 'App 仓库核验修改企业带出信息',
}

/**
 * Fills form fields with the data of the user's company. Call `load` with each refresh of the page's list (see
 * `withOnRefresh`): it updates the fields that the user has not changed.
 */
export function useCompanyFields<Form extends object, Field extends keyof Form & string>(
  { form, fillUntouched }: { form: Form; fillUntouched: (values: Partial<Form>) => void },
  sources: Readonly<Record<Field, Source>>,
) {
  const fields = Object.keys(sources) as Field[]
  const company = useRecord(() => fetchTenantProfile(undefined, { showError: false }))
  const companyValue = (field: Field) => String((company.value && sources[field].of(company.value)) || '')
  const formValue = (field: Field) => String(form[field] ?? '')

  async function load() {
    await company.load()
    if (company.value)
      fillUntouched(Object.fromEntries(fields.map((field) => [field, companyValue(field)])) as Partial<Form>)
  }

  /** The company's data could not be loaded. `load` tries again. */
  const isMissing = computed(() => company.state === 'failed' && !company.value)
  const changed = computed(() =>
    company.value ? fields.filter((field) => formValue(field) !== companyValue(field)) : [],
  )

  /**
   * Call this after the form was sent: it reports which of the company's data the user has changed, and why. Failures
   * are ignored.
   */
  async function report(
    bizType: InputOverride['bizType'],
    bizNo: string,
    reason: string,
    errand: Errand,
  ): Promise<void> {
    if (!changed.value.length) return
    const records = changed.value.map((field) => ({
      fieldCode: field,
      fieldName: sources[field].name,
      sourceType: 'UPSTREAM' as const,
      sourceValue: companyValue(field),
      manualValue: formValue(field),
      reason: reason.trim() || DEFAULT_REASONS[bizType],
    }))
    await saveInputOverride({ bizType, bizNo, records }, errand).catch(() => {})
  }

  return { changed, isMissing, report, load }
}
