import { fetchMyApplies } from '@/api/applications'
import { fetchMyShops } from '@/api/shops'
import { fetchPublishTenants } from '@/api/tenants'
import { nullIfRefused } from '@/core/request/request'
import { type EnterpriseRow, mergeEnterpriseRows } from './enterprise-rows'

/**
 * Loads the user's companies and applications. Fails if one of these is missing, because the rows would be wrong.
 * Without the shops, only their names are missing.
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
