import { inject, onScopeDispose, type Ref, ref } from 'vue'
import { deleteDrafts, type DraftType, fetchDraft, fetchLatestDraft, saveDraft, type TradeDraft } from '@/api/drafts'
import { attemptOf, forgetAttempts, takeStoredValues } from '@/core/form/draft-storage'
import type { Attempt, SubmitGuard } from '@/core/form/submit-guard'
import { deepClone, deepEqual } from '@/core/format/deep-equal'
import { type Id, includesId } from '@/core/format/id'
import { createErrand, type Errand } from '@/core/request/errand'
import { failureOf, nullIfRefused } from '@/core/request/request'
import { activeCompanyCode } from '@/core/session/current-user'
import { modal, toast } from '@/core/ui/feedback'
import { actionSheet } from '@/platform/action-sheet'
import { type OpenPage, pageStack } from '@/platform/pages'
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
  restore: (payload: Payload, form: Form) => unknown
}

interface PublishForm<Form> {
  form: Form
  submitGuard: Pick<SubmitGuard, 'toStored' | 'resume' | 'giveUp'>
  isRestored: boolean
  storeDraft: () => void
}

/** The open publish forms, with the ids of their drafts. No draft is open on two pages. */
const openForms = new Set<{ page?: OpenPage; id: Ref<Id | null>; refresh: () => Promise<void> }>()
const formWith = (draftId: Id) => [...openForms].find(({ id }) => String(id.value) === String(draftId))

/** The index in the page stack of the form that is open with this draft; -1 if there is none. */
export const findPageWithDraft = (draftId: Id) => pageStack().findIndex((page) => page === formWith(draftId)?.page)

/** Updates the form that is open with this draft, in case another phone has saved other values to it. */
export const refreshFormWith = (draftId: Id) => formWith(draftId)?.refresh()

/**
 * For `usePublishForm`: the draft (草稿) of a publish form. The back end keeps it until the form is published. The phone
 * stores the rest:
 * - `formDrafts`: the unsaved values of each form, and the id of its draft.
 * - `draftAttempts`: unanswered attempts to publish a draft.
 * - `publishedDrafts`: drafts that were published, but perhaps not deleted yet.
 *
 * `getForm` is a function, because the form is created later.
 */
