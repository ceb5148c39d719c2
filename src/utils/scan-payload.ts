import type { PageUrl, RoutePath } from '@/routes'

/** A scanned text: a link with a token that only the back end can read, or a plain code of the older kind. */
export type ScanPayload = { type: string; raw: string } & (
  { token: string; code: null } | { token: null; code: string }
)

const LINK = /\/q\/([a-z0-9][a-z0-9.-]*)\/([A-Za-z0-9._-]{6,})$/
const TYPE = /^[a-z0-9][a-z0-9.-]*$/

export function parseScanPayload(text: string): ScanPayload | null {
  const raw = text.trim()
  return /^https?:\/\//i.test(raw) ? parseLink(raw) : parsePlainCode(raw)
}

function parseLink(raw: string): ScanPayload | null {
  const path = LINK.exec(raw.replace(/[?#].*$/s, ''))
  const type = path ? path[1] : queryValue(raw, 'type')
  const token = path ? path[2] : queryValue(raw, 'token')
  return type && token && TYPE.test(type) ? { type, token, code: null, raw } : null
}

function queryValue(link: string, name: 'type' | 'token'): string {
  const value = new RegExp(`[?&]${name}=([^&#]*)`, 'i').exec(link)?.[1] ?? ''
  try {
    return decodeURIComponent(value)
  } catch {
    return ''
  }
}

function parsePlainCode(raw: string): ScanPayload | null {
  const plain = (type: string, code: string) => (code ? { type, token: null, code, raw } : null)
  const upper = raw.toUpperCase()
  if (upper.startsWith('FYWQC:')) return plain('quality.receipt', raw.slice(6).trim())
  if (/^SY.{6,}$/s.test(upper)) return plain('quality.trace', raw)
  if (/^(JC|ZJ).{6,}$/s.test(upper)) return plain('quality.test', raw)
  if (/^MC\d{6,}$/.test(upper)) return plain('merchant.detail', upper)
  return null
}

/**
 * Whether the list contains the type. "warehouse.*" stands for all types that begin with "warehouse.". Without a list,
 * all types are accepted.
 */
export function acceptsScanType(type: string, accept?: readonly string[] | null): boolean {
  if (!accept?.length) return true
  return accept.some((entry) => (entry.endsWith('.*') ? type.startsWith(entry.slice(0, -1)) : type === entry))
}

/** The page for each type, except those of the warehouse. The code is appended. */
const SCAN_TYPE_PAGES: Record<string, `/${RoutePath}?${string}`> = {
  'quality.trace': '/pages-quality/trace?code=',
  'quality.test': '/pages-quality/trace?code=',
  'quality.receipt': '/pages-quality/trace?code=FYWQC%3A',
  'quality.appointment': '/pages-quality/booking-detail/index?scan=1&no=',
  'merchant.detail': '/pages-archive/merchant/detail?tenantCode=',
  'merchant.archive': '/pages-archive/merchant/detail?tenantCode=',
  'vehicle.archive': '/pages-archive/vehicle/detail?code=',
  'finance.warrant': '/pages-finance/warrant/detail/index?warrantNo=',
}

/** The page for a scanned code, or '' if its type has none. */
export function scanTypePage(type: string | null | undefined, code: string | null | undefined): PageUrl | '' {
  const page = type?.startsWith('warehouse.') ? '/pages-logistics/scan/index?code=' : SCAN_TYPE_PAGES[type ?? '']
  return page && code ? `${page}${encodeURIComponent(code)}` : ''
}

const SCAN_FALLBACK_PAGES: readonly (readonly [prefix: string, page: PageUrl])[] = [
  ['merchant.', '/pages-quality/trace'],
  ['quality.', '/pages-quality/trace'],
  ['warehouse.', '/pages-logistics/scan/index'],
  ['vehicle.', '/pages-archive/vehicle/search'],
]

/** The page where the user can search for a code that could not be resolved, or ''. */
export function scanFallbackPage(type = ''): PageUrl | '' {
  return SCAN_FALLBACK_PAGES.find(([prefix]) => type.startsWith(prefix))?.[1] ?? ''
}
