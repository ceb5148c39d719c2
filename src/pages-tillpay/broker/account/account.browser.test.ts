/*
 * Runs the broker's account page in a browser and checks how the filter by type and the period
 * work together. The single test goes through one session, so each step relies on the filter and
 * period that the steps before it have left.
 */
import { expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { relaunch } from '@/platform/pages'
import { startApp } from '../../../../tests/app'
import { connectDemo } from '../../../../tests/demo'
import { button, expectText, row, tap } from '../../../../tests/screen'
import BrokerAccount from '../account.page.vue'

const { signIn } = startApp({ 'pages-tillpay/broker/account/index': BrokerAccount })

async function chooseYear(label: string, year: number) {
  await tap(row(label).getByRole('button').first())
  await page.getByRole('combobox', { name: '年' }).selectOptions(String(year))
  await tap('确定')
}

it('combines the filter by type with the chosen period', async () => {
  signIn(connectDemo(), '04')
  await relaunch('/pages-tillpay/broker/account/index')
  await expectText('+2,000.00')

  await tap('自定义')
  await expectText('+2,000.00') // unchanged: 自定义 alone sends no request
  await tap('出账')
  await expectText('暂无资金流水') // no money has gone out today

  // The years are relative to the clock, so the test does not expire.
  const year = new Date().getFullYear()
  await chooseYear('开始', year - 1)
  await tap('查询')
  await expectText('-450.00')
  expect(document.body.textContent).not.toContain('+2,000.00')

  // The period now starts last year and ends the year before that, so it is refused.
  await chooseYear('结束', year - 2)
  await tap('查询')
  await expectText('开始时间不能晚于结束时间')
  // With the refused period still in the form, a tap on another type changes neither the filter
  // nor the rows.
  await tap('入账')
  await expect.element(button('出账')).toHaveAttribute('aria-pressed', 'true')
  await expectText('-450.00')
})
