import { beforeEach, describe, expect, it, onTestFinished, vi } from 'vitest'
import { createApp, effectScope, reactive } from 'vue'
import { deleteDrafts, fetchLatestDraft } from '@/api/drafts'
import { type FormDraft, hasLostAnswer, storeUnsavedPart } from '@/core/form/draft-storage'
import { openFormDraft } from '@/core/form/form-draft'
import { createSubmitGuard } from '@/core/form/submit-guard'
import { beginWrite, createErrand } from '@/core/request/errand'
import { modal, toast } from '@/core/ui/feedback'
import { actionSheet } from '@/platform/action-sheet'
import { type PageFrame, pageFrameKey } from '@/platform/pages/frame'
import { getStored, removeStored, setStored } from '@/platform/storage'
import { draftTitles } from '../../demo-backend/trade/drafts'
import { connectDemo, lateAnswer, lostAnswer, offline, serverError } from '../../tests/demo'
import { forgetDraft, useDraft } from './use-draft'

vi.mock('@/core/ui/feedback', () => ({
  toast: vi.fn(),
  modal: vi.fn(async () => ({ confirm: true })),
  loading: vi.fn(),
  hideLoading: vi.fn(),
}))
vi.mock('@/platform/action-sheet', () => ({ actionSheet: vi.fn() }))
beforeEach(() => void vi.clearAllMocks())

const toasts = () => vi.mocked(toast).mock.calls.flat()

/** A publish form with one field. With `page`, the form is on a page that is not on top. */
function openForm(name = '', page?: object, company = '100101') {
  const form = { name }
  const submitGuard = createSubmitGuard({})
  const phoneDraft = openFormDraft([])
  const setup = () =>
    useDraft(
      {
        bizType: 'product',
        company: () => company,
        toDraft: () => (form.name ? { title: form.name, summary: '', payload: { form: { ...form } } } : null),
        restore: (payload) => Object.assign(form, payload.form),
      },
      () => ({ form, submitGuard, isRestored: Boolean(name), storeOnPhone }),
    )
  function storeOnPhone() {
    const attempt = submitGuard.toStored()
    const draftId = draft.id.value ?? undefined
    phoneDraft.store({ draftId, unsaved: draft.unsaved(), attempt })
  }
  const app = createApp({}).provide(pageFrameKey, page as PageFrame)
  const scope = effectScope()
  onTestFinished(() => scope.stop())
  const draft = app.runWithContext(() => scope.run(setup)!)
  async function publishInVain({ isRefused = false } = {}) {
    const errand = reactive((await submitGuard.errandFor(form))!)
    const deliver = async () => {
      const write = beginWrite(errand, 'POST product', form)
      if (isRefused) write.fail()
      throw { errMsg: 'request:fail' }
    }
    await submitGuard.send(errand, { ...form }, () => draft.publish(deliver)).catch(() => {})
    storeOnPhone()
  }
  return { form, submitGuard, publishInVain, draft }
}

const namesIn = ({ market }: ReturnType<typeof connectDemo>) => draftTitles(market, 101)

it('keeps one draft of a form, offers it next time, and deletes it once the form is sent', async () => {
  const demo = connectDemo('01')
  const { form, draft } = openForm('土豆')
  await draft.save()
  form.name = '荷兰土豆'
  await draft.save()
  expect(namesIn(demo)).toEqual(['荷兰土豆'])

  const next = openForm()
  await next.draft.open()
  expect([next.form.name, toasts().at(-1)]).toEqual(['荷兰土豆', '草稿已恢复'])
  expect(await next.draft.askToLeave('')).toBe(true)
  expect(actionSheet).not.toHaveBeenCalled()
  await next.draft.publish(async () => {})
  await expect.poll(() => namesIn(demo)).toEqual([])
})

it.each([
  { save: 'never arrived', happens: offline },
  { save: 'got no answer', happens: lostAnswer },
])('leaves no draft behind if its first save $save before it was published', async ({ happens }) => {
  const demo = connectDemo('01')
  const { draft } = openForm('土豆')
  demo.once('app/trade/draft/save', happens)
  await draft.save()
  await draft.publish(async () => {})
  const next = openForm()
  await next.draft.open()
  expect(next.form.name).toBe('')
  await expect.poll(() => namesIn(demo)).toEqual([])
})

