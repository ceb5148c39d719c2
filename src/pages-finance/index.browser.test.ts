/*
 * Runs the finance home page against the demo back end and checks how it switches between
 * companies. Answers that are held back show whether late figures can end up under the wrong name,
 * and failed requests show how the page recovers.
 */
import { expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { viewTenant } from '@/api/finance'
import { relaunch } from '@/platform/pages'
import { startApp } from '../../tests/app'
import { answering, connectDemo, lateAnswer, offline } from '../../tests/demo'
import { button, dialogButton, expectText, tap } from '../../tests/screen'
import CentrePage from './index.page.vue'

const { user, signIn } = startApp({ 'pages-finance/index': CentrePage })

const SUMMARY = 'app/finance/summary'
const text = (content: string) => page.getByText(content, { exact: true })

async function changeTo(company: RegExp) {
  await tap(/切换企业/)
  await tap(dialogButton(company))
}

it('never shows the figures of one company under the name of another', async () => {
  const demo = connectDemo('09')
  signIn(demo, '09')
  await relaunch('/pages-finance/index')
  await expect.element(text('0.00').first()).toBeVisible()

  // These answers are held until arrive() is called, so the test decides in which order they come
  // in.
  const [apples, garlic] = [lateAnswer(), lateAnswer()]
  demo.once(SUMMARY, apples.answer)
  await changeTo(/保定明珂果业/)
  await expectText('只读')
  // The old company's figures have to go as soon as the switch is made, not when the new ones
  // arrive.
  await expect.element(text('0.00')).not.toBeInTheDocument()

  demo.once(SUMMARY, garlic.answer)
  await changeTo(/庆岭/)
  // This answer belongs to the company that was just left. The page must ignore it and go on
  // showing "—" until the other one arrives.
  apples.arrive()
  await expectText('待还本息 · 待解押 — 笔')
  garlic.arrive()
  await expect.element(text('100,000.00').first()).toBeVisible()
  // The amount that the first company shows when it is viewed again below.
  await expect.element(text('216,453.44')).not.toBeInTheDocument()

  await changeTo(/丰屿湾市场/)
  await expect.element(text('只读')).not.toBeInTheDocument()
  await changeTo(/保定明珂果业/)
  await expectText('216,453.44')
  // Signing out must also reset the viewed company, which lives outside the user's data.
  user.clear()
  expect(viewTenant.value).toBeNull()
})

it('does not switch to a company without a code, and loads the companies again after a failure', async () => {
  const demo = connectDemo()
  user.clear()
  await relaunch('/pages-finance/index')
  // Both requests fail right after the sign-in, so the page starts without figures and without a
  // list of companies.
  demo.once('app/auth/orgs', offline)
  demo.once(SUMMARY, offline)
  signIn(demo, '06')
  await expect.element(text('—').first()).toBeVisible()
  const own = { id: 1, name: '明珂', tenantCode: '100103', current: true }
  // The second company has no tenantCode. Choosing it must leave the user's own company in view.
  demo.once('app/auth/orgs', answering({ list: [own, { id: 2, name: '筹备中的合作社' }] }))
  await tap('当前企业')
  await tap(/筹备中的合作社/)
  await expect.element(button(/明珂 切换企业/)).toBeVisible()
  await expect.element(page.getByText('已切到')).not.toBeInTheDocument()
  expect(viewTenant.value).toBeNull()
})
