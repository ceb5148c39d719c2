import { expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { setViewTenant } from '@/api/finance'
import { listPostloanChecks } from '@/api/finance-support'
import { push } from '@/platform/pages'
import { startApp } from '../../../tests/app'
import { connectDemo } from '../../../tests/demo'
import PostloanCheck from './apply.vue'

const { signIn } = startApp({ 'pages-finance/postloan/apply': PostloanCheck })

it("offers the viewed company's loans under its own name, and files nothing about them", async () => {
  signIn(connectDemo(), '09')
  setViewTenant({ code: '100103', name: '明珂鲜果' })
  await push('/pages-finance/postloan/apply')
  const row = (name: string) => page.getByRole('group', { name, exact: true })
  await expect.element(row('当前企业')).toHaveTextContent('明珂鲜果')
  await row('关联融资').getByRole('button').click()
  await page.getByRole('dialog').getByRole('button', { name: '栖霞红富士' }).click()
  await row('经营与回款情况').getByRole('textbox').fill('回款正常')

  await page.getByRole('button', { name: '提交自查' }).click()
  await expect.element(page.getByText('当前为「明珂鲜果」只读视图，申请请用该企业账号登录')).toBeVisible()
  await expect.element(row('经营与回款情况').getByRole('textbox')).toHaveValue('回款正常')
  expect(await listPostloanChecks()).toEqual([])
})