it('offers no draft of a form that was published while it was being saved', async () => {
  const demo = connectDemo('01')
  const late = lateAnswer()
  demo.once('app/trade/draft/save', late.answer)
  const { draft } = openForm('土豆')
  void draft.save()
  await draft.publish(async () => {})
  const next = openForm()
  const opening = next.draft.open()
  late.arrive()
  await opening
  expect(next.form.name).toBe('')
  await expect.poll(() => namesIn(demo)).toEqual([])
})

it('asks new forms nothing about an unanswered publication once its draft was declined', async () => {
  connectDemo('01')
  const { draft, submitGuard, publishInVain } = openForm('土豆')
  await draft.save()
  await publishInVain()
  const next = openForm()
  next.submitGuard.resume(submitGuard.toStored())
  vi.mocked(modal).mockResolvedValueOnce({ confirm: false, cancel: true, content: '' })
  await next.draft.open()
  expect(next.submitGuard.toStored()).toBeUndefined()
})

it('saves a form again as a new draft if the user has deleted the first one, whose save got no answer', async () => {
  const demo = connectDemo('01')
  const { draft } = openForm('土豆')
  demo.once('app/trade/draft/save', lostAnswer)
  await draft.save()
  const found = (await fetchLatestDraft('product'))!
  await deleteDrafts([found.draftId])
  forgetDraft(found)
  expect(namesIn(demo)).toEqual([])
  await draft.save()
  expect(namesIn(demo)).toEqual(['土豆'])
})

it('never offers a published draft, though the request to delete it was lost', async () => {
  const demo = connectDemo('01')
  const { draft } = openForm('土豆')
  await draft.save()
  demo.once('app/trade/draft/delete', offline)
  await draft.publish(async () => {})
  const next = openForm()
  await next.draft.open()
  expect([next.form.name, namesIn(demo), toasts()]).toEqual(['', [], ['已存草稿箱']])
})

it.each([
  { when: 'at once', saves: false },
  { when: 'after another save', saves: true },
])('asks $when before it publishes a draft that was published on another phone already', async ({ saves }) => {
  const demo = connectDemo('01')
  await openForm('土豆').draft.save()
  const [phone, other] = [openForm(), openForm()]
  await phone.draft.open()
  await other.draft.open()
  const publish = vi.fn(async () => {})
  await other.draft.publish(publish)
  await expect.poll(() => namesIn(demo)).toEqual([])

  phone.form.name = '荷兰土豆'
  if (saves) await phone.draft.save()
  vi.mocked(modal).mockResolvedValueOnce({ confirm: false, cancel: true, content: '' })
  await expect(phone.draft.publish(publish)).rejects.toThrow()
  expect(publish).toHaveBeenCalledOnce()
  await phone.draft.publish(publish)
  expect(publish).toHaveBeenCalledTimes(2)
})

describe('a draft that another phone has published', () => {
  /** The user has changed the form since the other phone published its draft. */
  async function openPublished() {
    const demo = connectDemo('01')
    const { form, draft } = openForm('土豆')
    await draft.save()
    await deleteDrafts([draft.id.value!])
    form.name = '荷兰土豆'
    return { demo, form, draft }
  }

  it('is only published again if the user wants that, though they have saved it again and left', async () => {
    const { draft } = await openPublished()
    await draft.save()
    const next = openForm()
    await next.draft.open(draft.id.value!)
    vi.mocked(modal).mockResolvedValueOnce({ confirm: false, cancel: true, content: '' })
    await expect(next.draft.publish(async () => {})).rejects.toThrow()
  })

  it('is saved again with what the user types meanwhile', async () => {
    const { demo, form, draft } = await openPublished()
    demo.once('app/trade/draft/detail', (send) => {
      form.name = '大蒜'
      return send()
    })
    await draft.save()
    expect(namesIn(demo)).toEqual(['大蒜'])
  })

  it('leaves no draft behind if it is saved again while the user is asked', async () => {
    const { demo, draft } = await openPublished()
    const saving = draft.save()
    vi.mocked(modal).mockImplementationOnce(async () => {
      await saving
      return { confirm: true, cancel: false, content: '' }
    })
    await draft.publish(async () => {})
    await expect.poll(() => namesIn(demo)).toEqual([])
  })
})

