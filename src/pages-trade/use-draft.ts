import { inject, onScopeDispose } from 'vue'
import { deleteDrafts, type DraftType, fetchDraft, fetchLatestDraft, saveDraft, type TradeDraft } from '@/api/drafts'
import type { Id } from '@/core/id'
import { modal, toast } from '@/core/ui'
import { actionSheet } from '@/platform/action-sheet'
import { pageStack } from '@/platform/pages'
import { pageFrameKey } from '@/platform/pages/frame'

interface DraftOptions<Kept> {
  bizType: DraftType
  /** What to keep; null while there is nothing worth it. */
  keep: () => (Pick<TradeDraft, 'title' | 'summary' | 'publishTenantCode'> & { payload: Kept }) | null
  restore: (kept: Kept) => unknown
}

/**
 * The drafts of a publish form, which the back end keeps until it is sent. `askToLeave` is for `useForm`.
 */
export function useDraft<Kept extends { form: object }>({ bizType, keep, restore }: DraftOptions<Kept>) {
  let draftId: Id | undefined
  /** The form as the back end has it. */
  let saved = ''
  const formText = () => JSON.stringify(keep()?.payload.form)
  let saving: Promise<boolean> | undefined

  const page = inject(pageFrameKey)
  let isGone = false
  onScopeDispose(() => (isGone = true))

  /** For a new form: restores the draft that was asked for, or offers the latest one. */
  async function open(askedId?: Id): Promise<void> {
    try {
      const draft = await (askedId ? fetchDraft(askedId) : fetchLatestDraft(bizType))
      const kept = draft && readPayload<Kept>(draft.payload)
      if (!kept || isGone || !(askedId || (await offer())) || isGone) return
      restore(kept)
      draftId = draft.draftId
      saved = formText()
      toast(askedId ? '已带入草稿' : '草稿已恢复')
    } catch (error) {
      console.warn('[draft] 草稿没有取到：', error)
    }
  }

  async function offer(): Promise<boolean> {
    const isElsewhere = pageStack().at(-1) !== page
    if (keep() || isElsewhere) return false // he has begun anew
    const { confirm } = await modal({
      title: '继续上次填写？',
      content: '检测到未提交的草稿，是否恢复？',
      confirmText: '继续填写',
      cancelText: '不用了',
      waits: true,
    })
    return confirm
  }

  /** Whether the back end has all of it now. Saves follow one another, so that there is one draft. */
  async function save(): Promise<boolean> {
    while (saving) await saving
    const content = keep()
    const text = formText()
    if (!content || text === saved) return true
    saving = send(content, text).finally(() => (saving = undefined))
    return saving
  }

  async function send(content: NonNullable<ReturnType<typeof keep>>, text: string): Promise<boolean> {
    try {
      const id = await saveDraft({ ...content, bizType, draftId, payload: JSON.stringify(content.payload) })
      draftId = id || draftId
      saved = text
      return true
    } catch (error) {
      console.warn('[draft] 草稿保存失败：', error)
      toast('草稿保存失败，请重试')
      return false
    }
  }

  /** For the button 保存. */
  async function saveAndTell(): Promise<void> {
    if (!keep()) toast('还没有填写内容')
    else if (await save()) toast('已存草稿箱')
  }

  async function askToLeave(): Promise<boolean> {
    if (!keep() || formText() === saved) return true
    const choice = await actionSheet({ items: ['保存草稿并退出', '直接退出'] })
    return choice === 0 ? save() : choice === 1
  }

  /** Once the form has been sent. */
  async function remove(): Promise<void> {
    await saving
    if (draftId) await deleteDrafts([draftId]).catch(() => {})
    draftId = undefined
  }

  return { open, save: saveAndTell, askToLeave, remove }
}

/** Older drafts may hold anything. */
function readPayload<Kept extends { form: object }>(payload: unknown): Kept | null {
  try {
    const kept = typeof payload === 'string' ? JSON.parse(payload) : payload
    return kept?.form ? kept : null
  } catch {
    return null
  }
}
