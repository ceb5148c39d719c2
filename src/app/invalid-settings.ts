/*
 * Turns the names of rejected settings into one plain text that replaces the whole body and also
 * goes to the console. The hints are typed by `SettingName`, so a new setting does not compile
 * until it has one.
 */
import type { SettingName } from '@/env/config'

const HINTS: Record<SettingName, string> = {
  VITE_API_URL: '后端地址，以 https:// 开头；网页与后端同一地址时填 /',
  VITE_CLIENT_ID: '后端签发的客户端标识，32 位小写十六进制数',
  VITE_OSS_BASE: '对象存储地址，以 https:// 开头；没有则留空',
  VITE_STATIC_BASE: '静态图片地址，以 https:// 开头；随应用发布则留空',
  VITE_AGREEMENT_URL: '服务协议网页，以 https:// 开头；没有则留空',
  VITE_PRIVACY_URL: '隐私政策网页，以 https:// 开头；没有则留空',
  VITE_GOV_URL: '政府监管网页，以 https:// 开头；没有则留空',
  VITE_PUBLICITY_URL: '公示网页，以 https:// 开头；没有则留空',
  VITE_UPDATE_HOSTS: '热更新的主机名，以空格分隔，不带 https://',
  VITE_PAYMENT_HOSTS: '支付页面的主机名，以空格分隔，不带 https://',
  VITE_WECHAT_LINK: '微信登记的通用链接（Universal Link），以 https:// 开头；没有则留空',
  VITE_ALIPAY_DOMAIN: '支付宝付款码的域名，不带 https://；没有则留空',
  VITE_ALIPAY_LINK: '支付宝应用打开付款码的链接，以付款码结尾；没有则留空',
}

/** Shows the wrong settings instead of the app, for the person who deploys it. */
export function showInvalidSettings(names: readonly SettingName[]): void {
  const problems = names.map((name) => `${name}：${HINTS[name]}`)
  const text = ['应用的配置有误，无法启动：', ...problems].join('\n\n')
  console.error(text)
  const page = document.createElement('pre')
  page.style.cssText = 'padding: 48px 24px; white-space: pre-wrap'
  // Set as text, so nothing in it is parsed as HTML; `pre-wrap` above keeps the blank lines
  // between the problems.
  page.textContent = text
  document.body.replaceChildren(page)
}