it('keeps what was typed into other new forms if the user deletes a draft while it is being saved', async () => {
  const demo = connectDemo('01')
  const { draft, form } = openForm('土豆')
  await draft.save()
  setStored('formDrafts', [{ user: '1', company: '', form: '', depth: 1, along: null, at: Date.now() }])
  const late = lateAnswer()
  demo.once('app/trade/draft/save', late.answer)
  form.name = '荷兰土豆'
  const saving = draft.save()
  forgetDraft({ draftId: draft.id.value! })
  late.arrive()
  await saving
  expect(getStored('formDrafts')).toHaveLength(1)
})

it.each([
  { does: 'has begun to type', name: '大蒜' },
  { does: 'has gone on to another page', name: '', page: {} },
])('offers no draft to a user who $does', async ({ name, page }) => {
  connectDemo('01')
  await openForm('土豆').draft.save()
  const { form, draft } = openForm(name, page)
  await draft.open()
  expect([form.name, vi.mocked(modal).mock.calls]).toEqual([name, []])
})

it('offers what was typed after the last save, even without a network', async () => {
  const demo = connectDemo('01')
  const { form, draft } = openForm('土豆')
  await draft.save()
  form.name = '荷兰土豆'
  const draftId = draft.id.value!
  storeUnsavedPart(draftId, { payload: draft.unsaved() })

  const next = openForm()
  next.draft.id.value = draftId // as `useForm` restores it
  demo.once('app/trade/draft/detail', offline)
  await next.draft.open()
  expect([next.form.name, next.draft.id.value]).toEqual(['荷兰土豆', draftId])
})

it('saves other goods as another draft if the user has emptied the form while the first were being saved', async () => {
  const demo = connectDemo('01')
  const late = lateAnswer()
  demo.once('app/trade/draft/save', late.answer)
  const { form, draft } = openForm('土豆')
  const saving = draft.save()
  draft.giveUp()
  late.arrive()
  await saving
  form.name = '大蒜'
  await draft.save()
  expect(namesIn(demo).sort()).toEqual(['大蒜', '土豆'].sort())
})

it('offers no draft of another company if the form names none', async () => {
  connectDemo('01')
  await openForm('土豆', undefined, '100102').draft.save()
  const { form, draft } = openForm('', undefined, '')
  await draft.open()
  expect(form.name).toBe('')
})

it.each([
  { choice: 0, leaves: true, drafts: ['土豆'] },
  { choice: 1, leaves: true, drafts: [] },
  { choice: null, leaves: false, drafts: [] },
])('leaves the form after choice $choice: $leaves', async ({ choice, leaves, drafts }) => {
  const demo = connectDemo('01')
  vi.mocked(actionSheet).mockResolvedValue(choice)
  expect(await openForm('土豆').draft.askToLeave('')).toBe(leaves)
  expect(namesIn(demo)).toEqual(drafts)
})

it("stays if the draft can't be saved, and waits for a save that is still running", async () => {
  const demo = connectDemo('01')
  vi.mocked(actionSheet).mockResolvedValue(0)
  const { form, draft } = openForm('土豆')
  demo.once('app/trade/draft/save', offline)
  expect([await draft.askToLeave(''), toasts()]).toEqual([false, ['草稿保存失败，请重试']])

  const late = lateAnswer()
  demo.once('app/trade/draft/save', late.answer)
  const saving = draft.save()
  form.name = '荷兰土豆'
  const leaving = draft.askToLeave('')
  late.arrive()
  await saving
  expect([await leaving, namesIn(demo)]).toEqual([true, ['荷兰土豆']])
})

it('saves corrected values if the back end could not store the first ones', async () => {
  const demo = connectDemo('01')
  const { form, draft } = openForm('土豆'.repeat(200))
  demo.once('app/trade/draft/save', async () => Response.json({ code: 500, msg: '系统异常' }))
  await draft.save()
  form.name = '土豆'
  await draft.save()
  expect(namesIn(demo)).toEqual(['土豆'])
})

