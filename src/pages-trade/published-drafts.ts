import { deleteDrafts } from '@/api/drafts'
import { type Id, includesId } from '@/core/format/id'
import { failureOf } from '@/core/request/request'
import { getStored, setStored } from '@/platform/storage'

// Drafts that were published from this phone, but perhaps not deleted yet. Nobody may open them again: the user might
// publish them twice.

const readPublished = () => getStored('publishedDrafts') || []

export const isPublished = (draftId: Id) => includesId(readPublished(), draftId)

export function addPublished(draftId: Id): void {
  setStored('publishedDrafts', [...readPublished(), draftId])
}

/** Deletes these drafts in the back end, without showing errors. If that fails, the next form calls this again. */
export async function deletePublished(): Promise<void> {
  const ids = readPublished()
  if (!ids.length) return
  const isDone = await deleteDrafts(ids, { showError: false, retry: 3 }).then(
    () => true,
    (error) => failureOf(error).isRefusal,
  )
  const others = readPublished().filter((id) => !ids.includes(id))
  if (isDone) setStored('publishedDrafts', others)
}
