/*
 * Opens the designed page in a browser against the demo back end, and checks that a failed load
 * and a page without visible content get different messages.
 */
import { expect, it, vi } from 'vitest'
import { relaunch } from '@/platform/pages'
import { startApp } from '../../tests/app'
import { answering, connectDemo, offline } from '../../tests/demo'
import { expectText, tap } from '../../tests/screen'
import DesignedPage from './diy-page.page.vue'

startApp({ 'pages-trade/diy-page/index': DesignedPage })

const PATH = 'app/home/page'

// The two queued answers are used in order: the first load fails, and 重试 gets a page whose one
// item is for sellers.
it('says whether the page has failed to load or has no content for this user', async () => {
  const demo = connectDemo()
  const asked = vi.spyOn(globalThis, 'fetch')
  demo.once(PATH, offline)
  demo.once(PATH, answering({ items: [{ type: 'title', params: { title: '货主专区' }, roles: 'seller' }] }))
  await relaunch('/pages-trade/diy-page/index?pageId=&shopId=301')
  await expectText('页面加载失败')
  // The empty `pageId` must not be sent, so the query holds the shop alone.
  expect(String(new Request(...asked.mock.lastCall!).url)).toMatch(/page\?shopId=301$/)
  await tap('重试')
  await expectText('页面装修中')
})
