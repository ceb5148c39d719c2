import { expect, it } from 'vitest'
import { relaunch } from '@/platform/pages'
import { findTest } from '../../../demo-backend/quality/tests'
import { startApp } from '../../../tests/app'
import { connectDemo } from '../../../tests/demo'
import { button, expectText, tap } from '../../../tests/screen'
import DetailPage from './detail.page.vue'

const { signIn } = startApp({ 'pages-quality/owner/detail': DetailPage })

it('does not approve a result that has changed since the auditor saw it', async () => {
  const demo = connectDemo()
  signIn(demo, '08')
  const test = findTest(demo.market, 7204)
  await relaunch('/pages-quality/owner/detail?testId=7204&mode=manage')
  await tap('审核出具')
  Object.assign(test, { testResult: '1' })
  Object.assign(test.samples[0]!, { inhibitionRate: 12, detectResult: '1' })

  await tap('审核通过')
  await expectText(/豇豆 61\.4 % 快检筛查不合格 → 豇豆 12 % 快检筛查合格/)
  expect(test.issued).toBe(false)

  await tap('知道了')
  await tap('审核出具')
  await tap('审核通过')
  await expect.element(button('下载检测报告（PDF）')).toBeVisible()
  expect(test.issued).toBe(true)
})
