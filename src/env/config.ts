// The settings of the app. `VITE_` settings come from the .env files, and .env.example explains them.
const env = import.meta.env

const hosts = (text = ''): string[] => text.toLowerCase().match(/[^\s,]+/g) ?? []
const withoutSlash = (text = '') => text.trim().replace(/\/+$/, '')

export const config = {
  /** The back end's address without a trailing slash. '' if it is the same as the app's own. */
  app_url: withoutSlash(env.VITE_API_URL),
  clientId: env.VITE_CLIENT_ID ?? '',
  ossBase: withoutSlash(env.VITE_OSS_BASE),
  staticBase: withoutSlash(env.VITE_STATIC_BASE),
  appId: 'fyw-app',
  /** The short name of the market's province, as on licence plates. */
  homeProvince: '冀',
  /** The market's province, city and district. */
  homeRegion: '河北省保定市徐水区',
  h5_addr: '/h5',
  timeout: 30_000,
  uploadTimeout: 60_000,
  features: { trade: true, settle: false, quality: false, op: false, approval: false, workbench: false },
  /** External web pages. The page `common/webview` opens them by these names. */
  staticUrls: {
    agreement: (env.VITE_AGREEMENT_URL ?? '').trim(),
    privacy: (env.VITE_PRIVACY_URL ?? '').trim(),
    gov: (env.VITE_GOV_URL ?? '').trim(),
    publicity: (env.VITE_PUBLICITY_URL ?? '').trim(),
  },
  /** Hosts that hot updates may come from. */
  updateHosts: hosts(env.VITE_UPDATE_HOSTS),
  /** Hosts of payment pages. These open in the browser, since they can't be embedded. */
  paymentHosts: hosts(env.VITE_PAYMENT_HOSTS),
  /** The app's universal link. Without it, WeChat does not open from iPhones. */
  wechatLink: env.VITE_WECHAT_LINK,
  /** Payment codes on a subdomain of `domain` open in the Alipay app. The link for that is `codeLink` + code. */
  alipay: {
    domain: (env.VITE_ALIPAY_DOMAIN ?? '').trim().toLowerCase(),
    codeLink: (env.VITE_ALIPAY_LINK ?? '').trim(),
  },
} as const

const WEB_ADDRESS = env.DEV ? /^https?:\/\/[^\s/]+/ : /^https:\/\/[^\s/]+/
const HOSTS = /^[\w.:,\s-]*$/
const webAddressOrNone = (url: string) => !url || WEB_ADDRESS.test(url)

const CHECKS = {
  VITE_API_URL: (url: string, native: boolean) => (url === '/' && !native) || WEB_ADDRESS.test(url),
  VITE_CLIENT_ID: (id: string) => /^[\da-f]{32}$/.test(id),
  VITE_OSS_BASE: webAddressOrNone,
  VITE_STATIC_BASE: webAddressOrNone,
  VITE_AGREEMENT_URL: webAddressOrNone,
  VITE_PRIVACY_URL: webAddressOrNone,
  VITE_GOV_URL: webAddressOrNone,
  VITE_PUBLICITY_URL: webAddressOrNone,
  VITE_UPDATE_HOSTS: (text: string) => HOSTS.test(text),
  VITE_PAYMENT_HOSTS: (text: string) => HOSTS.test(text),
  VITE_WECHAT_LINK: webAddressOrNone,
  VITE_ALIPAY_DOMAIN: (text: string) => /^[\w.-]*$/.test(text),
  VITE_ALIPAY_LINK: (url: string) => !url || /^[a-z][a-z\d+.-]*:/i.test(url),
}

export type SettingName = keyof typeof CHECKS

/** The settings that are missing or invalid. In the shell (`native`), the back end needs an address of its own. */
export function wrongSettings(native: boolean, settings: Record<string, string | undefined> = env): SettingName[] {
  const names = Object.keys(CHECKS) as SettingName[]
  return names.filter((name) => !CHECKS[name]((settings[name] ?? '').trim(), native))
}
