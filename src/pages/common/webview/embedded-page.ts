import { webAddress } from '@/core/web-address'
import type { PageQuery } from '@/platform/pages'
import { decode } from '@/platform/query'

interface Settings {
  ossBase: string
  staticUrls: Readonly<Record<string, string>>
  paymentHosts: readonly string[]
}

/** Payment pages forbid that others show them inside their own: they open in the system's browser. */
type EmbeddedPage = { address: string; isPayment?: true } | { text: string; hint?: string }

const MISSING = { text: '缺少 url 参数' }

/** What a query shows: an address on one of the hosts that the settings name, or why there is none. */
export function embeddedPage({ url, type }: PageQuery, settings: Settings): EmbeddedPage {
  if (url) return pageAt(url, settings)
  if (!type) return MISSING
  const address = Object.hasOwn(settings.staticUrls, type) && settings.staticUrls[type]
  return address ? { address } : { text: '该内嵌页未配置', hint: `type=${type} 不在 staticUrls 里（见 env/config）` }
}

function pageAt(url: string, { ossBase, staticUrls, paymentHosts }: Settings): EmbeddedPage {
  const address = webAddress(url) ?? webAddress(decode(url)) // some links come encoded twice
  if (!address && url.includes('%')) return MISSING // it could not be decoded

  const isAt = (own: string) => webAddress(own)?.host === address?.host
  if (address && [ossBase, ...Object.values(staticUrls)].some(isAt)) return { address: address.href }
  if (address && paymentHosts.some((host) => isAt(`https://${host}`))) return { address: address.href, isPayment: true }
  return { text: '该链接不在允许范围内', hint: '如需打开外部页面，请联系平台运营' }
}
