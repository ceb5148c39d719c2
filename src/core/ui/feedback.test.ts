/*
 * Exercises dialogs through both outlets: system dialogs, mocked at the platform module, and page
 * hosts made of a stubbed `open`. The current host is module state that outlives a test, so the
 * tests that register one remove it at their end. The first test relies on there being none.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { confirm, modal, registerDialogHost, unregisterDialogHost } from './feedback'

/**
 * `vi.mock` runs before the imports, so the mock it uses has to be created by `vi.hoisted` to
 * exist by then.
 */
const systemModal = vi.hoisted(() => vi.fn())
vi.mock('@/platform/messages', () => ({ systemModal }))

const YES = { confirm: true, cancel: false, content: '' }
const CANCELLED = { confirm: false, cancel: true, content: '' }

afterEach(() => systemModal.mockReset())

it('shows system dialogs one after the other if there is no page, even after a failed one', async () => {
  let fail!: (error: Error) => void
  systemModal.mockReturnValueOnce(new Promise((_, reject) => (fail = reject)))
  systemModal.mockResolvedValueOnce({ confirm: true, cancel: false })
  const answers = [modal({ content: ' 第一问 ' }), modal({ title: ' ', content: '第二问' })]
  // The system dialog opens in a `then` callback, not during the call of `modal`.
  await vi.waitFor(() => expect(systemModal).toHaveBeenCalled())
  expect(systemModal.mock.calls).toEqual([[{ title: '提示', content: '第一问' }]])

  fail(new Error())
  expect(await Promise.all(answers)).toEqual([CANCELLED, YES])
  expect(systemModal).toHaveBeenLastCalledWith({ title: '', content: '第二问' })
})

it('opens the dialog in the page that was shown last, and runs the callbacks before it resolves', async () => {
  const [below, top] = [{ open: vi.fn() }, { open: vi.fn().mockResolvedValue(YES) }]
  registerDialogHost(below)
  registerDialogHost(top)
  // `below` is no longer the current host, so removing it must leave `top` in place.
  unregisterDialogHost(below)
  const calls: string[] = []
  await modal({ title: '问', success: () => calls.push('success'), complete: () => calls.push('complete') })
  expect(calls).toEqual(['success', 'complete'])
  expect(top.open).toHaveBeenCalledWith({ title: '问' })
  expect(await confirm('确定吗？')).toBe(true)

  const fail = vi.fn()
  top.open.mockRejectedValue('no room')
  expect(await modal({ fail })).toEqual(CANCELLED)
  expect(fail).toHaveBeenCalledWith('no room')
  unregisterDialogHost(top)
})

it('queues dialogs that open by themselves, while a dialog after a tap replaces the open one', async () => {
  const answers: ((answer: typeof YES) => void)[] = []
  const host = { open: vi.fn(() => new Promise<typeof YES>((resolve) => answers.push(resolve))) }
  registerDialogHost(host)
  const titles = () => host.open.mock.calls.map(([options]: { title?: string }[]) => options?.title)
  void modal({ title: '删除？' })
  const update = modal({ title: '新版本', queued: true })
  const notice = modal({ title: '公告', queued: true })
  void modal({ title: '放弃？' })
  answers[0]!(CANCELLED)
  // A timer runs after the pending promise callbacks. By then, a queued dialog would have opened
  // if the answer to the replaced dialog had counted as the answer to its successor.
  await new Promise((resolve) => setTimeout(resolve))
  expect(titles()).toEqual(['删除？', '放弃？'])

  answers[1]!(YES)
  await vi.waitFor(() => expect(answers).toHaveLength(3))
  answers[2]!(YES)
  expect(await update).toEqual(YES)
  // Both queued dialogs wake at the same answer. The first opens at once; the second then finds it
  // on screen and waits again.
  await vi.waitFor(() => expect(answers).toHaveLength(4))
  answers[3]!(YES)
  await notice
  expect(titles()).toEqual(['删除？', '放弃？', '新版本', '公告'])
  unregisterDialogHost(host)
})
