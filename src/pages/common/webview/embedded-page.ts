import { parseWebUrl } from '@/core/format/safe-urls'
import type { PageQuery } from '@/platform/pages'
import { decode } from '@/platform/query'

interface Settings {
  /** The host of the app itself. Pages from there are never embedded, since they could act in the user's name. */
  ownHost: string
  ossBase: string
  staticUrls: Readonly<Record<string, string>>
  paymentHosts: readonly string[]
}

/**
 * The page to embed, or the texts to show if that is not possible. With `opensOutside` the page opens in the system's
 * browser instead. Payment pages need that, since they forbid embedding.
 */
type EmbeddedPage = { address: string; opensOutside?: 'payment' | 'page' } | { text: string; hint?: string }

const MISSING = { text: '缺少 url 参数' }

/** Finds the page for a query. Only hosts that are named in the settings are allowed. */
export function embeddedPage({ url, type }: PageQuery, settings: Settings): EmbeddedPage {
  if (url) return pageAt(url, settings)
  if (!type) return MISSING
  const address = Object.hasOwn(settings.staticUrls, type) && settings.staticUrls[type]
  if (!address) return { text: '该内嵌页未配置', hint: `type=${type} 不在 staticUrls 里（见 env/config）` }
  return parseWebUrl(address)?.host === settings.ownHost ? { address, opensOutside: 'page' } : { address }
}

function pageAt(url: string, { ownHost, ossBase, staticUrls, paymentHosts }: Settings): EmbeddedPage {
  const address = parseWebUrl(url) ?? parseWebUrl(decode(url)) // some links come encoded twice
  if (!address && url.includes('%')) return MISSING // a badly encoded URL counts as missing

  const isAt = (own: string) => parseWebUrl(own)?.host === address?.host
  const isEmbedded = address?.host !== ownHost && [ossBase, ...Object.values(staticUrls)].some(isAt)
  if (address && isEmbedded) return { address: address.href }
  const isPayment = paymentHosts.some((host) => isAt(`https://${host}`))
  if (address && isPayment) return { address: address.href, opensOutside: 'payment' }
  return { text: '该链接不在允许范围内', hint: '如需打开外部页面，请联系平台运营' }
}
