/*
 * Watches a phone number and looks up its merchant once the number is complete and has rested for
 * a moment. The result is one reactive object with the merchant, or a note that says why there is
 * none. Each change of the number cancels the pending delay and outdates a running request, so a
 * slow answer can't replace a newer one. `lookUp` is also exposed, for a retry without the delay.
 */
import { onScopeDispose, reactive, type Ref, watch } from 'vue'
import { lookupMerchantByPhone, type Merchant } from '@/api/friends'
import { createRequestTicket } from '@/core/request/request-ticket'
import { useUserStore } from '@/store/user'

/** The delay before a lookup, in case the user corrects the last digit. */
const QUIET_MS = 350

const NOTES = {
  idle: '输入满 11 位后自动查询',
  loading: '正在查询…',
  unknown: '该手机号未注册，无法添加',
  self: '这是你自己的手机号，不能添加',
  failed: '查询失败，请重试',
} as const

/** Finds the merchant with this phone number, as soon as the number is complete. */
export function useMerchantLookup(phone: Ref<string>) {
  const user = useUserStore()
  const lookup = reactive({
    merchant: null as Merchant | null,
    /** The text to show while there is no merchant. */
    note: NOTES.idle as string,
    hasFailed: false,
    lookUp,
  })
  const lookups = createRequestTicket()
  let pause: ReturnType<typeof setTimeout> | undefined

  // Sets all three fields together, so that a merchant or failure from an earlier lookup can't
  // remain.
  function showState(state: keyof typeof NOTES, merchant: Merchant | null = null) {
    Object.assign(lookup, { merchant, note: NOTES[state], hasFailed: state === 'failed' })
  }

  function reset() {
    clearTimeout(pause)
    lookups.invalidate()
    showState('idle')
  }
  // Stops the timer when the page goes away, and makes a late answer count as outdated.
  onScopeDispose(reset)

  async function lookUp() {
    reset()
    if (!isComplete(phone.value)) return
    const ticket = lookups.begin()
    showState('loading')
    // A failure becomes null, while an unknown number is an answer without a merchant. The notes
    // below depend on this difference.
    const answer = await lookupMerchantByPhone(phone.value.trim()).catch(() => null)
    if (!lookups.isCurrent(ticket)) return
    const [merchant = null] = answer ?? []
    // Ids are compared as text, so 102 and '102' are the same user.
    const isSelf = merchant && String(merchant.userId) === String(user.userInfo?.userId)
    if (merchant && !isSelf) return showState('idle', merchant)
    showState(!answer ? 'failed' : isSelf ? 'self' : 'unknown')
  }

  watch(
    phone,
    () => {
      // Runs even for an incomplete number, so the merchant found before disappears at the first
      // changed digit.
      reset()
      if (isComplete(phone.value)) pause = setTimeout(lookUp, QUIET_MS)
    },
    { immediate: true },
  )

  return lookup
}

function isComplete(phone: string): boolean {
  return /^1\d{10}$/.test(phone.trim())
}
