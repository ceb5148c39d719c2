import { computed } from 'vue'
import { type InputOverride, saveInputOverride } from '@/api/settlement'
import { fetchTenantProfile, type TenantProfile } from '@/api/tenants'
import type { Errand } from '@/core/request/errand'
import { useRecord } from '@/core/data/use-record'

interface Source {
  /** What the field is called where changes are reported. */
  name: string
  of: (company: TenantProfile) => string | number | null | undefined
}

export const companyNameOf = ({ companyName, tenantName }: TenantProfile) => companyName || tenantName

/** The unified social credit code has three names. */
export const creditCodeOf = ({ creditCode, socialCreditCode, licenseNumber }: TenantProfile) =>
  creditCode || socialCreditCode || licenseNumber

const USUAL_REASONS: Readonly<Record<InputOverride['bizType'], string>> = {
  INVOICE: 'App 开票资料修改企业带出信息',
  WAREHOUSE_CHECK: 'App 仓库核验修改企业带出信息',
}

/**
 * Fields of a form that come from the company's own data: each `load` fills those that the user has not changed. It
 * belongs to the page's list, as `alsoRefreshing`, and so comes anew after each entry and whenever the page is shown.
 */
export function useCompanyFields<Form extends object, Field extends keyof Form & string>(
  { form, fill }: { form: Form; fill: (values: Partial<Form>) => void },
  sources: Readonly<Record<Field, Source>>,
) {
  const fields = Object.keys(sources) as Field[]
  const company = useRecord(() => fetchTenantProfile(undefined, { showError: false }))
  const known = (field: Field) => String((company.value && sources[field].of(company.value)) || '')
  const typed = (field: Field) => String(form[field] ?? '')

  async function load() {
    await company.load()
    if (company.value) fill(Object.fromEntries(fields.map((field) => [field, known(field)])) as Partial<Form>)
  }

  /** They could not be loaded: `load` tries it again. */
  const isMissing = computed(() => company.state === 'failed' && !company.value)
  const changed = computed(() => (company.value ? fields.filter((field) => typed(field) !== known(field)) : []))

  /** After the business is filed: tells what the user has changed, and why. Whether that arrives changes nothing. */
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
      sourceValue: known(field),
      manualValue: typed(field),
      reason: reason.trim() || USUAL_REASONS[bizType],
    }))
    await saveInputOverride({ bizType, bizNo, records }, errand).catch(() => {})
  }

  return { changed, isMissing, report, load }
}
