import { expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { setViewTenant } from '@/api/finance'
import { push, relaunch } from '@/platform/pages'
import { startApp } from '../../../tests/app'
import { connectDemo, lateAnswer } from '../../../tests/demo'
import DetailPage from './detail.page.vue'
import ListPage from '@/pages-finance/warrant.page.vue'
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
  const all = page.getByRole('button', { name: '全部' })
  await expect.element(all).toHaveTextContent('全部 2')

  const pears = lateAnswer()
  demo.once('app/finance/warrants', pears.answer)
  await page.getByRole('textbox').fill('皇冠梨')
  await page.getByRole('button', { name: '搜索' }).click()
  await page.getByRole('textbox').fill('没有的')
  await page.getByRole('button', { name: '搜索' }).click()
  await expect.element(page.getByText('（换个关键词试试）')).toBeVisible()
  pears.arrive()
  await page.getByRole('textbox').click() // gives the late answer time to arrive
  await expect.element(all).toHaveTextContent(/^全部$/)
  await page.getByRole('textbox').fill('富士')

  const detail = lateAnswer()
  demo.once('app/finance/warrant', detail.answer)
  await page.getByRole('button', { name: /^仓单 CD/ }).click()
  await expect.element(page.getByRole('heading', { name: '栖霞红富士' })).toBeVisible()
  await expect.element(page.getByText('基本信息')).not.toBeInTheDocument()
  detail.arrive()
  await expect.element(page.getByText('40,000 斤 · 冻结 40,000')).toBeVisible()
})

it('no longer offers a warrant that now belongs to another company', async () => {
  const demo = connectDemo('06')
  signIn(demo, '06')
  await relaunch('/pages-finance/warrant/request')
  const warrant = page.getByRole('group', { name: '仓单', exact: true })
  const choose = (name: string) => page.getByRole('dialog').getByRole('button', { name })
  const quantity = page.getByRole('group', { name: '数量' }).getByRole('textbox')
  await quantity.fill('15000')
  await warrant.getByRole('button').click()
  await choose('皇冠梨').click()
  demo.market.warrants.find(({ warrantId }) => warrantId === 6502)!.tenantCode = '100104'
  await page.getByRole('group', { name: '说明' }).getByRole('textbox').fill('分批出货')
  await page.getByRole('button', { name: '提交申请' }).click()
  await expect.element(page.getByText('仓单不存在或不属于本企业')).toBeVisible()
  await warrant.getByRole('button').click()
  await expect.element(choose('栖霞红富士')).toBeVisible()
  await expect.element(choose('皇冠梨')).not.toBeInTheDocument()
  await expect.element(quantity).toHaveValue('15000')
  await choose('栖霞红富士').click()
  await expect.element(quantity).toHaveValue('') // the quantity was typed for the pears
})

it('sends no request for a company that the user only views', async () => {
  const demo = connectDemo('09')
  signIn(demo, '09')
  setViewTenant({ code: '100103', name: '明珂鲜果' })
  await push('/pages-finance/warrant/request')
  await page.getByRole('button', { name: '提交申请' }).click()
  await expect.element(page.getByText('当前为「明珂鲜果」只读视图')).toBeVisible()
  await expect.element(page.getByText(/^当前企业：/)).not.toBeInTheDocument()

  const warrant = page.getByRole('group', { name: '仓单', exact: true })
  await warrant.getByRole('button').click()
  await page.getByRole('dialog').getByRole('button', { name: '皇冠梨' }).click()
  await expect.element(warrant).toHaveTextContent(/CD\d{8}502/)
  await relaunch('/pages-finance/warrant/index')
  setViewTenant(null)
  await push('/pages-finance/warrant/request')
  await page.getByRole('button', { name: '提交申请' }).click()
  await expect.element(warrant).toHaveTextContent('请选择仓单')
})
