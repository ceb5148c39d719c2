import { computed, ref } from 'vue'
import { twoDigits } from '@/core/format/days'
import { smsPolicy } from '@/core/form/sms-policy'
import { useWhileShown } from '@/core/page/use-page-interval'
import { getStored, setStored } from '@/platform/storage'

/** How long the code that was sent last can still be used: phones close the app while its user reads the message. */
export function useCodeLife() {
  const sentAt = ref(Number(getStored('registerCodeSentAt')))
  const now = ref(0)
  const look = () => {
    now.value = Date.now()
  }
  useWhileShown(look, 1000)

  const secondsLeft = computed(() => {
    const end = sentAt.value && sentAt.value + 1000 * smsPolicy.expireSeconds
    return Math.max(0, Math.floor((end - now.value) / 1000))
  })

  return {
    start() {
      sentAt.value = Date.now()
      setStored('registerCodeSentAt', sentAt.value)
      look()
    },
    hasEnded() {
      look()
      return !secondsLeft.value
    },
    /** 9:59, or '' when it has ended. */
    text: computed(() => {
      const seconds = secondsLeft.value
      return seconds ? `${Math.floor(seconds / 60)}:${twoDigits(seconds % 60)}` : ''
    }),
  }
}
