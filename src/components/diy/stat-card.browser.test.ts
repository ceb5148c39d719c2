import { expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-vue'
import type { MerchantTradeStat } from '@/api/trade-stats'
import { answering, connectDemo, lateAnswer, offline } from '../../../tests/demo'
import StatCard from './stat-card.vue'
import '@/app/styles/variables.css'
import '@/app/styles/base.css'
import '@/app/styles/elements.css'

const PATH = 'app/trade/stat/merchant'
const period = (name: string) => page.getByRole('button', { name, exact: true })
const sold = (value: number): MerchantTradeStat => ({ metrics: [{ label: '成交额', value }] })

it('never shows the figures of one period under another', async () => {
  const { once } = connectDemo('01')
  once(PATH, answering(sold(111)))
  const card = render(StatCard, { props: { itemData: {} } }).container
  await expect.element(page.getByText('111')).toBeVisible()

  const late = lateAnswer()
  once(PATH, late.answer)
  await period('昨日').click()
  await expect.element(page.getByText('加载中…')).toBeVisible()
  await period('今日').click() // already loaded: no request
  await expect.element(page.getByText('111')).toBeVisible()
  late.arrive()

  once(PATH, offline)
  await period('近 7 天').click()
  await expect.element(period('今日')).toHaveAttribute('aria-pressed', 'true')
  expect(card.textContent).toContain('111')
})

it('offers to try again if no figures could be loaded', async () => {
  const { once } = connectDemo('01')
  once(PATH, offline)
  render(StatCard, { props: { itemData: { params: { range: '7d' } } } })
  once(PATH, answering(sold(777)))
  await page.getByText('点此重试').click()
  await expect.element(page.getByText('777')).toBeVisible()
  await expect.element(period('近 7 天')).toHaveAttribute('aria-pressed', 'true')
})
