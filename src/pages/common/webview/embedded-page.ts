import { webAddress } from '@/core/web-address'

interface Settings {
  ossBase: string
  staticUrls: Readonly<Record<string, string>>
  paymentHosts: readonly string[]
}

type EmbeddedPage = { address: string } | { text: string; hint?: string }

const MISSING = { text: '缺少 url 参数' }

/** What a query shows: an address on one of the hosts that the settings name, or why there is none. */
export function embeddedPage({ url, type }: { url?: string; type?: string }, settings: Settings): EmbeddedPage {
  if (url) return pageAt(url, settings)
  if (!type) return MISSING
  const address = Object.hasOwn(settings.staticUrls, type) && settings.staticUrls[type]
  return address ? { address } : { text: '该内嵌页未配置', hint: `type=${type} 不在 staticUrls 里（见 env/config）` }
}

function pageAt(url: string, { ossBase, staticUrls, paymentHosts }: Settings): EmbeddedPage {
  const address = webAddress(url)
  if (!address && url.includes('%')) return MISSING // it could not be decoded

  const allowed = [ossBase, ...Object.values(staticUrls), ...paymentHosts.map((host) => `https://${host}`)]
  return address && allowed.some((own) => webAddress(own)?.host === address.host)
    ? { address: address.href }
    : { text: '该链接不在允许范围内', hint: '如需打开外部页面，请联系平台运营' }
}
