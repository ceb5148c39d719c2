import { currentPagePath, currentStoredCompany, currentStoredUserId } from '@/core/session'
import { type FormDraft, readDrafts, signOuts, writeDrafts } from '@/core/stored-drafts'

/**
 * What the user has typed into a form of this page and not sent yet. It outlives the end of a session, a reload and the
 * phone's closing of the app, and is offered for the same company only. For the form's setup: later, the session may be
 * gone.
 */
export function openFormDraft(fields: readonly string[]) {
  const user = currentStoredUserId()
  const company = currentStoredCompany()
  const form = [currentPagePath(), ...fields].join(' ') // a page may hold several
  const openedAfter = signOuts
  const isOwn = (draft: FormDraft) => draft.user === user && draft.company === company && draft.form === form

  return {
    read: () => readDrafts().find(isOwn),
    /** Nothing typed and no answer lost: nothing is kept. */
    keep(typed: object, isLost: boolean) {
      if (!user || openedAfter !== signOuts) return
      const others = readDrafts().filter((draft) => !isOwn(draft))
      const isEmpty = !Object.keys(typed).length && !isLost
      writeDrafts(isEmpty ? others : [...others, { user, company, form, typed, isLost, at: Date.now() }])
    },
  }
}
