import type { Id } from '@/core/format/id'

interface Audience {
  visibility: number
  visibleUserIds: Id[]
}

/** Until the user chooses, where the back end has not told who sees what is published already. */
export const AS_IT_IS = -1

const PICKED_FRIENDS = 2

/** Beside the title of the folded card, which hides what was chosen. A copy may be for others than what it was made of. */
export function audienceNote({ visibility, visibleUserIds }: Audience): string {
  if (visibility === AS_IT_IS) return '不改就保持原样'
  if (visibility === PICKED_FRIENDS) return `指定好友 ${visibleUserIds.length} 位`
  return visibility ? '仅好友' : '公开'
}

/** Who may see what is sent. Nothing, where it is to stay visible to those who see it now. */
export function audienceFrom({ visibility, visibleUserIds }: Audience): Partial<Audience> {
  if (visibility === AS_IT_IS) return {}
  return { visibility, visibleUserIds: visibility === PICKED_FRIENDS ? visibleUserIds : [] }
}
