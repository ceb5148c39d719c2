import type { UserInfo } from '@/core/session/current-user'
import { HOME_PAGE_PATH, type PageUrl } from '@/routes'

export const MODULES = {
  TRADE: 'trade',
  SETTLE: 'settle',
  QUALITY: 'quality',
  OP: 'op',
  APPROVAL: 'approval',
  MESSAGE: 'message',
  USER: 'user',
  WORKBENCH: 'workbench',
} as const

export type ModuleKey = (typeof MODULES)[keyof typeof MODULES]

interface RoleBase {
  code: string
  name: string
  scope: string
  modules: readonly ModuleKey[]
  note?: string
}

interface EnabledRole extends RoleBase {
  enabled: true
  /** The page that opens after signing in. */
  home: PageUrl
}

/** A role that is not enabled in this app. Its `home` may be a page that the app lacks. */
interface DisabledRole extends RoleBase {
  enabled: false
  home: string
}

export type RoleRecord = EnabledRole | DisabledRole

/** The order matters: users with several roles get the home page of the first one that is enabled. */
export const ROLES = {
  SELLER: {
    code: 'seller',
    name: '卖方/商户',
    home: '/pages-trade/listing/manage',
    scope: 'legal',
    modules: ['trade', 'message', 'user'],
    enabled: true,
  },
  FARMER: {
    code: 'farmer',
    name: '本地种植户',
    home: '/pages-trade/listing/manage',
    scope: 'legal',
    modules: ['trade', 'message', 'user'],
    enabled: true,
  },
  BUYER: {
    code: 'buyer',
    name: '买方/采购商',
    home: '/pages/hall/purchase',
    scope: 'self',
    modules: ['trade', 'message', 'user'],
    enabled: true,
  },
  SUPPLIER: {
    code: 'supplier',
    name: '供货商',
    home: '/pages-trade/hall/supply',
    scope: 'self',
    modules: ['trade', 'message', 'user'],
    enabled: true,
  },
  BROKER: {
    code: 'broker',
    name: '经纪人/代办',
    home: '/pages/mine/index',
    scope: 'self',
    modules: ['trade', 'message', 'user'],
    enabled: false,
    note: '不代收货款',
  },
  INSPECTOR_ORG: {
    code: 'inspector_org',
    name: '检测机构',
    home: '/pages-quality/test',
    scope: 'batch',
    modules: ['quality', 'message', 'user'],
    enabled: true,
  },
  OWNER: {
    code: 'owner',
    name: '实控人（虚拟总公司）',
    home: '/pages-workbench/owner/dashboard',
    scope: 'owner_all',
    modules: ['workbench', 'approval', 'message', 'user'],
    enabled: false,
    note: '默认只读+审批；切换组织后可经办但不可自审',
  },
  LEADER: {
    code: 'leader',
    name: '领导岗',
    home: '/pages-workbench/leader/dashboard',
    scope: 'market',
    modules: ['workbench', 'approval', 'message', 'user'],
    enabled: false,
  },
  STAFF_WEIGH: {
    code: 'staff_weigh',
    name: '普通岗·过磅/收费',
    home: '/pages-op/weigh/create',
    scope: 'site',
    modules: ['op', 'message', 'user'],
    enabled: false,
  },
  STAFF_GATE: {
    code: 'staff_gate',
    name: '普通岗·门禁/安保',
    home: '/pages-op/gate/register',
    scope: 'site',
    modules: ['op', 'message', 'user'],
    enabled: false,
  },
  GOV: {
    code: 'gov',
    name: '政府监管',
    home: '/pages/common/webview?type=gov',
    scope: 'jurisdiction',
    modules: ['message'],
    enabled: false,
    note: '只读 + 报送',
  },
} as const satisfies Record<string, RoleRecord>

const ALL_ROLES: readonly RoleRecord[] = Object.values(ROLES)

/** The back end's roles for quality staff. In this app, they are one role. */
const INSPECTORS = new Set([
  'quality_admin',
  'qc_inspector',
  'market_manager',
  'shift_leader',
  'gate_keeper',
  'cashier',
  'platform_tester',
  'platform_quality_leader',
  'platform_quality_service',
])

export function getRole(code: string): RoleRecord | null {
  return ALL_ROLES.find((role) => role.code === code) ?? null
}

export function enabledRoles(): EnabledRole[] {
  return ALL_ROLES.filter((role) => role.enabled)
}

/** Turns the back end's role keys into roles of this app, without duplicates. */
export function normalizeRoles(keys: readonly string[]): string[] {
  return [...new Set(keys.map((key) => (INSPECTORS.has(key) ? ROLES.INSPECTOR_ORG.code : key)))]
}

export function resolveHome(keys: readonly string[] = []): PageUrl {
  const codes = normalizeRoles(keys)
  return enabledRoles().find((role) => codes.includes(role.code))?.home ?? HOME_PAGE_PATH
}

export function resolveModules(keys: readonly string[] = []): ModuleKey[] {
  const roles = normalizeRoles(keys).map(getRole)
  return [...new Set(roles.flatMap((role) => (role?.enabled ? role.modules : [])))]
}

/**
 * Reads roles and permissions. They come as a list of texts or objects, as an object with a property for each, or as
 * one text with commas.
 */
export function toKeyList(value: unknown): string[] {
  if (Array.isArray(value)) return value.map(keyText).filter(Boolean)
  if (value && typeof value === 'object') return toKeyList(Object.keys(value))
  return toKeyList(String(value ?? '').split(','))
}

function keyText(item: unknown): string {
  if (!item || typeof item !== 'object') return String(item ?? '').trim()
  const { roleKey, value, key } = item as Record<string, unknown>
  return keyText(roleKey || value || key)
}

/**
 * Gives the fields of a profile the names that the app uses. The back end has two spellings for some, and may nest the
 * fields in `userInfo`.
 */
export function normalizeUserInfo(profile: unknown): UserInfo | null {
  if (!profile || typeof profile !== 'object') return null
  const record = ('userInfo' in profile && profile.userInfo) || profile
  const info = record as UserInfo & { nickname?: string; phonenumber?: string }
  return { ...info, nickName: info.nickName ?? info.nickname, phone: info.phone ?? info.phonenumber }
}
