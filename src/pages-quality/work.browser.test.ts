/*
 * Checks the entry page, which asks for the account's capabilities and then redirects to one of
 * two home pages. It has to recover from a failed request, and hold back the redirect while
 * another page is on top.
 */
import { expect, it } from 'vitest'
import { back, pageStack, push, relaunch } from '@/platform/pages'
import { startApp } from '../../tests/app'
import { connectDemo, lateAnswer, offline } from '../../tests/demo'
import { expectText, tap, wait } from '../../tests/screen'
import EntryPage from './work.page.vue'

const { signIn } = startApp({ 'pages-quality/work/index': EntryPage })

const ENTRY = '/pages-quality/work/index'
const CAPABILITIES = 'app/quality/capabilities'
const route = () => pageStack().at(-1)?.route

it.each([
  ['08', 'pages-quality/manage/index'],
  ['01', 'pages-quality/home/index'],
])('redirects account %s to %s, even if the first request fails', async (account, home) => {
  const demo = connectDemo(account)
  signIn(demo, account)
  // Only the next request fails, so the retry gets a real answer.
  demo.once(CAPABILITIES, offline)
  await relaunch(ENTRY)
  await tap('重试')
  await expect.poll(route).toBe(home)
})

it('does not redirect a user who has opened another page, until they come back', async () => {
  const demo = connectDemo('08')
  signIn(demo, '08')
  const late = lateAnswer()
  demo.once(CAPABILITIES, late.answer)
  await relaunch(ENTRY)
  await expectText('正在进入检测模块…')
  await push('/pages-quality/trace')
  late.arrive()
  // A redirect that must not happen can't be polled for, so the test gives it time to show up.
  await wait(300)
  expect(route()).toBe('pages-quality/trace')
  await back()
  await expect.poll(route).toBe('pages-quality/manage/index')
})
