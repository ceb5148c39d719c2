import { inject, onScopeDispose, ref, watch } from 'vue'
import { deleteDrafts, type DraftType, fetchDraft, fetchLatestDraft, saveDraft, type TradeDraft } from '@/api/drafts'
import { forgetFormsWith } from '@/core/form/draft-storage'
import type { Attempt, SubmitGuard } from '@/core/form/submit-guard'
import type { Id } from '@/core/format/id'
import { createErrand, type Errand } from '@/core/request/errand'
import { failureOf, nullIfRefused } from '@/core/request/request'
import { activeCompanyCode } from '@/core/session/session'
import { modal, toast } from '@/core/ui/feedback'
import { actionSheet } from '@/platform/action-sheet'
import { emit, off, on } from '@/platform/events'
import { pageStack } from '@/platform/pages'
import { pageFrameKey } from '@/platform/pages/frame'
import { getStored, setStored } from '@/platform/storage'

export interface DraftOptions<Form, Payload> {
  bizType: DraftType
  /**
   * The code of the company that publishes; '' for the one that the user acts for. Drafts of other companies are not
   * offered.
   */
  company: (form: Form) => string
  /** The draft to save; null if there is nothing worth saving. */
  toDraft: (form: Form) => (Pick<TradeDraft, 'title' | 'summary'> & { payload: Payload }) | null
  restore: (stored: Payload, form: Form) => unknown
}

/**
 * For `usePublishForm`: the drafts of a publish form. The back end keeps a draft until the form is published. `getForm`
 * is a function, because the form is created later.
 */
