import { deleteDrafts, type DraftType, fetchLatestDraft, type TradeDraft } from '@/api/drafts'
import { type Id, includesId, isSameId } from '@/core/format/id'
import { failureOf } from '@/core/request/request'
import { getStored, setStored } from '@/platform/storage'
import { type FoundDraft, readPayload } from './saved-payload'

// Drafts that were published from this phone, but perhaps not deleted yet. Nobody may open them again: the user might
// publish them twice. `publishedDrafts` holds their ids, and `publishedKeys` the keys of those whose ids are unknown.

const readIds = () => getStored('publishedDrafts') || []
const readKeys = () => getStored('publishedKeys') || []

export function addPublished(id: Id | null, key?: string): void {
  if (id) setStored('publishedDrafts', [...readIds(), id])
  else if (key) setStored('publishedKeys', [key, ...readKeys()].slice(0, 10))
}

export function isPublished({ draftId, payload }: FoundDraft): boolean {
  const key = readPayload(payload)?.key
  return includesId(readIds(), draftId) || Boolean(key && readKeys().includes(key))
}

/** Deletes published drafts in the back end, without showing errors. The next new form tries again if that fails. */
export async function deletePublished(): Promise<void> {
  const remove = async (id: Id) => {
    const isGone = await deleteDrafts([id], { showError: false, retry: 3 }).then(
      () => true,
      (error) => failureOf(error).isRefusal,
    )
    const others = readIds().filter((other) => !isSameId(other, id))
    if (isGone) setStored('publishedDrafts', others)
  }
  await Promise.all(readIds().map(remove))
}

/** Resolves to null if the latest draft was published and can't be deleted now. */
export async function fetchLatestUnpublished(bizType: DraftType): Promise<TradeDraft | null> {
  await deletePublished()
  const draft = await fetchLatestDraft(bizType)
  if (!draft || !isPublished(draft)) return draft
  if (includesId(readIds(), draft.draftId)) return null
  addPublished(draft.draftId)
  const key = readPayload(draft.payload)?.key
  setStored(
    'publishedKeys',
    readKeys().filter((other) => other !== key),
  )
  return fetchLatestUnpublished(bizType)
}
