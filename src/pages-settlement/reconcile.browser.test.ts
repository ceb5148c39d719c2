import { expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { listStatementConfirmations } from '@/api/settlement'
import { relaunch } from '@/platform/pages'
import { chargesOf } from '../../demo-backend/finance/charges'
import { startApp } from '../../tests/app'
import { connectDemo, cut, offline } from '../../tests/demo'
import ReconcilePage from './reconcile.page.vue'

const { signIn } = startApp({ 'pages-settlement/reconcile/index': ReconcilePage })

const said = (text: string) => expect.element(page.getByText(text, { exact: true }).first()).toBeVisible()
const button = (name: string | RegExp) => page.getByRole('button', { name })

it('shows a changed statement before confirming it, and confirms it only once', async () => {
  const demo = connectDemo()
  signIn(demo, '02')
  await relaunch('/pages-settlement/reconcile/index')
  await button('请选择结算单').click()
  await button(/· 3,440\.00/).click()
  await said('3,440.00')

  // a charge that was booked late
  chargesOf(demo.market, '100201')[0]!.amount += 4350
  await button('确认对账').click()
  await expect.element(page.getByText('结算金额：3,440.00 → 7,790.00')).toBeVisible()
  await button('知道了').click()
  await said('7,790.00')
  expect(await listStatementConfirmations()).toHaveLength(1)

  demo.once('app/settlement/settlements', offline)
  await button('确认对账').click()
  await said('网络异常，没能核对最新内容，请重试')
  expect(await listStatementConfirmations()).toHaveLength(1)

  demo.once('app/settlement/confirm', cut)
  await button('确认对账').click()
  await expect.poll(listStatementConfirmations).toHaveLength(2)
  await button('确认对账').click()
  await said('已确认')
  await expect.element(button('请选择结算单')).toBeVisible()
  expect(await listStatementConfirmations()).toMatchObject([{ amount: 7790 }, {}])
})
