import { expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { setViewTenant } from '@/api/finance'
import { listPostloanChecks } from '@/api/finance-support'
import { dayAfter, dayText } from '@/core/format/days'
import { push } from '@/platform/pages'
import { startApp } from '../../../tests/app'
import { connectDemo } from '../../../tests/demo'
import PostloanCheck from './apply.page.vue'

const { signIn } = startApp({ 'pages-finance/postloan/apply': PostloanCheck })

const row = (name: string) => page.getByRole('group', { name, exact: true })

it("shows the viewed company's loans, but sends no report about them", async () => {
  signIn(connectDemo(), '09')
  setViewTenant({ code: '100103', name: '明珂鲜果' })
  await push('/pages-finance/postloan/apply')
  await expect.element(row('当前企业')).toHaveTextContent('明珂鲜果')
  await row('关联融资').getByRole('button').click()
  await page.getByRole('dialog').getByRole('button', { name: '栖霞红富士' }).click()
  await row('经营与回款情况').getByRole('textbox').fill('回款正常')

  await page.getByRole('button', { name: '提交自查' }).click()
  await expect.element(page.getByText('当前为「明珂鲜果」只读视图，申请请用该企业账号登录')).toBeVisible()
  await expect.element(row('经营与回款情况').getByRole('textbox')).toHaveValue('回款正常')
  expect(await listPostloanChecks()).toEqual([])
})

it('moves the date on to today after midnight, unless the user has chosen a day', async () => {
  const passNight = () => {
    vi.setSystemTime(Date.now() + 24 * 3_600_000)
    document.dispatchEvent(new Event('visibilitychange'))
  }
  signIn(connectDemo(), '06')
  await push('/pages-finance/postloan/apply')
  await expect.element(row('检查日期')).toHaveTextContent(dayText())
  passNight()
  await expect.element(row('检查日期')).toHaveTextContent(dayText())

  const tomorrow = dayAfter(1)
  await row('检查日期').getByRole('button').click()
  await page.getByRole('button', { name: '明天' }).click()
  await expect.element(row('检查日期')).toHaveTextContent(tomorrow)
  await row('关联融资').getByRole('button').click()
  await page.getByRole('dialog').getByRole('button', { name: '栖霞红富士' }).click()
  await row('经营与回款情况').getByRole('textbox').fill('回款正常')
  await page.getByRole('button', { name: '提交自查' }).click()
  await expect.element(page.getByText('自查已提交')).toBeVisible()
  await expect.element(row('经营与回款情况').getByRole('textbox')).toHaveValue('')
  passNight()
  passNight()
  await expect.element(row('检查日期')).toHaveTextContent(tomorrow)
})
