/*
 * Checks in a browser when the shipper's messages become read: on opening, after a retry, or by
 * hand if the automatic request has failed. `open` covers the usual case, in which the messages
 * load. The answers under test are set before the launch, because the page sends its requests by
 * itself.
 */
import { expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { relaunch } from '@/platform/pages'
import { startApp } from '../../../tests/app'
import { answering, connectDemo, offline } from '../../../tests/demo'
import { button, tap, wait } from '../../../tests/screen'
import MessagePage from './message.page.vue'

const { signIn } = startApp({ 'pages-logistics/merchant/message/index': MessagePage })

/**
 * Locators search anew on each use, so these two can be shared by tests that open the page
 * separately.
 */
const unread = page.getByRole('img', { name: '未读' })
const clear = button('清除未读')

/**
 * `prepare` runs after the sign-in and before the launch. The wait for a message at the end means
 * that callers start with a loaded list.
 */
async function open(prepare = (_demo: ReturnType<typeof connectDemo>) => {}) {
  const demo = connectDemo('06')
  signIn(demo, '06')
  prepare(demo)
  await relaunch('/pages-logistics/merchant/message/index')
  await expect.element(page.getByText('货物已送达，请确认', { exact: true }).first()).toBeVisible()
}

// Doesn't use `open`, which waits for a message, while here the first attempt to load them fails.
it('marks messages as read only once they have loaded', async () => {
  const demo = connectDemo('06')
  signIn(demo, '06')
  const readAll = vi.fn(offline)
  demo.once('app/logistics/message/page', offline)
  demo.once('app/logistics/message/readAll', readAll)
  await relaunch('/pages-logistics/merchant/message/index')
  const retry = button('重试')
  await expect.element(retry).toBeVisible()
  // Gives a premature request time to show up. Without the wait, the check below could pass before
  // it was sent.
  await wait(300)
  expect(readAll).not.toHaveBeenCalled()
  await tap(retry)
  await vi.waitFor(() => expect(readAll).toHaveBeenCalled())
})

// A count of 0 must not keep the page from marking messages that it shows as unread.
it.each([3, 0])('marks all messages as read on opening, also if the back end counts %i', async (count) => {
  await open(({ once }) => once('app/logistics/message/unread', answering({ unread: count })))
  await expect.poll(() => unread.elements().length).toBe(0)
  await expect.element(clear).not.toBeInTheDocument()
})

it('lets the user mark the messages as read if that has failed', async () => {
  await open(({ once }) => once('app/logistics/message/readAll', offline))
  // The three marks have to be still there after the failure, or the tap below would prove
  // nothing.
  await expect.poll(() => unread.elements().length).toBe(3)
  await tap(clear)
  await expect.poll(() => unread.elements().length).toBe(0)
  await expect.element(clear).not.toBeInTheDocument()
})
