import { inject, onScopeDispose, ref } from 'vue'
import { type DraftType, fetchDraft, fetchLatestDraft, saveDraft, type TradeDraft } from '@/api/drafts'
import {
  forgetAttempts,
  forgetUnsavedChanges,
  isGivenUp,
  storeUnsavedPart,
  unsavedPartOf,
} from '@/core/form/draft-storage'
import type { Attempt, SubmitGuard } from '@/core/form/submit-guard'
import { deepClone, deepEqual } from '@/core/format/deep-equal'
import { type Id, isSameId } from '@/core/format/id'
import { areKeysValid, createErrand, type Errand, mayHaveArrived } from '@/core/request/errand'
import { failureOf, whileLoading } from '@/core/request/request'
import { activeCompanyCode } from '@/core/session/current-user'
import { modal, toast } from '@/core/ui/feedback'
import { actionSheet } from '@/platform/action-sheet'
import type { PlatformFailure } from '@/platform/failure'
import { type OpenPage, pageStack } from '@/platform/pages'
import { pageFrameKey } from '@/platform/pages/frame'
import { moveEarlierDrafts } from './earlier-drafts'
import { addPublished, deletePublished, fetchLatestUnpublished, isPublished } from './published-drafts'
import { type FoundDraft, readPayload, type SavedPayload } from './saved-payload'

export interface DraftOptions<Form, Payload> {
  bizType: DraftType
  /**
   * The code of the company that publishes; '' for the one that the user acts for. Drafts of other companies are not
   * offered.
   */
  company: (form: Form) => string
  /** The draft to save; null if there is nothing worth saving. */
  toDraft: (form: Form) => (Pick<TradeDraft, 'title' | 'summary'> & { payload: Payload }) | null
  restore: (payload: Payload, form: Form) => unknown
}

interface PublishForm<Form> {
  form: Form
  submitGuard: Pick<SubmitGuard, 'toStored' | 'resume' | 'giveUp' | 'forget'>
  isRestored: boolean
  storeOnPhone: () => void
}

interface OpenForm {
  page?: OpenPage
  /**
   * Whether the form has this draft: no draft is open on two pages. If the first save got no answer, the form learns the
   * id of its draft from here.
   */
  recognises: (draft: FoundDraft) => boolean
  saving: () => Promise<unknown> | undefined
  refresh: () => Promise<void>
  detachDraft: () => void
}

const openForms = new Set<OpenForm>()
const formWith = (draft: FoundDraft) => [...openForms].find(({ recognises }) => recognises(draft))

/** The index in the page stack of the form that is open with this draft; -1 if there is none. */
export const findPageWithDraft = (draft: FoundDraft) => pageStack().findIndex((page) => page === formWith(draft)?.page)

/** Resolves once open forms have saved their drafts. Undefined if none is being saved. */
export function runningSaves(): Promise<unknown> | undefined {
  const saves = [...openForms].flatMap(({ saving }) => saving() ?? [])
  return saves.length ? Promise.all(saves) : undefined
}

/** Updates the form that is open with this draft, in case another phone has saved other values to it. */
export const refreshFormWith = async (draft: FoundDraft) => formWith(draft)?.refresh()

/**
 * For `usePublishForm`: the draft (草稿) of a publish form. The back end has it from the first save until the form is
 * published. `useForm` stores the rest on the phone, after each pause in typing:
 * - `formDrafts`: for one day, the values of a form that was never saved. Once it was, only the id of its draft, so that
 *   the form can offer it after a restart.
 * - `unsavedDrafts`: for one day, the whole content of a draft if anything in it was not saved; for longer, an unanswered
 *   attempt to publish it. The next save also sends this attempt to the back end, for other phones.
 *
 * After publishing, the phone remembers the draft until it is deleted in the back end: see `published-drafts.ts`.
 *
 * `getForm` is a function, because the form is created later.
 */
