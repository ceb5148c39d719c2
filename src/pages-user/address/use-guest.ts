import { computed, type ComputedRef } from 'vue'
import { useUserStore } from '@/store/user'

/** The address book is personal: a token that was made up on the phone opens none. */
export function useGuest(): ComputedRef<boolean> {
  const user = useUserStore()
  return computed(() => !user.isLogin || user.token.startsWith('mock-token'))
}
