/*
 * Checks the shared unread count against the demo back end: what `refreshUnreadCount` stores after
 * normal, odd, failed and overtaken answers, and what the end of a session does to it. Each test
 * signs in through `start`, which loads a first count, and then changes the session, the messages
 * or the next answer for `PATH`.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { markAllMessagesRead, markMessageRead } from '@/api/messages'
import { clearSession } from '@/core/session/clear-session'
import { OnboardingStatus, setOnboardingStatus } from '@/core/session/onboarding-status'
import { emit } from '@/platform/events'
import { toast } from '@/platform/messages'
import { after, answering, connectDemo, lateAnswer, offline } from '../../tests/demo'
import { messageUnreadCount, refreshUnreadCount } from './unread'

vi.mock('@/platform/messages')

const PATH = 'app/message/unreadCount'

async function start() {
  const demo = connectDemo('01')
  // Above 1, so that one message less is still above 0 and can't be mistaken for the fallback
  // after a failure.
  expect(await refreshUnreadCount()).toBeGreaterThan(1)
  return demo
}

beforeEach(() => {
  // The count lives in the module and outlasts a test. Its listener sets it to 0 on this event.
  emit('fyw:auth:change', { isLogin: false })
})

it('resets the count when the session ends', async () => {
  await start()
  clearSession()
  expect(messageUnreadCount.value).toBe(0)
})

it('ignores an answer for an earlier session', async () => {
  const { once } = await start()
  // The session ends while the request is running, so `isSameSession()` is false and the answer is
  // not stored.
  once(PATH, after(clearSession))
  await refreshUnreadCount()
  expect(messageUnreadCount.value).toBe(0)
})

// `refreshUnreadCount` only turns a missing answer or a failure into 0. The text "7" and the plain
// 7 must have become `{ unread: 7 }` before they reach it.
it.each([
  { answer: 'nothing', reply: answering(null), count: 0 },
  { answer: 'a text', reply: answering({ unread: '7' }), count: 7 },
  { answer: 'a plain number', reply: answering(7), count: 7 },
  { answer: 'no connection', reply: offline, count: 0 },
])('counts $count for $answer, without showing a message', async ({ reply, count }) => {
  const { once } = await start()
  once(PATH, reply)
  expect(await refreshUnreadCount()).toBe(count)
  expect(toast).not.toHaveBeenCalled()
})

it('no longer counts a message once it was read, even while the onboarding is under review', async () => {
  await start()
  const waiting = messageUnreadCount.value
  setOnboardingStatus(OnboardingStatus.PENDING)
  // The demo data must hold 9701 as an unread message, or the count would not drop by one.
  await markMessageRead(9701)
  expect(await refreshUnreadCount()).toBe(waiting - 1)
})

it('counts again if messages were read while the count was loading', async () => {
  const { once } = await start()
  const late = lateAnswer()
  const count = vi.fn(late.answer)
  once(PATH, count)
  const counting = refreshUnreadCount()
  // The first count must be under way before the messages are read. Otherwise it would not be out
  // of date when it arrives.
  await vi.waitFor(() => expect(count).toHaveBeenCalled())
  await markAllMessagesRead()
  await refreshUnreadCount()
  // The older request is answered last, and must not bring back the number from before the
  // reading.
  late.arrive()
  await counting
  expect(messageUnreadCount.value).toBe(0)
})
