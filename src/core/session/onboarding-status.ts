import { ref } from 'vue'
import { modal } from '@/core/ui/feedback'
import { push } from '@/platform/pages'
import { getStored, removeStored, setStored } from '@/platform/storage'
import { isLoggedIn } from './current-user'

// The onboarding is a company's application to join the market. While it is under review, its user may only read.

export const OnboardingStatus = {
  /** Not loaded yet, or the status does not restrict the user. */
  UNKNOWN: '',
  /** The company has not applied. */
  NONE: 'none',
  PENDING: '0',
  APPROVED: '1',
  REJECTED: '2',
  WITHDRAWN: '3',
} as const

export const ONBOARDING_BLOCKED_TEXT = '入驻申请审核中，暂不能进行该操作'

/** Grows with each change of the stored status. Makes `getOnboardingStatus` reactive, which storage is not. */
const statusChanges = ref(0)

export function getOnboardingStatus(): string {
  void statusChanges.value
  return getStored('onboardingStatus')
}

export function isOnboardingPending(): boolean {
  return getOnboardingStatus() === OnboardingStatus.PENDING
}

export function setOnboardingStatus(value: string | number | null | undefined): void {
  const status = String(value ?? '')
  if (!status) return clearOnboardingStatus()
  setStored('onboardingStatus', status)
  statusChanges.value++
}

/**
 * Forgets the status. The next `recheckOnboardingStatus` sends a new request, because the answer to a running one may
 * be for the previous user or rights.
 */
export function clearOnboardingStatus(): void {
  removeStored('onboardingStatus')
  statusChanges.value++
  statusRequest = undefined
}

let fetchStatus: () => Promise<unknown> = async () => {}

/** Sets the function that fetches the status. The store provides it, since `core` must not import `api`. */
export function setOnboardingStatusFetcher(fetcher: typeof fetchStatus): void {
  fetchStatus = fetcher
}

let statusRequest: Promise<void> | undefined

/** Fetches the status again. Calls at the same time share one request. Never rejects. */
export function recheckOnboardingStatus(): Promise<void> {
  if (statusRequest) return statusRequest
  const started = fetchStatus()
    .catch(() => {})
    .then(() => {
      if (statusRequest === started) statusRequest = undefined
    })
  return (statusRequest = started)
}

/**
 * True if the onboarding may have been decided, but the status or the new rights could not be loaded. Meanwhile the
 * user may write, and each check fetches the status again.
 */
export let isOutcomeUnknown = false

export function setOutcomeUnknown(isUnknown: boolean): void {
  isOutcomeUnknown = isUnknown
}

/** Whether the onboarding may have been decided without the app knowing it yet. */
export function awaitsDecision(): boolean {
  return isLoggedIn() && (isOnboardingPending() || isOutcomeUnknown || statusRequest !== undefined)
}

/** Whether the onboarding is still under review. Fetches the status first if it may have been decided. */
export async function recheckOnboardingPending(): Promise<boolean> {
  if (awaitsDecision()) await recheckOnboardingStatus()
  return isOnboardingPending()
}

/**
 * Whether a write to this path is blocked, because the onboarding is under review. Writes to `app/auth/` never are:
 * they sign users in and out, send applications and switch companies.
 */
export function isBlockedByReview(path: string): boolean {
  return isOnboardingPending() && !/^\/*app\/auth\//.test(path)
}

let onboardingNoticeOpen = false

export function showOnboardingNotice(): void {
  if (onboardingNoticeOpen) return
  onboardingNoticeOpen = true
  void modal({
    title: '入驻审核中',
    content: `${ONBOARDING_BLOCKED_TEXT}。\n您仍可浏览找货、商品与店铺；审核通过后即可发布、报价与下单。`,
    confirmText: '查看进度',
    cancelText: '继续浏览',
  }).then(({ confirm }) => {
    onboardingNoticeOpen = false
    if (confirm) return push('/pages-user/enterprise/apply').catch(() => {})
  })
}
