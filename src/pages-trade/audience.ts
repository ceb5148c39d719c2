import type { Id } from '@/core/id'

interface Audience {
  visibility: number
  visibleUserIds: Id[]
}

/** Until the user chooses, where the back end has not told who sees what is published already. */
export const AS_IT_IS = -1

const PICKED_FRIENDS = 2

/** Who may see what is sent. Nothing, where it is to stay visible to those who see it now. */
export function audienceFrom({ visibility, visibleUserIds }: Audience): Partial<Audience> {
  if (visibility === AS_IT_IS) return {}
  return { visibility, visibleUserIds: visibility === PICKED_FRIENDS ? visibleUserIds : [] }
}
