import { expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { relaunch } from '@/platform/pages'
import { startApp } from '../../../../tests/app'
import { connectDemo } from '../../../../tests/demo'
import BrokerAccount from '../account.page.vue'

const { signIn } = startApp({ 'pages-tillpay/broker/account/index': BrokerAccount })

const button = (name: string) => page.getByRole('button', { name, exact: true })
const sees = (text: string) => expect.element(page.getByText(text, { exact: true }).first()).toBeVisible()

async function chooseYear(row: string, year: number) {
  await page.getByRole('group', { name: row }).getByRole('button').first().click()
  await page.getByRole('combobox', { name: '年' }).selectOptions(String(year))
  await button('确定').click()
}

it('combines the filter by type with the chosen period', async () => {
  signIn(connectDemo(), '04')
  await relaunch('/pages-tillpay/broker/account/index')
  await sees('+2,000.00')

  await button('自定义').click()
  await sees('+2,000.00') // no request yet
  await button('出账').click()
  await sees('暂无资金流水') // there are none today

  const year = new Date().getFullYear()
  await chooseYear('开始', year - 1)
  await button('查询').click()
  await sees('-450.00')
  expect(document.body.textContent).not.toContain('+2,000.00')

  await chooseYear('结束', year - 2)
  await button('查询').click()
  await sees('开始时间不能晚于结束时间')
  await button('入账').click()
  await expect.element(button('出账')).toHaveAttribute('aria-pressed', 'true')
  await sees('-450.00')
})
