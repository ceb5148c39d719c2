// The settings of a deployment. They come from the .env files; .env.example tells what each is for.
const env = import.meta.env

const hosts = (text = ''): string[] => text.toLowerCase().match(/[^\s,]+/g) ?? []
const withoutSlash = (text = '') => text.trim().replace(/\/+$/, '')

export const config = {
  /** Without a trailing slash; empty when the back end answers at the app's own origin. */
  app_url: withoutSlash(env.VITE_API_URL),
  clientId: env.VITE_CLIENT_ID ?? '',
  ossBase: withoutSlash(env.VITE_OSS_BASE),
  staticBase: withoutSlash(env.VITE_STATIC_BASE),
  appId: 'fyw-app',
  /** Of the market, as on licence plates. */
  homeProvince: '冀',
  /** The market's province, city and district. */
  homeRegion: '河北省保定市徐水区',
  h5_addr: '/h5',
  timeout: 30_000,
  uploadTimeout: 60_000,
  features: { trade: true, settle: false, quality: false, op: false, approval: false, workbench: false },
  staticUrls: { agreement: '', privacy: '', gov: '', publicity: '' },
  /** Hosts that hot updates may come from. */
  updateHosts: hosts(env.VITE_UPDATE_HOSTS),
  /** Hosts of payment links, shown in the embedded page. */
  paymentHosts: hosts(env.VITE_PAYMENT_HOSTS),
} as const

const WEB_ADDRESS = env.DEV ? /^https?:\/\/[^\s/]+/ : /^https:\/\/[^\s/]+/
const HOSTS = /^[\w.:,\s-]*$/

const CHECKS: readonly (readonly [name: string, fits: (value: string, native: boolean) => boolean, hint: string])[] = [
  [
    'VITE_API_URL',
    (url, native) => (url === '/' && !native) || WEB_ADDRESS.test(url),
    '后端地址，以 https:// 开头；网页与后端同一地址时填 /',
  ],
  ['VITE_CLIENT_ID', (id) => /^[\da-f]{32}$/.test(id), '后端签发的客户端标识，32 位小写十六进制数'],
  ['VITE_OSS_BASE', (url) => !url || WEB_ADDRESS.test(url), '对象存储地址，以 https:// 开头；没有则留空'],
  ['VITE_STATIC_BASE', (url) => !url || WEB_ADDRESS.test(url), '静态图片地址，以 https:// 开头；随应用发布则留空'],
  ['VITE_UPDATE_HOSTS', (text) => HOSTS.test(text), '热更新的主机名，以空格分隔，不带 https://'],
  ['VITE_PAYMENT_HOSTS', (text) => HOSTS.test(text), '支付页面的主机名，以空格分隔，不带 https://'],
]

/** What is missing or wrong in the settings, for whoever deploys the app. A native shell has no back end at its own address. */
export function settingProblems(native: boolean, settings: Record<string, string | undefined> = env): string[] {
  const wrong = CHECKS.filter(([name, fits]) => !fits((settings[name] ?? '').trim(), native))
  return wrong.map(([name, , hint]) => `${name}：${hint}`)
}