export function useDraft<Form, Payload extends { form: object }>(
  options: DraftOptions<Form, Payload>,
  getForm: () => { form: Form; submitGuard: Pick<SubmitGuard, 'toStored' | 'resume'>; storeDraft: () => void },
) {
  const { bizType } = options
  const toDraft = () => options.toDraft(getForm().form)
  const submitGuard = () => getForm().submitGuard
  const company = () => options.company(getForm().form) || activeCompanyCode()
  const id = ref<Id | null>(null)
  /** True while a draft that the user has opened is loading. The form is hidden meanwhile. */
  const isDraftLoading = ref(false)
  /**
   * What was saved last, as JSON, to find out whether anything has changed. `draft` is the whole draft, `form` only the
   * values of the form. Both include an unanswered attempt to publish it.
   */
  let saved = { draft: '', form: '' }
  function currentTexts() {
    const payload = toDraft()?.payload
    const textOf = (content: unknown) => JSON.stringify([content, submitGuard().toStored()])
    return { draft: textOf(payload), form: textOf(payload?.form) }
  }
  let saving: Promise<boolean> | undefined

  const page = inject(pageFrameKey)
  let hasLeft = false
  onScopeDispose(() => (hasLeft = true))

  /** For a new form: restores the draft with this id, or offers the latest one. */
  async function open(requestedId?: Id): Promise<void> {
    // If the phone has restored what was typed last, a draft from the back end must not replace it.
    if (id.value || toDraft()) return
    isDraftLoading.value = Boolean(requestedId)
    try {
      await deletePublished().catch(() => {})
      const draft = await (requestedId ? fetchDraft(requestedId) : fetchLatestDraft(bizType))
      const stored = draft && readPayload<Payload>(draft.payload)
      if (!stored || hasLeft || isPublished(draft.draftId) || !(requestedId || (await offer(draft))) || hasLeft) return
      options.restore(stored, getForm().form)
      const attempt = attemptOf(draft.draftId) ?? stored.attempt
      if (attempt) submitGuard().resume(attempt)
      id.value = draft.draftId
      saved = currentTexts()
      toast(requestedId ? '已带入草稿' : '草稿已恢复')
    } catch (error) {
      console.warn('[draft] 草稿没有取到：', error)
    } finally {
      isDraftLoading.value = false
    }
  }

  async function offer({ publishTenantCode }: TradeDraft): Promise<boolean> {
    const isElsewhere = pageStack().at(-1) !== page
    const isOfOtherCompany = publishTenantCode && company() && String(publishTenantCode) !== String(company())
    const hasBegun = toDraft() !== null
    if (hasBegun || isElsewhere || isOfOtherCompany) return false
    const { confirm } = await modal({
      title: '继续上次填写？',
      content: '检测到未提交的草稿，是否恢复？',
      confirmText: '继续填写',
      cancelText: '不用了',
      queued: true,
    })
    return confirm
  }

  /**
   * Saves the draft if it has changed. Resolves to false if that has failed. Saves wait for each other, so that they
   * don't create two drafts.
   */
  async function save(): Promise<boolean> {
    while (saving) await saving
    leavePublished()
    const content = toDraft()
    const text = currentTexts()
    if (!content || text.draft === saved.draft) return true
    saving = send(content, text).finally(() => (saving = undefined))
    return saving
  }

  /**
   * The first save and what it sent, until it succeeds. If its answer was lost, the draft may exist already. So the
   * next save repeats the first one, and then sends the current values.
   */
  let creation: { errand: Errand; text: typeof saved } | undefined

  async function send(content: NonNullable<ReturnType<typeof toDraft>>, text: typeof saved): Promise<boolean> {
    const payload = JSON.stringify({ ...content.payload, attempt: submitGuard().toStored() })
    const draft = { ...content, bizType, publishTenantCode: company() || undefined, payload }
    const store = (errand: Errand, draftId?: Id) => saveDraft({ ...draft, draftId }, errand)
    const change = () => store(createErrand(), id.value ?? undefined)

    async function create() {
      const { errand, text: first } = (creation ??= { errand: createErrand({ sameValues: true }), text })
      id.value = await store(errand)
      storeAttempt() // for an attempt to publish that began before the draft had an id
      creation = undefined
      if (first.draft !== text.draft) await change()
    }

    try {
      if (!id.value) await create()
      else {
        await change().catch((error) => {
          if (!failureOf(error).isRefusal) throw error
          isTaken = true
          return create()
        })
      }
      saved = text
      forgetFormsWith(id.value, { keepAttempts: true })
      if (!hasLeft) getForm().storeDraft() // keeps this form's own values, now with the id of its draft
      return true
    } catch (error) {
      console.warn('[draft] 草稿保存失败：', error)
      toast('草稿保存失败，请重试')
      return false
    }
  }

  /** For the button 保存. */
  async function saveAndNotify(): Promise<void> {
    if (!toDraft()) toast('还没有填写内容')
    else if (await save()) toast('已存草稿箱')
  }

  async function askToLeave(unconfirmedText: string): Promise<boolean> {
    if (!unconfirmedText && (!toDraft() || currentTexts().form === saved.form)) return true
    const choice = await actionSheet({ title: unconfirmedText, items: ['保存草稿并退出', '直接退出'] })
    return choice === 0 ? save() : choice === 1
  }

  function forget(deletedId: Id) {
    if (String(deletedId) !== String(id.value)) return
    id.value = null
    saved = { draft: '', form: '' }
    getForm().storeDraft() // keeps the values that are still on the page, but no longer as this draft
  }
  on('draft:deleted', forget)
  onScopeDispose(() => off('draft:deleted', forget))

  // ---- publishing

  /**
   * Whether the draft was published on another page, or is gone because of another phone. If the user deletes it on this
   * phone, this stays false.
   */
  let isTaken = false

  /** Leaves the draft if another page has published it, since it will be deleted. The next save creates a new one. */
  function leavePublished(): void {
    if (!id.value || !isPublished(id.value)) return
    isTaken = true
    forget(id.value)
  }

  async function stillExists(): Promise<boolean> {
    if (isTaken || !id.value) return !isTaken
    return Boolean(await fetchDraft(id.value).catch(nullIfRefused))
  }

  /** Stores an unanswered attempt to publish this draft on the phone, for when the draft is opened again. */
  function storeAttempt(): void {
    if (!id.value) return
    forgetAttempt(id.value)
    const attempt = submitGuard().toStored()
    if (attempt) setStored('draftAttempts', [{ id: id.value, attempt }, ...readAttempts()].slice(0, MAX_ATTEMPTS))
  }

  /**
   * Call this before the form is submitted. If another page has tried to publish the same draft and got no answer, this
   * form continues that attempt, so that the draft is not published twice.
   */
  function resumeAttempt(): void {
    const attempt = id.value ? attemptOf(id.value) : undefined
    if (attempt && attempt.errand.id !== submitGuard().toStored()?.errand.id) submitGuard().resume(attempt)
  }

  /**
   * For the `send` of a new form: publishes it, and deletes its draft. Asks first if the draft may have been published
   * already.
   */
  async function publish<Answer>(send: () => Promise<Answer>): Promise<Answer> {
    leavePublished()
    if (!(await stillExists())) {
      const { confirm } = await modal({
        title: '仍要发布？',
        content: '这份草稿已不在草稿箱，可能已在另一台手机上发布。再发布会多出一份。',
        confirmText: '仍要发布',
        cancelText: '先不发布',
      })
      if (!confirm) throw new Error('[draft] taken elsewhere')
      isTaken = false
      id.value = null
    }
    // Stores each change of the attempt: its idempotency key is added just before the request is sent, and removed
    // after a refusal.
    const unwatch = watch(() => submitGuard().toStored(), storeAttempt, { flush: 'sync', immediate: true })
    const answer = await send().finally(unwatch)
    void remove()
    return answer
  }

  async function remove(): Promise<void> {
    await saving
    if (id.value) {
      setStored('publishedDrafts', [...readPublished(), id.value])
      forgetAttempt(id.value)
      forgetFormsWith(id.value)
    }
    await deletePublished().catch(() => {})
    id.value = null
  }

  return {
    id,
    isDraftLoading,
    open,
    save: saveAndNotify,
    /**
     * Call this when the user returns to the form. Another page may have saved the same draft with other values, so the
     * next save sends it even if nothing has changed here.
     */
    expectChange: () => (saved.draft = ''),
    askToLeave,
    resumeAttempt,
    publish,
  }
}

