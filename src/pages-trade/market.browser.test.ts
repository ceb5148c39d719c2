import { beforeEach, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { relaunch } from '@/platform/pages'
import { startApp } from '../../tests/app'
import { answering, connectDemo, lateAnswer, offline } from '../../tests/demo'
import MarketPage from './market.page.vue'

const HISTORY = 'app/market/index/history'

startApp({ 'pages-trade/market/index': MarketPage })

let demo: ReturnType<typeof connectDemo>

beforeEach(async () => {
  demo = connectDemo()
  await relaunch('/pages-trade/market/index')
})

const button = (name: string | RegExp) => page.getByRole('button', { name })
const said = (text: string | RegExp) => expect.element(page.getByText(text).first()).toBeVisible()

it('draws the index that was chosen last, though an earlier answer comes late', async () => {
  const late = lateAnswer()
  demo.once(HISTORY, () => late.answer(answering([{ indexDate: '2026-01-01', indexValue: 999 }])))
  demo.once(HISTORY, offline)
  await page.getByRole('tab', { name: '价格指数' }).click()
  await button('水果指数').click()
  await button('指数走势加载失败，点此重试').click()
  await said('按住图表左右滑动，可查看每一期指数')
  late.arrive()
  await expect.element(button(/砂糖橘/)).toBeVisible()
  await expect.element(page.getByText('999.00')).not.toBeInTheDocument()
})

it('updates the date of the prices when the user comes back on the next day', async () => {
  await expect.element(button(/数据日期 20/)).toBeVisible()
  demo.once('app/market/index/latest', answering([{ marketType: 2, indexDate: '2031-05-02', indexValue: 102 }]))
  document.dispatchEvent(new Event('visibilitychange')) // back from another app
  await expect.element(button('数据日期 2031-05-02')).toBeVisible()
})

it('shows an earlier day, and then the latest again', async () => {
  const asked = vi.spyOn(globalThis, 'fetch')
  await button(/数据日期 20/).click()
  await expect.element(button('确定')).toBeEnabled()
  await page
    .getByRole('dialog')
    .getByText(/^\d+年$/)
    .first()
    .click()
  await button('确定').click()
  await button('最新').click()
  await expect.element(button('最新')).not.toBeInTheDocument()
  const days = asked.mock.calls.flatMap(
    ([request]) => /quoteDate=([\d-]+)/.exec((request as Request).url ?? String(request))?.[1] ?? [],
  )
  expect(days).toHaveLength(1)
})
