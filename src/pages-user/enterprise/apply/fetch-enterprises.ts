import { fetchMyApplies } from '@/api/applications'
import { fetchMyShops } from '@/api/shops'
import { fetchPublishTenants } from '@/api/tenants'
import { nullIfRefused } from '@/core/request/request'
import { type EnterpriseRow, mergeEnterpriseRows } from './enterprise-rows'

/**
 * Loads the user's companies and applications. Rejects if one of these requests fails, because the rows would be wrong.
 * A refusal counts as an empty list. If only the shops fail to load, the rows lack the shop names.
 */
export async function fetchEnterprises(): Promise<EnterpriseRow[]> {
  const [supply, purchase, applies, shops] = await Promise.all([
    fetchPublishTenants('supply').catch(nullIfRefused),
    fetchPublishTenants('purchase').catch(nullIfRefused),
    fetchMyApplies({ page: 1, pageSize: 50 }).catch(nullIfRefused),
    fetchMyShops().catch(() => []),
  ])
  return mergeEnterpriseRows(supply ?? [], purchase ?? [], applies?.rows ?? [], shops)
}