it('finds the draft of a first save without an answer, even if the back end has forgotten that save', async () => {
  const demo = connectDemo('01')
  const { form, draft } = openForm('土豆')
  demo.once('app/trade/draft/save', lostAnswer)
  await draft.save()
  vi.setSystemTime(Date.now() + 16 * 60_000)
  form.name = '荷兰土豆'
  await draft.save()
  expect(namesIn(demo)).toEqual(['荷兰土豆'])
})

it('saves the first values again if a save of changed ones got no answer', async () => {
  const demo = connectDemo('01')
  const { form, draft } = openForm('土豆')
  await draft.save()
  form.name = '荷兰土豆'
  demo.once('app/trade/draft/save', lostAnswer)
  await draft.save()
  form.name = '土豆'
  await draft.save()
  expect(namesIn(demo)).toEqual(['土豆'])
})

it('saves an unanswered publication with the draft, even if the draft was saved before', async () => {
  connectDemo('01')
  vi.mocked(actionSheet).mockResolvedValue(0)
  const { draft, submitGuard, publishInVain } = openForm('土豆')
  await draft.save()
  await publishInVain()
  await draft.askToLeave(submitGuard.unconfirmedText())
  removeStored('unsavedDrafts') // as on another phone, which only gets the draft from the back end

  const next = openForm()
  await next.draft.open()
  expect(next.submitGuard.unconfirmedText()).toBe(submitGuard.unconfirmedText())
})

it.each([
  { answer: 'nothing', isRefused: false },
  { answer: 'a refusal', isRefused: true },
])('opens a draft as it was saved, and remembers its unanswered publication: $answer', async ({ isRefused }) => {
  connectDemo('01')
  vi.mocked(actionSheet).mockResolvedValue(1)
  const { form, draft, submitGuard, publishInVain } = openForm('土豆')
  await draft.save()
  await publishInVain({ isRefused })
  form.name = '荷兰土豆'
  expect(await draft.askToLeave(submitGuard.unconfirmedText())).toBe(true)

  const next = openForm()
  await next.draft.open(draft.id.value!)
  expect([next.form.name, next.submitGuard.unconfirmedText() !== '']).toEqual(['土豆', !isRefused])
})

it('remembers an unanswered publication that went out while the draft was being saved', async () => {
  const demo = connectDemo('01')
  const late = lateAnswer()
  demo.once('app/trade/draft/save', late.answer)
  const { draft, publishInVain } = openForm('土豆')
  const saving = draft.save()
  await publishInVain()
  late.arrive()
  await saving

  const next = openForm()
  await next.draft.open(draft.id.value!)
  expect(next.submitGuard.unconfirmedText()).not.toBe('')
})

it('remembers an unanswered publication after the back end has refused another one', async () => {
  connectDemo('01')
  vi.mocked(actionSheet).mockResolvedValue(0)
  const { form, draft, publishInVain } = openForm('土豆')
  await draft.save()
  await publishInVain()
  form.name = '荷兰土豆'
  await publishInVain({ isRefused: true })

  const next = openForm()
  await next.draft.open(draft.id.value!)
  expect([next.form.name, next.submitGuard.unconfirmedText() !== '']).toEqual(['荷兰土豆', true])
})

it.each([
  { way: 'after it was sent again', isSame: true },
  { way: 'after other values were published', isSame: false },
])('forgets an unanswered publication on all pages $way', async ({ isSame }) => {
  const demo = connectDemo('01')
  const { draft, submitGuard, publishInVain } = openForm('土豆')
  await draft.save()
  await publishInVain()
  submitGuard.giveUp()
  draft.id.value = null
  openFormDraft(['of another page']).store({ attempt: submitGuard.toStored() })
  expect(hasLostAnswer()).toBe(true)

  const next = openForm()
  await next.draft.open()
  if (!isSame) next.form.name = '荷兰土豆'
  const errand = isSame ? next.submitGuard.toStored()!.errand : createErrand()
  const send = async () => beginWrite(errand, 'POST', {})
  await next.submitGuard.send(errand, next.form, () => next.draft.publish(send))
  await expect.poll(() => namesIn(demo)).toEqual([])
  expect(hasLostAnswer()).toBe(false)
})