export function useDraft<Form extends object, Payload extends { form: object }>(
  options: DraftOptions<Form, Payload>,
  getForm: () => PublishForm<Form>,
) {
  const { bizType } = options
  const toDraft = () => options.toDraft(getForm().form)
  const company = () => options.company(getForm().form) || activeCompanyCode()
  const unansweredAttempt = () => getForm().submitGuard.toStored()
  const id = ref<Id | null>(null)
  /** True while the draft is loading. The form is hidden meanwhile. */
  const isDraftLoading = ref(false)
  /** The values that the back end has. Undefined if they are unknown, such as after a save without an answer. */
  let saved: Form | undefined
  const values = () => (id.value === null ? undefined : saved)
  const isSaved = () => deepEqual(getForm().form, values())

  const page = inject(pageFrameKey)
  const openForm = { page, id, refresh }
  openForms.add(openForm)
  onScopeDispose(() => openForms.delete(openForm))
  const hasLeft = () => !openForms.has(openForm)

  /**
   * For all forms that publish something new: restores the draft with this id. Without an id, offers the latest draft.
   * Does nothing if `useForm` has restored unsaved values from the phone.
   *
   * `isCopy`: the form starts with the values of an earlier publication. It is not offered the latest draft, but gets
   * its own one back after a restart.
   */
  async function open(requestedId?: Id, { isCopy = false } = {}): Promise<void> {
    const { form, submitGuard, isRestored, storeDraft } = getForm()
    if (isRestored) return
    const draftId = requestedId ?? (isCopy ? id.value : null)
    id.value = null
    if (isCopy && !draftId) return
    if (!draftId) submitGuard.giveUp() // an empty form must not continue the last attempt
    isDraftLoading.value = Boolean(draftId)
    try {
      await deletePublished().catch(() => {})
      const draft = await (draftId ? fetchDraft(draftId) : fetchLatestDraft(bizType))
      const payload = draft && readPayload<Payload>(draft.payload)
      if (!payload || hasLeft() || isPublished(draft.draftId)) return
      if (!draftId && (!(await offer(draft)) || hasLeft())) return
      const attempt = attemptOf(draft.draftId) ?? payload.attempt
      if (attempt) submitGuard.resume(attempt)
      restore(payload)
      id.value = draft.draftId
      Object.assign(form, takeStoredValues(draft.draftId)) // typed after the last save
      storeDraft()
      toast(requestedId ? '已带入草稿' : '草稿已恢复')
    } catch (error) {
      console.warn('[draft] 草稿没有取到：', error)
    } finally {
      isDraftLoading.value = false
    }
  }

  function restore(payload: Payload): void {
    const { form } = getForm()
    options.restore(payload, form)
    saved = deepClone(form)
  }

  /** Shows the draft as it is now, unless the form has values that were not saved. */
  async function refresh(): Promise<void> {
    const draft = isSaved() && (await fetchDraft(id.value!).catch(() => null))
    const payload = draft && readPayload<Payload>(draft.payload)
    if (payload && isSaved()) restore(payload)
  }

  async function offer({ draftId, publishTenantCode }: TradeDraft): Promise<boolean> {
    const isElsewhere = pageStack().at(-1) !== page || findPageWithDraft(draftId) >= 0
    const isOfOtherCompany = publishTenantCode && company() && String(publishTenantCode) !== String(company())
    const hasBegun = toDraft() !== null
    if (hasBegun || isElsewhere || isOfOtherCompany) return false
    const { confirm } = await modal({
      title: '继续上次填写？',
      content: attemptOf(draftId)
        ? '检测到一份草稿，上次发布没有收到结果，可能已经成功。是否恢复？'
        : '检测到未提交的草稿，是否恢复？',
      confirmText: '继续填写',
      cancelText: '不用了',
      queued: true,
    })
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

  async function sendDraft(content: NonNullable<ReturnType<typeof toDraft>>): Promise<boolean> {
    const sent = deepClone(getForm().form)
    saved = undefined
    const payload = JSON.stringify({ ...content.payload, attempt: unlessGivenUp(unansweredAttempt()) })
    const draft = { ...content, bizType, publishTenantCode: company() || undefined, payload }
    const change = () => saveDraft({ ...draft, draftId: id.value ?? undefined }, createErrand())

    async function create() {
      creation ??= { draft, errand: createErrand({ sameValues: true }) }
      const first = creation
      id.value = await saveDraft(draft, first.errand)
      creation = undefined
      if (first.draft.payload !== payload) await change()
    }

    try {
      if (!id.value) await create()
      else {
        await change().catch(async (error) => {
          if (failureOf(error).isRefusal) await forgetIfGone()
          if (id.value) throw error
          await create()
        })
      }
      saved = sent
      return true
    } catch (error) {
      console.warn('[draft] 草稿保存失败：', error)
      toast('草稿保存失败，请重试')
      return false
    } finally {
      if (!hasLeft()) getForm().storeDraft()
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
    return choice === 0 ? save() : choice === 1
  }

  // ---- publishing

  /**
   * Whether the draft has disappeared from the back end, probably because it was published on another phone. If the
   * user deletes it on this phone, this stays false.
   */
  let isGone = false

  /** Forgets the draft if the back end no longer has it. */
  async function forgetIfGone(): Promise<void> {
    if (!id.value || (await fetchDraft(id.value).catch(nullIfRefused))) return
    id.value = null
    isGone = true
  }

  /**
   * For the `send` of a new form: publishes it, and deletes its draft. Asks first if the draft may have been published
   * already.
   */
  async function publish<Answer>(send: () => Promise<Answer>): Promise<Answer> {
    await forgetIfGone()
    if (isGone) {
      const { confirm } = await modal({
        title: '仍要发布？',
        content: '这份草稿已不在草稿箱，可能已在另一台手机上发布。再发布会多出一份。',
        confirmText: '仍要发布',
        cancelText: '先不发布',
      })
      if (!confirm) throw new Error('[draft] taken elsewhere')
      isGone = false
    }
    const earlierAttempt = id.value ? unlessGivenUp(attemptOf(id.value)) : undefined
    const answer = await send()
    forgetAttempts(earlierAttempt, unansweredAttempt())
    void remove()
    return answer
  }

  async function remove(): Promise<void> {
    await saving
    // A first save without an answer may have created a draft. Sent again, it returns the id.
    if (creation) id.value = await saveDraft(creation.draft, creation.errand).catch(() => null)
    if (id.value) {
      setStored('publishedDrafts', [...readPublished(), id.value])
      takeStoredValues(id.value)
      id.value = null
    }
    await deletePublished().catch(() => {})
  }

  return { id, values, isDraftLoading, open, save: saveAndNotify, askToLeave, publish }
}

/**
 * Call this when the user has deleted a draft. What was typed into it must not come back from the phone's storage. An
 * unanswered attempt to publish it is still remembered: if the user fills in the same again, it must not be published
 * twice.
 */
export function forgetDraft(draftId: Id): void {
  takeStoredValues(draftId)
  const form = formWith(draftId)
  if (form) form.id.value = null
}

/** Leaves out an attempt without values: it comes from a form that the user has given up, not from this draft. */
const unlessGivenUp = (attempt?: Attempt) => (attempt?.words ? attempt : undefined)

const readPublished = () => getStored('publishedDrafts') || []
/** Whether the draft was published from this phone. The request to delete it may not have arrived yet. */
export const isPublished = (draftId: Id) => includesId(readPublished(), draftId)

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