export function useDraft<Form extends object, Payload extends { form: object }>(
  options: DraftOptions<Form, Payload>,
  getForm: () => PublishForm<Form>,
) {
  moveEarlierDrafts()
  const { bizType } = options
  const toDraft = () => options.toDraft(getForm().form)
  const company = () => options.company(getForm().form) || activeCompanyCode()
  /** The unanswered attempt to publish this draft. Ignores one whose values the user has discarded. */
  function unansweredAttempt(): Attempt | undefined {
    const attempt = getForm().submitGuard.toStored()
    return isGivenUp(attempt) ? undefined : attempt
  }
  /** The id of the draft; null before the first save. After a restart, `useForm` sets the one that it has stored. */
  const id = ref<Id | null>(null)
  /** True while the draft is loading. The form is hidden meanwhile. */
  const isDraftLoading = ref(false)
  /** The form as it was last saved or loaded. Undefined if that is unknown, such as after a save without an answer. */
  let saved: Form | undefined
  const isSaved = () => id.value !== null && deepEqual(getForm().form, saved)
  const unsaved = () => (isSaved() ? undefined : toDraft()?.payload)

  const page = inject(pageFrameKey)
  const openForm = { page, recognises, saving: () => saving, refresh, detachDraft }
  openForms.add(openForm)
  onScopeDispose(() => openForms.delete(openForm))
  const hasLeft = () => !openForms.has(openForm)
  /** A closed form must not store anything: another one may be open in its place. */
  const storeOnPhone = () => hasLeft() || getForm().storeOnPhone()

  /**
   * For all forms that publish something new: restores the draft with this id. Without an id, offers the draft that was
   * open in this form when the app was closed, or the latest one. Does nothing if `useForm` has restored a form that was
   * never saved.
   *
   * `isCopy`: the form starts with the values of an earlier publication. It is offered no draft, but gets its own one
   * back after a restart.
   */
  async function open(requestedId?: Id, { isCopy = false } = {}): Promise<void> {
    const { submitGuard, isRestored } = getForm()
    if (isRestored) return
    // The draft that this form had before a restart. It is not `requestedId` if the user had deleted that one, and then
    // saved the form again.
    const ownId = id.value
    detach()
    if (requestedId || isCopy) return load(ownId ?? requestedId, { showError: !isCopy })

    submitGuard.giveUp() // an empty form must not continue the last attempt; `resume` brings it back with its draft
    const draft = (await findOwn(ownId)) ?? (await findLatest())
    if (draft && (await offer(draft))) resume(draft, '草稿已恢复')
  }

  async function load(draftId: Id | undefined, options: { showError: boolean }): Promise<void> {
    if (!draftId || isPublished({ draftId })) return
    isDraftLoading.value = true
    const draft = await fetchDraft(draftId, options).catch(() => null)
    isDraftLoading.value = false
    resume(draft ?? { draftId }, '已带入草稿')
  }

  /** Resolves to null if neither the back end nor the phone has anything of this draft. */
  async function findOwn(draftId: Id | null): Promise<FoundDraft | null> {
    if (!draftId || isPublished({ draftId })) return null
    const draft = await fetchDraft(draftId, { showError: false }).catch(() => null)
    return draft ?? (unsavedPartOf(draftId).payload ? { draftId } : null)
  }

  async function findLatest(): Promise<FoundDraft | null> {
    const draft = await fetchLatestUnpublished(bizType).catch(() => null)
    const { publishTenantCode } = draft ?? {}
    const isOfOtherCompany = publishTenantCode && company() && String(publishTenantCode) !== String(company())
    return isOfOtherCompany ? null : draft
  }

  /** What the back end and the phone have of a draft. The phone's part is newer. */
  function partsOf({ draftId, payload }: FoundDraft) {
    const fromBackEnd = readPayload(payload) as SavedPayload<Payload> | null
    const { payload: fromPhone, attempt = fromBackEnd?.attempt } = unsavedPartOf(draftId)
    return { fromBackEnd, fromPhone: fromPhone as Payload | undefined, attempt }
  }

  function resume(draft: FoundDraft, success: string): void {
    const { form, submitGuard } = getForm()
    const { fromBackEnd, fromPhone, attempt } = partsOf(draft)
    if (!(fromBackEnd || fromPhone) || hasLeft()) return
    if (fromBackEnd) showSaved(fromBackEnd)
    // Earlier versions of the app only stored the fields that the user had changed.
    if (fromPhone) options.restore({ ...fromPhone, form: { ...fromBackEnd?.form, ...fromPhone.form } }, form)
    if (attempt) submitGuard.resume(attempt)
    id.value = draft.draftId
    key = fromBackEnd?.key
    isReplacement = Boolean(fromBackEnd?.isReplacement)
    storeOnPhone()
    toast(success)
  }

  function showSaved(payload: Payload): void {
    const { form } = getForm()
    options.restore(payload, form)
    saved = deepClone(form)
  }

  /** Shows the draft as it is now, unless the form has values that were not saved. */
  async function refresh(): Promise<void> {
    const draft = isSaved() && (await fetchDraft(id.value!, { showError: false }).catch(() => null))
    const payload = draft && readPayload(draft.payload)
    if (!payload || !isSaved()) return
    showSaved(payload as Payload)
    if (payload.attempt) getForm().submitGuard.resume(payload.attempt)
  }

  async function offer(draft: FoundDraft): Promise<boolean> {
    const isElsewhere = pageStack().at(-1) !== page || findPageWithDraft(draft) >= 0
    const hasBegun = toDraft() !== null
    if (hasBegun || isElsewhere) return false
    const { attempt } = partsOf(draft)
    const { confirm } = await modal({
      title: '继续上次填写？',
      content: attempt
        ? '检测到一份草稿，上次发布没有收到结果，可能已经成功。是否恢复？'
        : '检测到未提交的草稿，是否恢复？',
      confirmText: '继续填写',
      cancelText: '不用了',
      queued: true,
    })
    // If the user declines, the attempt stays with the draft. Without this, the empty form would ask about it, too.
    const { submitGuard } = getForm()
    if (!confirm && attempt?.errand.id === submitGuard.toStored()?.errand.id) submitGuard.forget()
    return confirm
  }

  // ---- saving

  let saving: Promise<boolean> | undefined

  /**
   * Saves the draft if its values have changed, or if an attempt to publish them got no answer. Resolves to false if
   * that has failed. Saves wait for each other, so that they don't create two drafts.
   */
  async function save(): Promise<boolean> {
    while (saving) await saving
    const draft = toDraft()
    if (!draft || (isSaved() && !unansweredAttempt())) return true
    saving = sendDraft(draft).finally(() => (saving = undefined))
    return saving
  }

  /**
   * The first save, until it succeeds. If its answer was lost, the draft may exist already. So the next save repeats the
   * first one, and then sends the current values.
   */
  let creation: { draft: Parameters<typeof saveDraft>[0]; errand: Errand } | undefined
  /** Part of the saved content. The draft is recognised by it as long as its id is unknown. */
  let key: string | undefined

  function recognises({ draftId, payload }: FoundDraft): boolean {
    if (creation && key === readPayload(payload)?.key) {
      id.value = draftId
      creation = undefined
      storeOnPhone()
    }
    return isSameId(id.value, draftId)
  }

  /** For a first save so old that the back end no longer recognises it: looks for the draft that it may have created. */
  async function findCreated(): Promise<void> {
    const latest = await fetchLatestDraft(bizType)
    if (!latest || !recognises(latest)) creation = undefined
  }

  async function sendDraft(content: NonNullable<ReturnType<typeof toDraft>>): Promise<boolean> {
    const sent = deepClone(getForm().form)
    saved = undefined
    const errand = createErrand({ sameValues: true })
    key ??= errand.id
    const payload = JSON.stringify({
      ...content.payload,
      attempt: unansweredAttempt(),
      key,
      isReplacement,
    } satisfies SavedPayload)
    const draft = { ...content, bizType, publishTenantCode: company() || undefined, payload }

    async function create() {
      creation ??= { draft, errand }
      const first = creation
      const newId = await saveDraft(first.draft, first.errand)
      if (creation) id.value = newId // else the draft was found, deleted, published or given up meanwhile
      creation = undefined
      if (id.value && first.draft.payload !== payload) await change()
    }
    const change = () => saveDraft({ ...draft, draftId: id.value! }, createErrand())

    try {
      if (creation && !areKeysValid(creation.errand)) await findCreated()
      await (id.value ? change() : create())
      saved = sent
      return true
    } catch (error) {
      const draftId = id.value
      if (failureOf(error).isRefusal && (await isGone(draftId).catch(() => false)) && id.value === draftId) {
        forgetGone(draftId!)
        isReplacement = true
        return sendDraft(toDraft() ?? content) // the user may have typed on meanwhile
      }
      if (creation && (failureOf(error).isRefusal || !mayHaveArrived(creation.errand))) creation = undefined
      console.warn('[draft] 草稿保存失败：', error)
      if (key) toast('草稿保存失败，请重试') // else the form was published or given up meanwhile
      return false
    } finally {
      storeOnPhone()
    }
  }

  /** For the button 保存. */
  async function saveAndNotify(): Promise<void> {
    if (!toDraft()) toast('还没有填写内容')
    else if (await save()) toast('已存草稿箱')
  }

  async function askToLeave(unconfirmedText: string): Promise<boolean> {
    if (!toDraft() || (!unconfirmedText && isSaved())) return true
    const choice = await actionSheet({ title: unconfirmedText, items: ['保存草稿并退出', '直接退出'] })
    return choice === 0 ? whileLoading('保存中', save) : choice === 1
  }

  // ---- publishing

  /**
   * Whether the back end no longer has the draft, probably because it was published on another phone. Only rejects
   * without a network: the back end's trouble with drafts must not hold up a publication.
   */
  async function isGone(draftId: Id | null): Promise<boolean> {
    if (!draftId) return false
    try {
      return !(await fetchDraft(draftId, { showError: false }))
    } catch (error) {
      if (!(error as Partial<PlatformFailure>).errMsg) return failureOf(error).isRefusal
      toast('网络连接失败，请检查网络后重试')
      throw error
    }
  }

  /** Forgets a draft that is gone. What is on screen stays, like a form that was never saved. */
  function forgetGone(draftId: Id): void {
    storeUnsavedPart(draftId)
    if (id.value === draftId) detach() // else a save has replaced it meanwhile
  }

  /** See `SavedPayload`. */
  let isReplacement = false

  /**
   * For the `send` of a new form: publishes it, and deletes its draft. Asks first if the draft may have been published
   * already.
   */
  async function publish<Answer>(send: () => Promise<Answer>): Promise<Answer> {
    const earlierAttempt = unansweredAttempt() // read now: once the request is out, this function returns the new one
    const draftId = id.value
    const isPublishedElsewhere = await isGone(draftId)
    if (isPublishedElsewhere) {
      saved = undefined // only the phone still has the content
      storeOnPhone()
    }
    if (isPublishedElsewhere || isReplacement) {
      const { confirm } = await modal({
        title: '仍要发布？',
        content: '这份草稿已不在草稿箱，可能已在另一台手机上发布。再发布会多出一份。',
        confirmText: '仍要发布',
        cancelText: '先不发布',
      })
      if (!confirm) throw new Error('[draft] taken elsewhere')
      if (isPublishedElsewhere) forgetGone(draftId!)
      isReplacement = false
    }
    const answer = await send()
    forgetAttempts(earlierAttempt, unansweredAttempt())
    void remove()
    return answer
  }

  async function remove(): Promise<void> {
    const isIdUnknown = Boolean(creation)
    addPublished(id.value, key)
    if (id.value) storeUnsavedPart(id.value)
    detach()
    while (saving) await saving // otherwise it could save the draft again
    await (isIdUnknown ? fetchLatestUnpublished(bizType).catch(() => {}) : deletePublished())
  }

  function detach(): void {
    id.value = null
    key = creation = undefined
    isReplacement = false
  }

  // ---- giving up

  /** The user has given up the form. The draft stays as it was saved. */
  function giveUp(): void {
    if (id.value) forgetUnsavedChanges(id.value)
    detach()
  }

  /** The user has deleted the draft. What is on screen stays, like a form that was never saved. */
  function detachDraft(): void {
    detach()
    storeOnPhone()
  }

  return { id, isDraftLoading, unsaved, open, save: saveAndNotify, askToLeave, publish, giveUp }
}

/**
 * Call this when the user has deleted a draft. Unless its form is open, what was typed into it must not come back from
 * the phone's storage. An unanswered attempt to publish it is still remembered: if the user fills in the same again, it
 * must not be published twice.
 */
export function forgetDraft(draft: FoundDraft): void {
  forgetUnsavedChanges(draft.draftId)
  formWith(draft)?.detachDraft()
}
