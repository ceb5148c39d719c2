import type { Id } from '@/core/format/id'

interface Audience {
  visibility: number
  visibleUserIds: Id[]
}

/**
 * Stands for an unknown audience: the back end has not said who can see what is already published. Used until the user
 * chooses.
 */
export const KEEP_VISIBILITY = -1

const PICKED_FRIENDS = 2

/**
 * The chosen audience, shown even while its section is collapsed: it may have changed when a listing is published
 * again.
 */
export function audienceNote({ visibility, visibleUserIds }: Audience): string {
  if (visibility === KEEP_VISIBILITY) return '不改就保持原样'
  if (visibility === PICKED_FRIENDS) return `指定好友 ${visibleUserIds.length} 位`
  return visibility ? '仅好友' : '公开'
}

/** The audience fields to send. Empty if the audience is to stay as it is. */
export function audienceBody({ visibility, visibleUserIds }: Audience): Partial<Audience> {
  if (visibility === KEEP_VISIBILITY) return {}
  return { visibility, visibleUserIds: visibility === PICKED_FRIENDS ? visibleUserIds : [] }
}
