/*
 * Checks that a statement is confirmed only with the content the user has seen. The test counts
 * the stored confirmations after each step, while the statement changes, the check for changes
 * fails, and an answer gets lost.
 */
import { expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { listStatementConfirmations } from '@/api/settlement'
import { relaunch } from '@/platform/pages'
import { chargesOf } from '../../demo-backend/finance/charges'
import { startApp } from '../../tests/app'
import { connectDemo, lostAnswer, offline } from '../../tests/demo'
import { button, expectText, tap } from '../../tests/screen'
import ReconcilePage from './reconcile.page.vue'

const { signIn } = startApp({ 'pages-settlement/reconcile/index': ReconcilePage })

it('shows a changed statement before confirming it, and confirms it only once', async () => {
  const demo = connectDemo()
  signIn(demo, '02')
  await relaunch('/pages-settlement/reconcile/index')
  await tap('请选择结算单')
  await tap(/· 3,440\.00/)
  await expectText('3,440.00')

  // A late charge is added to the statement.
  chargesOf(demo.market, '100201')[0]!.amount += 4350
  // The page still shows 3,440.00, but the added 4,350 makes it 7,790.00. This tap only reports
  // the change, so there is still one confirmation.
  await tap('确认对账')
  await expectText('结算金额：3,440.00 → 7,790.00')
  await tap('知道了')
  await expectText('7,790.00')
  expect(await listStatementConfirmations()).toHaveLength(1)

  demo.once('app/settlement/settlements', offline)
  await tap('确认对账')
  await expectText('网络异常，没能核对最新内容，请重试')
  expect(await listStatementConfirmations()).toHaveLength(1)

  // The confirmation is stored although its answer never arrives. Tapping again must not add a
  // third one.
  demo.once('app/settlement/confirm', lostAnswer)
  await tap('确认对账')
  await expect.poll(listStatementConfirmations).toHaveLength(2)
  await tap('确认对账')
  await expect.element(page.getByText('已确认', { exact: true }).first()).toBeVisible()
  await expect.element(button('请选择结算单')).toBeVisible()
  expect(await listStatementConfirmations()).toMatchObject([{ amount: 7790 }, {}])
})
