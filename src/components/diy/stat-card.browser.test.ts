/*
 * Runs the statistics card in a browser with answers that come late or fail, and checks that its
 * figures belong to the pressed period button.
 */
import { expect, it } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page } from 'vitest/browser'
import type { MerchantTradeStat } from '@/api/trade-stats'
import { answering, connectDemo, lateAnswer, offline } from '../../../tests/demo'
import { button, expectText, tap } from '../../../tests/screen'
import StatCard from './stat-card.vue'
import '@/app/styles/variables.css'
import '@/app/styles/base.css'
import '@/app/styles/elements.css'

const PATH = 'app/trade/stat/merchant'
const sold = (value: number): MerchantTradeStat => ({ metrics: [{ label: '成交额', value }] })

it('never shows the figures of one period under another', async () => {
  const { once } = connectDemo('01')
  once(PATH, answering(sold(111)))
  const card = render(StatCard, { props: { itemData: {} } }).container
  await expectText('111')

  // The answer for 昨日 is held back until 今日 is shown again, so it arrives for a period that is no
  // longer chosen.
  const late = lateAnswer()
  once(PATH, late.answer)
  await tap('昨日')
  await expectText('加载中…')
  await tap('今日') // already loaded: no request
  await expectText('111')
  late.arrive()

  // When 近 7 天 fails, the card goes back to 今日 and its 111.
  once(PATH, offline)
  await tap('近 7 天')
  await expect.element(button('今日')).toHaveAttribute('aria-pressed', 'true')
  expect(card.textContent).toContain('111')
})

it('offers to try again if no figures could be loaded', async () => {
  const { once } = connectDemo('01')
  once(PATH, offline)
  // `range: '7d'` makes 近 7 天 the initial period, which must still be chosen after the failure and
  // the retry.
  render(StatCard, { props: { itemData: { params: { range: '7d' } } } })
  once(PATH, answering(sold(777)))
  await tap(page.getByText('点此重试'))
  await expectText('777')
  await expect.element(button('近 7 天')).toHaveAttribute('aria-pressed', 'true')
})
