import type { Errand } from '@/core/request/errand'
import { get, put, type RequestOptions } from '@/core/request/request'
import { upload } from '@/core/request/upload'
import { trackWrite } from '@/core/request/write-tracker'

export interface AccountProfile {
  user?: { nickName?: string | null; phonenumber?: string | null; avatar?: string | null } | null
}

/** Shows no error by default, because most pages also work without the profile. */
export function fetchAccountProfile(options: RequestOptions = { showError: false }): Promise<AccountProfile | null> {
  return get('app/account/profile', {}, options)
}

/** Without `phonenumber`, the stored number stays as it is. */
export function saveAccountProfile(
  profile: { nickName: string; phonenumber?: string },
  errand: Errand,
): Promise<unknown> {
  return put('app/account/profile', profile, { loading: '保存中', errand })
}

/** Resolves to the URL of the new picture. */
export async function uploadProfileAvatar(filePath: string): Promise<string> {
  const sending = upload<{ imgUrl?: string | null; url?: string | null } | null>(
    'app/account/profile/avatar',
    filePath,
    { name: 'avatarfile' },
  )
  // Uploads are not tracked as writes. This one is, so that pages refresh the profile that they have loaded.
  trackWrite(sending)
  const answer = await sending
  return answer?.imgUrl || answer?.url || ''
}
