/*
 * Opens the merchant's archive against the demo back end and makes single requests fail, to see
 * which failures leave the loaded archive on the screen.
 */
import { beforeEach, expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { back, push, relaunch } from '@/platform/pages'
import { startApp } from '../../../tests/app'
import { connectDemo, offline, refusing } from '../../../tests/demo'
import { button, expectText, tap } from '../../../tests/screen'
import DetailPage from './detail.page.vue'

const { signIn } = startApp({ 'pages-archive/merchant/detail': DetailPage })

let demo: ReturnType<typeof connectDemo>

beforeEach(async () => {
  demo = connectDemo('08')
  signIn(demo, '08')
  await relaunch('/pages-archive/merchant/search')
})

const ARCHIVE = 'app/archive/merchant/100101'
const stats = page.getByRole('heading', { name: '统计数据' })

/**
 * Showing the detail page again makes it request the archive again, which uses up the answer set
 * with `demo.once`.
 */
async function leaveAndComeBack() {
  await push('/pages-archive/merchant/search')
  await back()
}

it('keeps the archive after a failure, and replaces it with the reason after a refusal', async () => {
  // Only the first request fails, so the tap on 重试 gets the real archive.
  demo.once(ARCHIVE, offline)
  await push('/pages-archive/merchant/detail?tenantCode=100101')
  await tap('重试')
  await expect.element(stats).toBeVisible()

  // A busy system is a passing failure: its message appears, but the archive stays. The refusal
  // further down takes the archive away.
  demo.once(ARCHIVE, refusing('系统繁忙，请稍后再试'))
  await leaveAndComeBack()
  await expectText('系统繁忙，请稍后再试')
  await expect.element(stats).toBeVisible()

  demo.once(ARCHIVE, refusing('无权查看该商户'))
  await leaveAndComeBack()
  await expectText('无权查看该商户')
  await expect.element(stats).not.toBeInTheDocument()
  await expect.element(button('返回').last()).toBeVisible()
})
