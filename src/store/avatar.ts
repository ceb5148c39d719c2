import { fetchAvatar } from '@/api/auth'
import { createCachedFetch } from '@/core/request/cached-fetch'
import { markSession } from '@/core/session/current-user'
import { on } from '@/platform/events'
import { getStored, setStored } from '@/platform/storage'

// The profile often lacks the picture's address, so the phone stores the last known one for each user.

type UserId = string | number | null | undefined

export function avatarCacheKey(userId: UserId): `myAvatarUrl:${string}` {
  return `myAvatarUrl:${userId || 'anon'}`
}

export function cacheAvatarUrl(userId: UserId, address: string): void {
  const url = toWebUrl(address)
  if (url) setStored(avatarCacheKey(userId), url)
}

/** The given address if it is a web address, otherwise the stored one, or ''. */
export function resolveAvatarUrl(address: string | null | undefined, userId: UserId): string {
  return toWebUrl(address) || getStored(avatarCacheKey(userId))
}

const avatars = createCachedFetch(async (userId: UserId) => {
  const isSameSession = markSession()
  const url = toWebUrl(await fetchAvatar())
  if (isSameSession()) cacheAvatarUrl(userId, url)
  return url
})

on('fyw:auth:change', avatars.forget)

/** Fetches the address from the back end, once per session. '' if there is none, or after a failure. */
export function fetchAvatarUrl(userId: UserId): Promise<string> {
  return avatars.load(userId).catch(() => '')
}

function toWebUrl(value: unknown): string {
  const text = String(value ?? '').trim()
  return /^https?:\/\//i.test(text) ? text : ''
}