it('still remembers an unanswered publication after the user has saved and published something else', async () => {
  connectDemo('01')
  const { draft, submitGuard, publishInVain } = openForm('土豆')
  await draft.save()
  await publishInVain()

  const other = openForm('大蒜')
  other.submitGuard.resume(submitGuard.toStored())
  other.submitGuard.giveUp()
  await other.draft.save()
  const errand = createErrand()
  const send = async () => beginWrite(errand, 'POST', {})
  await other.submitGuard.send(errand, other.form, () => other.draft.publish(send))

  const next = openForm()
  await next.draft.open(draft.id.value!)
  expect(next.submitGuard.unconfirmedText()).not.toBe('')
})

it('keeps what a draft lacks for its user, though somebody else has used the phone meanwhile', async () => {
  const demo = connectDemo('01')
  const { form, draft, publishInVain } = openForm('土豆')
  await draft.save()
  form.name = '荷兰土豆'
  await publishInVain()

  demo.signIn('02')
  const foreign = openForm()
  await foreign.draft.open(draft.id.value!)
  expect([foreign.form.name, hasLostAnswer()]).toEqual(['', false])

  demo.signIn('01')
  const next = openForm()
  await next.draft.open(draft.id.value!)
  expect([next.form.name, next.submitGuard.unconfirmedText() !== '']).toEqual(['荷兰土豆', true])

  expect(hasLostAnswer()).toBe(true)
  vi.setSystemTime(Date.now() + 25 * 3_600_000)
  expect(hasLostAnswer()).toBe(false)
})

it('publishes a saved form though the back end has trouble with drafts, but not without a network', async () => {
  const demo = connectDemo('01')
  const { draft } = openForm('土豆')
  await draft.save()
  demo.once('app/trade/draft/detail', offline)
  await expect(draft.publish(async () => 'published')).rejects.toThrow('request:fail')
  demo.once('app/trade/draft/detail', serverError)
  expect(await draft.publish(async () => 'published')).toBe('published')
  expect(toasts()).toEqual(['已存草稿箱', '网络连接失败，请检查网络后重试'])
})

it('does not replace what the user has begun on the page of a draft', async () => {
  connectDemo('01')
  const { draft } = openForm('土豆')
  await draft.save()
  const afterReload = openForm('大蒜')
  await afterReload.draft.open(draft.id.value!)
  expect([afterReload.form.name, afterReload.draft.id.value]).toEqual(['大蒜', null])
})

it('continues a draft that an earlier version of the app has stored, with its newest values and its attempt', async () => {
  connectDemo('01')
  const { draft, submitGuard, publishInVain } = openForm('土豆')
  await draft.save()
  await publishInVain()
  const attempt = submitGuard.toStored()!
  const [{ draftId: along, ...form }] = getStored('formDrafts') as [{ draftId: number } & FormDraft]
  removeStored('unsavedDrafts')
  const formWith = (name: string) => ({ ...form, along, fields: { before: {}, typed: { name } } })
  setStored('formDrafts', [formWith('土豆'), { ...formWith('荷兰土豆'), depth: 2 }]) // it was open on two pages
  setStored('draftAttempts', [{ id: along, attempt }])

  const next = openForm()
  await next.draft.open()
  expect([next.form.name, next.submitGuard.unconfirmedText() !== '']).toEqual(['荷兰土豆', true])
})

it('keeps what the phone has restored: typed values, and an unanswered publication', async () => {
  connectDemo('01')
  const { draft, submitGuard, publishInVain } = openForm('土豆')
  await draft.save()
  await publishInVain()

  const next = openForm()
  next.submitGuard.resume(submitGuard.toStored())
  await next.draft.open()
  expect(next.submitGuard.unconfirmedText()).not.toBe('')

  const afterReload = openForm('荷兰土豆')
  afterReload.draft.id.value = draft.id.value
  await afterReload.draft.open(draft.id.value!)
  expect(afterReload.form.name).toBe('荷兰土豆')
})
