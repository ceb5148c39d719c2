import { expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { relaunch } from '@/platform/pages'
import { startApp } from '../../tests/app'
import { answering, connectDemo, offline } from '../../tests/demo'
import DesignedPage from './diy-page.page.vue'

startApp({ 'pages-trade/diy-page/index': DesignedPage })

const PATH = 'app/home/page'
const said = (text: string) => expect.element(page.getByText(text)).toBeVisible()

it('tells a page that has failed to load from one without content for this user', async () => {
  const demo = connectDemo()
  const asked = vi.spyOn(globalThis, 'fetch')
  demo.once(PATH, offline)
  demo.once(PATH, answering({ items: [{ type: 'title', params: { title: '货主专区' }, roles: 'seller' }] }))
  await relaunch('/pages-trade/diy-page/index?pageId=&shopId=301')
  await said('页面加载失败')
  expect(String(new Request(...asked.mock.lastCall!).url)).toMatch(/page\?shopId=301$/)
  await page.getByRole('button', { name: '重试' }).click()
  await said('页面装修中')
})
