import { beforeEach, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { push, relaunch } from '@/platform/pages'
import { tests } from '../../demo-backend/quality/tests'
import { startApp } from '../../tests/app'
import { connectDemo, lateAnswer, offline } from '../../tests/demo'
import ApplyPage from './apply.page.vue'

const { signIn } = startApp({ 'pages-quality/apply/index': ApplyPage })

// It is 5 in the morning: the truck in the sample market came half an hour ago, and shortly after midnight that would
// be yesterday.
beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date().setHours(5), shouldAdvanceTime: true })
  return () => vi.useRealTimers()
})

async function openAs01() {
  const demo = connectDemo()
  signIn(demo, '01')
  await relaunch('/pages/index/index')
  await push('/pages-quality/apply/index')
  return demo
}

const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).last()
const inSheet = (name: string | RegExp) => page.getByRole('dialog').getByRole('button', { name, exact: true }).last()
const row = (name: string) => page.getByRole('group', { name, exact: true })
const field = (name: string) => page.getByRole('textbox', { name, exact: true })

async function changeTo(company: RegExp) {
  await button(/切换/).click()
  await inSheet(company).click()
}

it("requests a test for today's batch, which fills in everything but stall, destination and quantity", async () => {
  const { once, market } = await openAs01()
  tests(market).forEach((test) => (test.issued = true)) // else today's batch already has an open test
  await changeTo(/青垄禾/)
  await row('区号 / 货位').getByRole('button').last().click()
  await inSheet(/A16/).click()
  await button('选批次').click()
  await inSheet(/^PC/).click()
  await expect.element(row('车牌号')).toHaveTextContent('F 5D615')
  await row('销售地').getByRole('button').last().click()
  for (const name of ['河北省', '保定市', '确认']) await inSheet(name).click()

  await button('提交送检').click()
  await expect.element(row('西红柿')).toHaveTextContent('请填写第 1 个样品的抽样基数（斤）')
  await field('西红柿基数').fill('4000')
  await expect.element(row('西红柿')).not.toHaveTextContent('请填写')

  once('app/scan/qrcode', offline)
  await button('提交送检').click()
  await expect.element(page.getByText(/^JC\d+$/)).toBeVisible()
  await expect.element(page.getByRole('img', { name: '二维码' })).toBeVisible()
  await button('继续送检').click()
  await expect.element(field('西红柿基数')).toHaveValue('4000')
})

it('shows the stalls of the chosen company, even if those of another one arrive later', async () => {
  const { once } = await openAs01()
  await expect.element(row('区号 / 货位')).toHaveTextContent('蔬菜区A12档口')
  const late = lateAnswer()
  once('app/quality/stalls', late.answer)
  await changeTo(/青垄禾/)
  await expect.element(row('区号 / 货位')).toHaveTextContent('正在按商户查货位…')
  await changeTo(/秦记/)
  await expect.element(row('区号 / 货位')).toHaveTextContent('蔬菜区A12档口')
  late.arrive()
  await new Promise((resolve) => setTimeout(resolve, 100))
  await expect.element(row('区号 / 货位')).toHaveTextContent('蔬菜区A12档口')
})

it('shows whether a search has failed or found nothing', async () => {
  const { once } = await openAs01()
  await button('选批次').click()
  await page.getByRole('dialog').getByRole('textbox').fill('冀F 9Z999')
  once('app/quality/entry/lookup', offline)
  await inSheet('查询').click()
  await inSheet(/查询失败/).click()
  await expect.element(page.getByText('近 7 天没查到这辆车，关掉弹窗直接填车牌也能送检')).toBeVisible()
})
