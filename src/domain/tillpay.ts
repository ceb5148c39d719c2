import { type Numeric, formatYuan, formatYuanGrouped, toNumberOrNull } from '@/core/format/numbers'
import type { PageUrl } from '@/routes'

// The farmer payment service: its tab bars, the steps of the registration, and amounts in fen.

export const tillpayTabRoutes = {
  FARMER: {
    home: '/pages-tillpay/home/index',
    order: '/pages-tillpay/order/list',
    mine: '/pages-tillpay/mine/index',
  },
  BROKER: {
    home: '/pages-tillpay/broker/home',
    order: '/pages-tillpay/broker/order/list',
    mine: '/pages-tillpay/broker/mine/index',
  },
} as const satisfies Record<string, Record<string, PageUrl>>

const FACE_PAGE = '/pages-tillpay/onboarding/face'
const BANK_PAGE = '/pages-tillpay/onboarding/bank'

const STEP_PAGES: Readonly<Record<string, PageUrl>> = {
  ROLE_SELECT: '/pages-tillpay/register/role',
  FACE_AUTH: FACE_PAGE,
  BANK_CARD: BANK_PAGE,
  QUALIFICATION: '/pages-tillpay/onboarding/qualification',
  BROKER_SIGN: '/pages-tillpay/broker/sign',
}

/** Whether the user is registered in the service. With `registerStatus` 0 they are not, even if they have a role. */
export function isRegistered(status: { roleStatus?: string | null; registerStatus?: number | null } | null): boolean {
  const { roleStatus, registerStatus } = status ?? {}
  return Boolean(roleStatus) && roleStatus !== 'NONE' && registerStatus !== 0
}

/** The page where the user continues: the next step of the registration, or the home page after it. */
export function tillpayNextRoute(status: { nextStep?: string | null; roleType?: string | null } | null): PageUrl {
  if (status?.nextStep === 'HOME') return tillpayTabRoutes[status.roleType === 'BROKER' ? 'BROKER' : 'FARMER'].home
  return STEP_PAGES[status?.nextStep ?? ''] ?? FACE_PAGE
}

const PAGES_BEFORE = {
  FACE_AUTH: '/pages-tillpay/register/form?review=1&from=face',
  BANK_CARD: FACE_PAGE,
  QUALIFICATION: BANK_PAGE,
  BROKER_SIGN: BANK_PAGE,
} as const satisfies Record<string, PageUrl>

/** The page before a step of the registration: for its button "上一步" or its back arrow. */
export function onboardingBackRoute(step: keyof typeof PAGES_BEFORE): PageUrl {
  return PAGES_BEFORE[step]
}

export function onboardingStepsFor(role?: string | null): string[] {
  return ['身份信息', '实名认证', '银行信息', role === 'BROKER' ? '企业签约' : '资质登记']
}

/** 123456 fen read ￥1234.56 */
export function fenToYuanText(fen: Numeric): string {
  return inYuan(fen, formatYuan)
}

/** 123456 fen read ￥1,234.56 */
export function fenToYuanGrouped(fen: Numeric): string {
  return inYuan(fen, formatYuanGrouped)
}

function inYuan(fen: Numeric, format: (yuan: number) => string): string {
  const amount = toNumberOrNull(fen)
  return amount === null ? '' : format(amount / 100)
}
