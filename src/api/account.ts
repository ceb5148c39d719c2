import { get, put } from '@/core/request'
import { upload } from '@/core/upload'

export interface AccountProfile {
  user?: { nickName?: string | null; phonenumber?: string | null; avatar?: string | null } | null
}

export function fetchAccountProfile(): Promise<AccountProfile | null> {
  return get('app/account/profile', {}, { showError: false })
}

/** Without a phone number it stays as it is. */
export function saveAccountProfile(profile: { nickName: string; phonenumber?: string }): Promise<unknown> {
  return put('app/account/profile', profile, { loading: '保存中' })
}

/** Answers the address of the new picture. */
export async function uploadProfileAvatar(filePath: string): Promise<string> {
  const answer = await upload<{ imgUrl?: string | null; url?: string | null } | null>(
    'app/account/profile/avatar',
    filePath,
    {
      name: 'avatarfile',
    },
  )
  return answer?.imgUrl || answer?.url || ''
}