const MAX_ATTEMPTS = 10
const readAttempts = () => getStored('draftAttempts') || []
const attemptOf = (draftId: Id) =>
  readAttempts().find(({ id }) => String(id) === String(draftId))?.attempt as Attempt | undefined

/**
 * Call this when the user has deleted a draft. Its values must not come back from the phone's storage. A form
 * that is stored there only keeps an unanswered attempt to publish it: if the user fills in the same again, it must not
 * be published twice.
 */
export function forgetDraft(draftId: Id): void {
  forgetAttempt(draftId)
  forgetFormsWith(draftId, { keepAttempts: true })
  emit('draft:deleted', draftId) // to forms that are open below
}

/** Removes the stored attempt to publish this draft. */
function forgetAttempt(draftId: Id): void {
  const others = readAttempts().filter(({ id }) => String(id) !== String(draftId))
  setStored('draftAttempts', others)
}

const readPublished = () => getStored('publishedDrafts') || []
const isPublished = (draftId: Id) => readPublished().some((id) => String(id) === String(draftId))

/**
 * Deletes the drafts of published forms, without showing errors. If that fails, the next form tries again before it
 * looks for drafts. Otherwise the user might publish them again.
 */
async function deletePublished(): Promise<void> {
  const ids = readPublished()
  if (!ids.length) return
  await deleteDrafts(ids, { showError: false, retry: 3 }).catch(nullIfRefused)
  setStored(
    'publishedDrafts',
    readPublished().filter((id) => !ids.includes(id)),
  )
}

/** The content of a draft; null if it can't be read. Old drafts may contain anything. */
function readPayload<Payload extends { form: object }>(payload: unknown): (Payload & { attempt?: Attempt }) | null {
  try {
    const stored = typeof payload === 'string' ? JSON.parse(payload) : payload
    return stored?.form ? stored : null
  } catch {
    return null
  }
}
