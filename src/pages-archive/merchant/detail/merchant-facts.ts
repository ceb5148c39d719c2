/*
 * Turns a merchant's archive into the texts, licence details and statistics cells to show. The
 * functions keep no state and accept an archive without a profile, certificates or stats, for
 * which they fall back to a dash, a hint, an empty text or 0.
 */
import type { MerchantArchive } from '@/api/archives'
import { maskPhone } from '@/core/format/text'
import { openPage } from '@/utils/router'

/**
 * Only a missing field counts as full access. Null is a denial, so `fullAccess ?? true` would open
 * the licence row to it.
 */
export function hasFullAccess({ fullAccess }: MerchantArchive): boolean {
  return fullAccess === undefined || Boolean(fullAccess)
}

export function mainBusinessOf({ profile }: MerchantArchive): string {
  return (profile?.mainBusiness || profile?.categoryName || '').trim()
}

/**
 * Both a row label and the value that `licenceOf` looks for in the certificates, so rewording it
 * also changes which paper is found.
 */
export const LICENCE = '营业执照'

export function contactRows(archive: MerchantArchive) {
  const { contactName, contactPhone, storePhone, stallLocation, licenseNumber } = archive.profile ?? {}
  // The shop phone is compared before masking, since two different numbers may look alike once
  // masked.
  return [
    ['商户负责人', contactName || '—'],
    ['联系电话', maskPhone(contactPhone) || '—'],
    ['商户电话', storePhone === contactPhone ? '' : maskPhone(storePhone)],
    ['档口位置', stallLocation || '—'],
    [LICENCE, hasFullAccess(archive) ? (licenseNumber ? '查看营业执照' : '待补录') : ''],
  ] as const
}

/** What the archive knows of the merchant's business licence. */
export function licenceOf({ profile, certifications }: MerchantArchive) {
  // The type or the name must equal 营业执照 exactly; a longer text that contains it does not match.
  const paper = certifications?.find(({ certType, certName }) => [certType, certName].includes(LICENCE))
  // `||` also passes over empty strings, so a blank `fileUrl` still gives way to `certUrl` and
  // then `url`.
  return {
    picture: paper?.fileUrl || paper?.certUrl || paper?.url || '',
    companyName: profile?.companyName || paper?.certName || '—',
    licenceNumber: profile?.licenseNumber || paper?.certNo || '—',
  }
}

/**
 * `type` is both the key in `stats` and the value passed to the list page, so the two must stay
 * the same.
 */
const MERCHANT_STAT_CELLS = [
  { type: 'location', label: '货位' },
  { type: 'coldStorage', label: '冷库' },
  { type: 'house', label: '房屋' },
  { type: 'contract', label: '合同' },
  { type: 'bill', label: '账单' },
  { type: 'vehicle', label: '入出场' },
  { type: 'utility', label: '水电' },
  { type: 'trade', label: '交易' },
  { type: 'inspection', label: '检测' },
] as const

/** The number of records of each kind. A tap opens their list. */
export function statCells({ stats }: MerchantArchive, tenantCode: string) {
  return MERCHANT_STAT_CELLS.map(({ type, label }) => ({
    label,
    value: stats?.[type] ?? 0,
    // Vehicle records have a page of their own, which needs no `type`.
    open: () =>
      type === 'vehicle'
        ? openPage('/pages-archive/merchant/vehicle', { tenantCode })
        : openPage('/pages-archive/merchant/items', { tenantCode, type }),
  }))
}
