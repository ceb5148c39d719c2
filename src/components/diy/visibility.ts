import type { DiyAccess, DiyItem, DiyTexts } from '@/api/diy'
import { isLoggedIn } from '@/core/session/current-user'
import { isOnboardingPending } from '@/core/session/onboarding-status'
import { hasQualityCapability } from '@/store/quality-capability'
import { currentTenantContext } from '@/store/tenant-context'
import { useUserStore } from '@/store/user'
import { diyEntries } from './item'

/** An item of a designed page, or an entry of an item. The access rules are in its own fields or in its `params`. */
type Guarded = DiyAccess & { archiveSelf?: boolean; params?: DiyAccess | null }

/** Links to these pages are hidden while the company's onboarding is under review: its users can't change data yet. */
const ONBOARDING_LOCKED_PREFIXES = [
  '/pages-trade/listing',
  '/pages-trade/order/evidence',
  '/pages-quality/work',
  '/pages-quality/apply',
  '/pages-user/subaccount',
]
/**
 * The market's archives. Signed-in users outside the quality staff see no links to them, except to their own archive.
 */
const ARCHIVE_LINK_PREFIXES = ['/pages-archive/merchant', '/pages-archive/vehicle']

/** The items that the user may see. Reactive: the result follows the user's company and permissions. */
export function filterVisibleDiyItems<Item extends Guarded>(items: readonly Item[] | null | undefined): Item[] {
  return Array.isArray(items) ? items.filter(isDiyItemVisible) : []
}

/** The entries of an item that the user may see. */
export function visibleEntries<Entry extends Guarded>(
  item: DiyItem<{ items?: readonly Entry[] | null }, Entry>,
): Entry[] {
  return filterVisibleDiyItems(diyEntries(item))
}

export function isDiyItemVisible(item: Guarded | null | undefined): boolean {
  if (!item) return false
  const link = diyItemLink(item)
  if (startsWithAny(link, ONBOARDING_LOCKED_PREFIXES) && isOnboardingPending()) return false
  if (!hasQualityCapability.value && !item.archiveSelf && startsWithAny(link, ARCHIVE_LINK_PREFIXES)) return false
  return fitsRule(item) && hasAccess(item)
}

export function diyItemLink(item: Guarded): string {
  return String(item.linkUrl || item.url || item.params?.linkUrl || item.params?.url || '')
}

function startsWithAny(link: string, prefixes: string[]) {
  return prefixes.some((prefix) => link.startsWith(prefix))
}

function fitsRule(item: Guarded) {
  const rule = [item.visible, item.params?.visible].find((given) => given && typeof given === 'object')
  if (!rule) return true

  const { tenantCode, tenantType, subjectType } = currentTenantContext.value
  if (rule.loginRequired !== false && !isLoggedIn()) return false
  if (!allows(rule.tenantCodes, tenantCode)) return false
  if (tenantType && !allows(rule.tenantTypes, tenantType)) return false
  if (subjectType && !allows(rule.subjectTypes, subjectType)) return false
  return holdsAny('hasRole', toStringList(rule.roles))
}

function allows(texts: DiyTexts | undefined, text: string) {
  const list = toStringList(texts)
  return !list.length || list.includes(text)
}

function hasAccess(item: Guarded) {
  return holdsAny('hasPerm', diyItemListField(item, 'perms')) && holdsAny('hasRole', diyItemListField(item, 'roles'))
}

/** An empty list requires nothing: the result is true. */
function holdsAny(test: 'hasPerm' | 'hasRole', keys: string[]) {
  return !keys.length || (isLoggedIn() && keys.some(useUserStore()[test]))
}

function diyItemListField(item: Guarded, key: 'perms' | 'roles'): string[] {
  const own = toStringList(item[key])
  return own.length ? own : toStringList(item.params?.[key])
}

export function toStringList(texts: DiyTexts | undefined): string[] {
  const list = Array.isArray(texts)
    ? texts.map(String)
    : String(texts ?? '')
        .split(',')
        .map((text) => text.trim())
  return list.filter(Boolean)
}
