import { computed, type ComputedRef } from 'vue'
import type { LogisticsRole } from '@/api/logistics'
import type { Waybill } from '@/api/waybills'
import { useOwnCompanies } from '@/store/own-companies'

/**
 * The name of the company that ships the goods. Only shippers with several companies need it, so it is '' for all other
 * users.
 */
export function useOwnShipper(source: () => { waybill: Waybill; role: LogisticsRole | 'auto' }): ComputedRef<string> {
  const companies = source().role === 'driver' ? undefined : useOwnCompanies()
  return computed(() => {
    const { waybill, role } = source()
    const hasSeveral = Boolean(companies && companies.value.length > 1)
    return role === 'merchant' && hasSeveral ? (waybill.merchantName ?? '') : ''
  })
}
