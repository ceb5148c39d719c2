import type { Id } from '@/core/format/id'

interface Audience {
  visibility: number
  visibleUserIds: Id[]
}

/**
 * For edits: leaves the audience as it is, until the user chooses another one. Needed where the back end doesn't say
 * who can see the listing or demand now.
 */
export const KEEP_VISIBILITY = -1

const PICKED_FRIENDS = 2

/**
 * Says who will see the listing or demand. The header of the section shows this even while the section is closed, so
 * that nobody makes something public by mistake when they publish it again.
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
