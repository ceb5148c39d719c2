import { beforeEach, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { relaunch } from '@/platform/pages'
import { startApp } from '../../tests/app'
import { answering, connectDemo, lateAnswer, offline } from '../../tests/demo'
import { button, expectText, tab, tap } from '../../tests/screen'
import MarketPage from './market.page.vue'

const HISTORY = 'app/market/index/history'

startApp({ 'pages-trade/market/index': MarketPage })

let demo: ReturnType<typeof connectDemo>

beforeEach(async () => {
  demo = connectDemo()
  await relaunch('/pages-trade/market/index')
})

it('draws the index that was chosen last, though an earlier answer comes late', async () => {
  const late = lateAnswer()
  demo.once(HISTORY, () => late.answer(answering([{ indexDate: '2026-01-01', indexValue: 999 }])))
  demo.once(HISTORY, offline)
  await tap(tab('价格指数'))
  await tap('水果指数')
  await tap('指数走势加载失败，点此重试')
  await expectText('按住图表左右滑动，可查看每一期指数')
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

it('shows the prices of an earlier day, and then the latest again', async () => {
  const asked = vi.spyOn(globalThis, 'fetch')
  await tap(/数据日期 20/)
  await expect.element(button('确定')).toBeEnabled()
  await tap(
    page
      .getByRole('dialog')
      .getByText(/^\d+年$/)
      .first(),
  )
  await tap('确定')
  await tap('最新')
  await expect.element(button('最新')).not.toBeInTheDocument()
  const days = asked.mock.calls.flatMap(
    ([request]) => /quoteDate=([\d-]+)/.exec((request as Request).url ?? String(request))?.[1] ?? [],
  )
  expect(days).toHaveLength(1)
})
