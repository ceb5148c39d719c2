import type { Attempt } from '@/core/form/submit-guard'
import type { KeptFields } from '@/core/form/form-fields'
import { currentPagePath, currentStoredCompany, currentStoredUserId } from '@/core/session/session'
import { type FormDraft, readDrafts, signOuts, writeDrafts } from '@/core/form/draft-storage'
import { pageStack } from '@/platform/pages'

interface Kept {
  /** What the user has typed and not sent yet. */
  fields?: KeptFields
  along?: unknown
  /** What he has sent without an answer. */
  attempt?: Attempt
}

/** Without what the address only chooses at first: the form is the same one, whichever way its user has come. */
function formPage(address = ''): string {
  return address.replace(/[?&](scene|usage)=[^&]*/g, '')
}

/**
 * What the phone keeps of a form of this page. It outlives the end of a session, a reload and the phone's closing of the
 * app, and is offered for the same company only. For the form's setup: later, the session may be gone.
 */
export function openFormDraft(fieldNames: readonly string[]) {
  const user = currentStoredUserId()
  const company = currentStoredCompany()
  const page = formPage(currentPagePath())
  const form = [page, ...fieldNames].join(' ') // a page may hold several
  const depth = pageStack().length
  const openedAfter = signOuts

  /** Also what its user has typed before he had a company. */
  const isSame = (draft: FormDraft) =>
    draft.user === user && [company, ''].includes(draft.company) && draft.form === form
  const isOwn = (draft: FormDraft) => isSame(draft) && draft.depth === depth
  /** The same page may be open further down, with a form of its own. */
  const isFree = (draft: FormDraft) => isSame(draft) && formPage(pageStack()[draft.depth - 1]?.fullPath) !== page

  return {
    read(): Kept | undefined {
      const drafts = readDrafts()
      const found = drafts.find(isOwn) ?? drafts.find(isFree)
      if (found) writeDrafts(drafts.map((draft) => (draft === found ? { ...found, depth } : draft)))
      return found as Kept | undefined
    },
    /** Nothing typed and no answer lost: nothing is kept. */
    keep({ fields, along, attempt }: Kept) {
      if (!user || openedAfter !== signOuts) return
      const others = readDrafts().filter((draft) => !isOwn(draft))
      const isEmpty = !fields && !attempt
      writeDrafts(
        isEmpty ? others : [...others, { user, company, form, depth, fields, along, attempt, at: Date.now() }],
      )
    },
  }
}
