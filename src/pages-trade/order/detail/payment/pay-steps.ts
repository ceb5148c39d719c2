import type { fetchPayOptions, PayStart } from '@/api/payments'
import { labelOf, type Option } from '@/core/format/options'
import { parseWebUrl } from '@/core/format/safe-urls'
import { PAY_TYPE_CREDIT, PAY_TYPE_OPTIONS } from '@/domain/trade-const'
import { config } from '@/env/config'
import type { MiniProgram } from '@/platform/mini-program'

// ---- payment methods

export const WECHAT = 2

/** The payment methods for sellers. Cash is only recorded: they have received it already. */
export const SELLER_METHODS: readonly Option<number>[] = PAY_TYPE_OPTIONS.filter(
  ({ value }) => value !== PAY_TYPE_CREDIT,
)

const DEFAULT_METHODS = SELLER_METHODS.filter(({ value }) => value === WECHAT || value === 3)

/**
 * The payment methods for buyers; [] if the back end allows none. If its answer is missing, or names only methods that
 * the app doesn't know: WeChat and Alipay.
 */
export function buyerMethods(answer: Awaited<ReturnType<typeof fetchPayOptions>>): readonly Option<number>[] {
  if (!answer) return DEFAULT_METHODS
  const offered = (answer.options ?? []).filter(({ enabled }) => enabled !== false)
  const methods = offered.flatMap(({ payType, label }) => {
    const name = label || labelOf(PAY_TYPE_OPTIONS, Number(payType))
    return payType && name ? [{ value: Number(payType), label: name }] : []
  })
  return offered.length && !methods.length ? DEFAULT_METHODS : methods
}

// ---- the next step of a payment

export type NextStep =
  | { step: 'paid' }
  /** Opens a mini program in WeChat. `text` is shown if that fails. */
  | { step: 'miniProgram'; program: MiniProgram; text: string }
  /** The user has to pay in another app, which this one can't open. */
  | { step: 'elsewhere'; text: string }
  /** Opens the first of these links that works. */
  | { step: 'leave'; links: string[] }
  /** The buyer scans the seller's code. */
  | { step: 'collect' }
  | { step: 'failed'; text: string }

export function nextStep(answer: PayStart | null, sells: boolean): NextStep {
  const { paid, miniProgram, payInfo, appSchema, jumpUrl, qrCodeUrl, qrImage, tip } = answer ?? {}
  if (paid) return { step: 'paid' }
  if (miniProgram) {
    const program = completeProgram(miniProgram)
    const text = tip || '未能拉起微信小程序，请确认已安装微信，或改用支付宝付款'
    return program ? { step: 'miniProgram', program, text } : { step: 'elsewhere', text }
  }
  if (payInfo) return { step: 'elsewhere', text: tip || '已下单，请完成支付' }
  const links = [appSchema && appLink(appSchema), jumpUrl || qrCodeUrl].flatMap((link) => link?.trim() || [])
  if (sells && (qrImage || links.length)) return { step: 'collect' }
  return links.length ? { step: 'leave', links } : { step: 'failed', text: tip || '支付发起失败，请重试' }
}

function completeProgram(given: NonNullable<PayStart['miniProgram']>): MiniProgram | undefined {
  const [appId, userName, path] = [given.wxAppId, given.userName, given.path].map((text) => text?.trim())
  if (!appId || !userName || !path) return undefined
  return { appId, universalLink: config.wechatLink, userName, path, type: Number(given.miniProgramType ?? 0) }
}

/**
 * Turns the web address of an Alipay payment code into a link that opens the Alipay app. Returns other links unchanged.
 */
export function appLink(link: string, { domain, codeLink } = config.alipay): string {
  const isCode = domain && codeLink && parseWebUrl(link.trim())?.hostname.endsWith(`.${domain}`)
  return isCode ? codeLink + encodeURIComponent(link.trim()) : link
}
