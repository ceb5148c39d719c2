import { fetchMyApplies } from '@/api/applications'
import { fetchMyShops } from '@/api/shops'
import { fetchPublishTenants } from '@/api/tenants'
import { noneIfRefused } from '@/core/request/request'
import { type EnterpriseRow, mergeEnterpriseRows } from './enterprise-rows'

/**
 * Loads the user's companies and applications. Fails if one of these is missing, because the rows would be wrong.
 * Without the shops, only their names are missing.
 */
export async function fetchEnterprises(): Promise<EnterpriseRow[]> {
  const [supply, purchase, applies, shops] = await Promise.all([
    fetchPublishTenants('supply').catch(noneIfRefused),
    fetchPublishTenants('purchase').catch(noneIfRefused),
    fetchMyApplies({ page: 1, pageSize: 50 }).catch(noneIfRefused),
    fetchMyShops().catch(() => []),
  ])
  return mergeEnterpriseRows(supply ?? [], purchase ?? [], applies?.rows ?? [], shops)
}
