import { computed, type ComputedRef } from 'vue'
import type { LogisticsRole } from '@/api/logistics'
import type { Waybill } from '@/api/waybills'
import { useOwnCompanies } from '@/store/own-companies'

/**
 * The name of the company that ships the goods, for shippers with several companies; '' for all other users. The
 * companies of drivers are not loaded.
 */
export function useOwnShipper(source: () => { waybill: Waybill; role: LogisticsRole | 'auto' }): ComputedRef<string> {
  const companies = source().role === 'driver' ? undefined : useOwnCompanies()
  return computed(() => {
    const { waybill, role } = source()
    const hasSeveral = Boolean(companies && companies.value.length > 1)
    return role === 'merchant' && hasSeveral ? (waybill.merchantName ?? '') : ''
  })
}
