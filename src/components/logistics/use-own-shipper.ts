import { computed, type ComputedRef } from 'vue'
import type { LogisticsRole } from '@/api/logistics'
import type { Waybill } from '@/api/waybills'
import { useOwnCompanies } from '@/store/own-companies'

/** Which of his companies ships, for whoever has several; '' for all others. Drivers are asked for none. */
export function useOwnShipper(seen: () => { waybill: Waybill; role: LogisticsRole | 'auto' }): ComputedRef<string> {
  const companies = seen().role === 'driver' ? undefined : useOwnCompanies()
  return computed(() => {
    const { waybill, role } = seen()
    const hasSeveral = Boolean(companies && companies.value.length > 1)
    return role === 'merchant' && hasSeveral ? (waybill.merchantName ?? '') : ''
  })
}
