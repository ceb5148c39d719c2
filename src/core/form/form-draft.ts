import type { Id } from '@/core/format/id'
import { currentPagePath } from '@/core/page/top-page'
import { activeCompanyCode, currentStoredUserId } from '@/core/session/current-user'
import { pageStack } from '@/platform/pages'
import {
  type FormDraft,
  isGivenUp,
  readFormDrafts,
  signOuts,
  storeUnsavedPart,
  unsavedPartOf,
  writeFormDrafts,
} from './draft-storage'
import type { StoredFields } from './form-fields'
import type { Attempt } from './submit-guard'

interface StoredDraft {
  /** What the user has typed and not sent yet. */
  fields?: StoredFields
  /** What was sent without getting an answer. */
  attempt?: Attempt
  /** The id of the form's draft in the back end (草稿). Then `fields` is empty: see `unsavedDrafts`. */
  draftId?: Id
}

/** The page's address without `scene` and `usage`. These only preselect something: the form is the same. */
function formPage(address = ''): string {
  return address.replace(/[?&](scene|usage)=[^&]*/g, '')
}

/**
 * The stored draft of a form on the current page. It survives a reload, a killed app and an expired session, but not a
 * sign-out. It is only restored for the same user and company. Call this in the form's setup: later, the session may
 * have expired.
 */
export function openFormDraft(fieldNames: readonly string[]) {
  const user = currentStoredUserId()
  const company = activeCompanyCode()
  const page = formPage(currentPagePath())
  const form = [page, ...fieldNames].join(' ') // a page may have several forms
  const depth = pageStack().length
  const openedAfter = signOuts

  /**
   * Whether the draft is for this form, user and company. A draft without a company is from before the user had one,
   * and fits any.
   */
  const isSame = (draft: FormDraft) =>
    draft.user === user && [company, ''].includes(draft.company) && draft.form === form
  const isOwn = (draft: FormDraft) => isSame(draft) && draft.depth === depth
  /** Whether no open page uses the draft. The same page may be open further down the stack, with a form of its own. */
  const isFree = (draft: FormDraft) => isSame(draft) && formPage(pageStack()[draft.depth - 1]?.fullPath) !== page

  return {
    read(): StoredDraft | undefined {
      const drafts = readFormDrafts()
      const found = drafts.find(isOwn) ?? drafts.find(isFree)
      if (!found) return undefined
      writeFormDrafts(drafts.map((draft) => (draft === found ? { ...found, depth } : draft)))
      const { fields, attempt, draftId } = found
      return { fields, attempt: (draftId && unsavedPartOf(draftId).attempt) || attempt, draftId }
    },
    /**
     * Stores the draft, or removes it if it is empty. If the form also has a draft in the back end, what was not saved to
     * that one is stored under its id, since other pages can open it: the `unsaved` payload, and an unanswered attempt to
     * publish it.
     */
    store({ fields, attempt, draftId, unsaved }: StoredDraft & { unsaved?: object }) {
      if (!user || openedAfter !== signOuts) return
      const isOfDraft = draftId && !isGivenUp(attempt) // an attempt that was given up was about other values
      if (draftId) storeUnsavedPart(draftId, { payload: unsaved, attempt: isOfDraft ? attempt : undefined }, user)
      const own = { fields, draftId, attempt: isOfDraft ? undefined : attempt }
      const others = readFormDrafts().filter((draft) => !isOwn(draft))
      const isEmpty = !fields && !draftId && !attempt
      writeFormDrafts(isEmpty ? others : [...others, { user, company, form, depth, ...own, at: Date.now() }])
    },
  }
}
