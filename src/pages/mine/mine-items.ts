import type { DiyItem, DiyLinkEntry } from '@/api/diy'
import type { OrgEntry } from '@/api/tenants'
import { diyEntries, type EntryItem } from '@/components/diy/item'
import { staticAssetUrl } from '@/core/ui/static-asset'
import { PLATFORM_TENANT_CODE, whyNotAdmitted } from '@/domain/applications'
import type { PageUrl } from '@/routes'
import { findActiveCompany } from '@/store/own-companies'

const MINE_GUEST_HIDDEN_TYPES = ['navBar', 'linkList']

/** The user's company. The fields are named like the parameters of the widget that shows them. */
export interface CurrentCompany {
  tenantName: string
  tenantCode: string
}

export function currentCompany(companies: readonly OrgEntry[], profileCode?: string | number | null): CurrentCompany {
  const company = findActiveCompany(companies, profileCode)
  return { tenantName: company?.name ?? '', tenantCode: String(company?.tenantCode ?? profileCode ?? '') }
}

// ---- links and a notice that the app itself adds

export const TILLPAY_ENTRY = {
  text: '禾田付',
  imgUrl: staticAssetUrl('tillpay/role-farmer.svg'),
  linkUrl: '/pages-tillpay/entry/index' satisfies PageUrl,
}

export function archiveEntry({ tenantCode }: CurrentCompany): DiyLinkEntry | undefined {
  if (!tenantCode || tenantCode === PLATFORM_TENANT_CODE) return undefined
  return {
    text: '我的档案',
    imgUrl: staticAssetUrl('mine/archive.svg'),
    linkUrl: `/pages-archive/merchant/detail?tenantCode=${encodeURIComponent(tenantCode)}` satisfies PageUrl,
    archiveSelf: true,
  }
}

/** A notice for users who can't trade yet. It says why, and opens the list of their applications. */
export function onboardingNotice(status: string, roles: readonly string[]) {
  const text = whyNotAdmitted(status, roles)
  if (!text) return undefined
  return {
    type: 'notice',
    params: {
      text: `${text} ›`,
      linkUrl: '/pages-user/enterprise/apply' satisfies PageUrl,
    },
    style: {
      background: 'var(--tone-wait-bg)',
      textColor: 'var(--tone-wait)',
      fontSize: 12,
      marginTop: 12,
      paddingTop: 8,
      paddingBottom: 8,
    },
  }
}

interface Own {
  company: CurrentCompany
  /** Links that are added to the icon grid. Empty for guests. */
  entries: readonly DiyLinkEntry[]
  notice?: DiyItem
}

/**
 * The designed page with the user's company, links and notice. Guests don't get the widgets with links. Without a
 * notice, null takes its place, so that the widgets below keep their keys.
 */
export function mineItems(items: readonly DiyItem[], { company, entries, notice }: Own): (DiyItem | null)[] {
  const isGuest = !entries.length
  return items
    .filter(({ type = '' }) => !(isGuest && MINE_GUEST_HIDDEN_TYPES.includes(type)))
    .flatMap((item) => {
      if (item.type === 'basicInfo') return [{ ...item, params: { ...item.params, ...company } }, notice ?? null]
      return item.type === 'navBar' && !isGuest ? withEntries(item, entries) : item
    })
}

function withEntries(item: DiyItem, entries: readonly DiyLinkEntry[]): DiyItem {
  const others = diyEntries(item as EntryItem).filter(
    ({ archiveSelf, linkUrl }) => !archiveSelf && linkUrl !== TILLPAY_ENTRY.linkUrl,
  )
  return { ...item, params: { ...item.params, items: [...entries, ...others] } }
}
