import { expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { relaunch } from '@/platform/pages'
import { findTest } from '../../../demo-backend/quality/tests'
import { startApp } from '../../../tests/app'
import { connectDemo } from '../../../tests/demo'
import DetailPage from './detail.page.vue'

const { signIn } = startApp({ 'pages-quality/owner/detail': DetailPage })

const button = (name: string) => page.getByRole('button', { name, exact: true })

it('does not approve a result that has changed since the auditor saw it', async () => {
  const demo = connectDemo()
  signIn(demo, '08')
  const test = findTest(demo.market, 7204)
  await relaunch('/pages-quality/owner/detail?testId=7204&mode=manage')
  await button('审核出具').click()
  Object.assign(test, { testResult: '1' })
  Object.assign(test.samples[0]!, { inhibitionRate: 12, detectResult: '1' })

  await button('审核通过').click()
  await expect.element(page.getByText('豇豆 61.4 % 快检筛查不合格 → 豇豆 12 % 快检筛查合格')).toBeVisible()
  expect(test.issued).toBe(false)

  await button('知道了').click()
  await button('审核出具').click()
  await button('审核通过').click()
  await expect.element(button('下载检测报告（PDF）')).toBeVisible()
  expect(test.issued).toBe(true)
})
