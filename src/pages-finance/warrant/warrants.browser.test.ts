/*
 * Runs the warrant list, detail and request pages in a browser against the demo back end. The
 * tests deal with data that arrives late or changes under an open page, and with viewing another
 * company. Each test connects its own demo and signs in before it opens a page.
 */
import { expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { setViewTenant } from '@/api/finance'
import ListPage from '@/pages-finance/warrant.page.vue'
import { push, relaunch } from '@/platform/pages'
import { startApp } from '../../../tests/app'
import { connectDemo, lateAnswer } from '../../../tests/demo'
import { button, dialogButton, expectHeading, expectText, field, row, tap } from '../../../tests/screen'
import DetailPage from './detail.page.vue'
import RequestPage from './request.page.vue'

const { signIn } = startApp({
  'pages-finance/warrant/index': ListPage,
  'pages-finance/warrant/detail/index': DetailPage,
  'pages-finance/warrant/request': RequestPage,
})

it('ignores the counts of an older search, and shows a tapped warrant before it has loaded', async () => {
  const demo = connectDemo('06')
  signIn(demo, '06')
  await relaunch('/pages-finance/warrant/index')
  const all = button(/全部/)
  await expect.element(all).toHaveTextContent('全部 2')

  // Holds back one answer, so the search for 皇冠梨 is still pending when the next search has already
  // been answered.
  const pears = lateAnswer()
  demo.once('app/finance/warrants', pears.answer)
  await page.getByRole('textbox').fill('皇冠梨')
  await tap('搜索')
  await page.getByRole('textbox').fill('没有的')
  await tap('搜索')
  await expectText('（换个关键词试试）')
  pears.arrive()
  await tap(page.getByRole('textbox')) // gives the late answer time to arrive
  // The late count of the pears must not appear beside the result of the newer search, which found
  // nothing.
  await expect.element(all).toHaveTextContent(/^全部$/)
  await page.getByRole('textbox').fill('富士')

  // While this answer is held back, the heading can only come from what the list already knew
  // about the warrant.
  const detail = lateAnswer()
  demo.once('app/finance/warrant', detail.answer)
  await tap(/^仓单 CD/)
  await expectHeading('栖霞红富士')
  await expect.element(page.getByText('基本信息')).not.toBeInTheDocument()
  detail.arrive()
  await expectText('40,000 斤 · 冻结 40,000')
})

it('no longer offers a warrant that now belongs to another company', async () => {
  const demo = connectDemo('06')
  signIn(demo, '06')
  await relaunch('/pages-finance/warrant/request')
  const warrant = row('仓单')
  const quantity = field('数量')
  await quantity.fill('15000')
  await tap(warrant.getByRole('button'))
  await tap(dialogButton(/皇冠梨/))
  // The warrant changes its company after it has been chosen, so the choice on the screen is out
  // of date when the form is submitted.
  demo.market.warrants.find(({ warrantId }) => warrantId === 6502)!.tenantCode = '100104'
  await field('说明').fill('分批出货')
  await tap('提交申请')
  await expectText('仓单不存在或不属于本企业')
  await tap(warrant.getByRole('button'))
  await expect.element(dialogButton(/栖霞红富士/)).toBeVisible()
  await expect.element(dialogButton(/皇冠梨/)).not.toBeInTheDocument()
  // The refused request and the reopened picker leave the typed quantity alone; it goes once a
  // different warrant is chosen.
  await expect.element(quantity).toHaveValue('15000')
  await tap(dialogButton(/栖霞红富士/))
  await expect.element(quantity).toHaveValue('') // the quantity was typed for the pears
})

it('sends no request for a company that the user only views', async () => {
  const demo = connectDemo('09')
  signIn(demo, '09')
  setViewTenant({ code: '100103', name: '明珂鲜果' })
  await push('/pages-finance/warrant/request')
  await tap('提交申请')
  // No warrant has been chosen yet, but the notice about the read-only view takes precedence over
  // that error.
  await expectText(/当前为「明珂鲜果」只读视图/)
  await expect.element(page.getByText(/^当前企业：/)).not.toBeInTheDocument()

  const warrant = row('仓单')
  await tap(warrant.getByRole('button'))
  await tap(dialogButton(/皇冠梨/))
  await expect.element(warrant).toHaveTextContent(/CD\d{8}502/)
  await relaunch('/pages-finance/warrant/index')
  // Ending the view must also drop the warrant that was chosen in it, so the form asks for one
  // again.
  setViewTenant(null)
  await push('/pages-finance/warrant/request')
  await tap('提交申请')
  await expect.element(warrant).toHaveTextContent('请选择仓单')
})
