import { get } from '@/core/request'

export interface AccountProfile {
  user?: { nickName?: string; phonenumber?: string; avatar?: string }
}

export function fetchAccountProfile(): Promise<AccountProfile | null> {
  return get('app/account/profile', {}, { showError: false })
}
