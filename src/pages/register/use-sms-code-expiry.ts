import { computed, ref } from 'vue'
import { smsPolicy } from '@/core/form/sms-policy'
import { twoDigits } from '@/core/format/days'
import { usePageInterval } from '@/core/page/use-page-interval'
import { getStored, setStored } from '@/platform/storage'

/**
 * How long the last SMS code is still valid. The time of sending is stored, because phones may close the app while the
 * user reads the SMS.
 */
export function useSmsCodeExpiry() {
  const sentAt = ref(Number(getStored('registerCodeSentAt')))
  const now = ref(0)
  const updateNow = () => {
    now.value = Date.now()
  }
  usePageInterval(updateNow, 1000)

  const secondsLeft = computed(() => {
    const end = sentAt.value && sentAt.value + 1000 * smsPolicy.expireSeconds
    return Math.max(0, Math.floor((end - now.value) / 1000))
  })

  return {
    start() {
      sentAt.value = Date.now()
      setStored('registerCodeSentAt', sentAt.value)
      updateNow()
    },
    hasEnded() {
      updateNow()
      return !secondsLeft.value
    },
    /** The time that is left, such as "9:59"; '' if no code is valid. */
    text: computed(() => {
      const seconds = secondsLeft.value
      return seconds ? `${Math.floor(seconds / 60)}:${twoDigits(seconds % 60)}` : ''
    }),
  }
}
