import {
  type FormDraft,
  readFormDrafts,
  storeUnsavedPart,
  unsavedPartOf,
  writeFormDrafts,
} from '@/core/form/draft-storage'
import type { Attempt } from '@/core/form/submit-guard'
import { currentStoredUserId } from '@/core/session/current-user'
import { getStored, removeStored } from '@/platform/storage'

/**
 * Until January 2027, the phone stored the values of a saved draft like those of any other form, with its id in `along`,
 * and unanswered attempts to publish it in `draftAttempts`. Moves both to `unsavedDrafts`. Delete this file, `along` and
 * `draftAttempts` once no phone has an older version.
 */
export function moveEarlierDrafts(): void {
  const user = currentStoredUserId()
  const isEarlier = (form: FormDraft) => Boolean(form.along) && form.user === user
  const forms = readFormDrafts()

  for (const { id, attempt } of getStored('draftAttempts') || []) {
    storeUnsavedPart(id, { ...unsavedPartOf(id), attempt: attempt as Attempt })
  }
  // A draft may have been open on several pages. The newest form comes last.
  for (const { along: id, fields, attempt } of forms.filter(isEarlier)) {
    const payload = fields && { form: { ...fields.before, ...fields.typed } }
    storeUnsavedPart(id!, { payload, attempt: attempt ?? unsavedPartOf(id!).attempt })
  }

  if (getStored('draftAttempts')) removeStored('draftAttempts')
  if (!forms.some(isEarlier)) return
  const moved = { along: undefined, fields: undefined, attempt: undefined }
  writeFormDrafts(forms.map((form) => (isEarlier(form) ? { ...form, ...moved, draftId: form.along! } : form)))
}
