/*
 * Checks the bank card page in both of its modes: as a step of the registration, and with
 * `mode=manage` for a user who may change the card. The usual path is to type a number, have it
 * recognized, fill in what that card needs and send it. The tests interrupt this path with late,
 * failed and lost answers, and compare the page with the cards of the member in the demo. Before
 * each test, a user without a card is signed in.
 */
import { beforeEach, expect, it } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { currentPagePath } from '@/core/page/top-page'
import { push, relaunch } from '@/platform/pages'
import { loadLocalDraft } from '@/store/tillpay-drafts'
import { memberOf } from '../../../../demo-backend/tillpay/members'
import { startApp } from '../../../../tests/app'
import { connectDemo, lostAnswer, lateAnswer, offline } from '../../../../tests/demo'
import { button, expectText, field, row, tap } from '../../../../tests/screen'
import DetailPage from '../../bank/detail.page.vue'
import BankPage from '../bank.page.vue'

const STEP = '/pages-tillpay/onboarding/bank'
const MANAGED = `${STEP}?mode=manage`

const { signIn } = startApp({
  'pages-tillpay/onboarding/bank': BankPage,
  'pages-tillpay/bank/detail': DetailPage,
})

let demo: ReturnType<typeof connectDemo>

beforeEach(async () => {
  demo = connectDemo()
  signIn(demo, '31')
  await relaunch('/pages/mine/index')
})

it('asks for the region of the bank if the card needs it, and clears it when the number changes', async () => {
  await push(STEP)
  // Holds back the answer for the first number until another number is in the field. It must not
  // fill in anything for a card that is no longer there.
  const late = lateAnswer()
  demo.once('app/tillpay/bank/recognize', late.answer)
  await field('银行卡账号').fill('9551 8800 0000 0000')
  await userEvent.tab()
  await expectText('正在识别银行卡…')
  await field('银行卡账号').fill('9550880000000000131')
  late.arrive()
  await tap('下一步')
  await expect.element(page.getByRole('alert')).toHaveTextContent('请补充开户地区和支行')
  await expectText('丰屿湾农商银行 · 需补充开户地区')

  await tap('请选择省市')
  for (const name of ['河北省', '保定市', '徐水区', '确认']) await tap(name)
  // One digit less is still a valid length, 18 instead of 19, but another card. The bank came from
  // the number, so it's cleared along with the region.
  await field('银行卡账号').fill('955088000000000013')
  await expect.element(row('开户地区')).not.toBeInTheDocument()
  await expect.element(field('银行名称')).toHaveValue('')
  await tap('下一步')
  await expect.element(page.getByRole('alert')).toHaveTextContent('请补充开户地区和支行')

  // Leaves without sending. The draft brings the number back, and the region is chosen again.
  await relaunch('/pages/mine/index')
  await push(STEP)
  await expect.element(field('银行卡账号')).toHaveValue('955088000000000013')
  await tap('请选择省市')
  for (const name of ['河北省', '保定市', '徐水区', '确认']) await tap(name)
  await tap('下一步')
  await expect.poll(currentPagePath).toBe('/pages-tillpay/onboarding/qualification')
  const [card] = memberOf(demo.market, 131)!.cards
  expect(card).toMatchObject({ cardNo: '955088000000000013', bankName: '丰屿湾农商银行', district: '徐水区' })
  // Once the card is stored, no draft may remain.
  expect(await loadLocalDraft('bank', 'FARMER')).toBeNull()

  await push(STEP)
  await expectText('已绑定收款银行卡')
})

it('refuses a card that does not belong to the chosen bank', async () => {
  await push(STEP)
  await tap(field('银行名称'))
  await tap('冀中惠民银行')
  // The chosen bank stays when the number is typed, because the user picked it. The mismatch is
  // therefore only reported on 下一步.
  await field('银行卡账号').fill('6210880000000000131')
  await tap('下一步')
  await expectText('所选银行与银行卡不一致，请核对')
  // These are 15 digits, one short of the minimum.
  await field('银行卡账号').fill('621188000000000')
  await tap('下一步')
  await expect.element(page.getByRole('alert')).toHaveTextContent('请输入16至19位银行卡账号')
  expect(memberOf(demo.market, 131)!.cards).toEqual([])
})

it.each([
  [STEP, 'app/tillpay/status'],
  [MANAGED, 'app/tillpay/bank/cards'],
] as const)('shows no form on %s until it is known whether there is a card', async (address, path) => {
  signIn(demo, '03')
  // Set twice, so that a second request to the same path fails as well.
  demo.once(path, offline)
  demo.once(path, offline)
  await push(address)
  await expectText(/加载失败/)
  // A form shown now could ask a user who already has a card for another one.
  await expect.element(field('银行卡账号')).not.toBeInTheDocument()
})

it('shows the new card even if the answer was lost', async () => {
  await push(STEP)
  await field('银行卡账号').fill('6211880000000000131')
  // The card is stored although the page gets no answer. The page has to look it up instead of
  // asking for it again.
  demo.once('app/tillpay/bank/cards', lostAnswer)
  await tap('下一步')
  await expect.poll(() => memberOf(demo.market, 131)!.cards.length).toBe(1)
  await expectText('已绑定收款银行卡')
})

it('shows the full number of a card on a tap, and the new card after a change', async () => {
  signIn(demo, '03')
  await push(MANAGED)
  await expectText('**** **** **** 0103')
  await tap('显示完整号码')
  await expectText('6210 8800 0000 0000 103')

  await tap('卡片详情')
  await expectText('130609********103X')
  await tap('显示完整号码')
  await expectText('13060919750101103X')
  await tap('编辑银行卡')
  await field('银行卡账号').fill('6212880000000000777')
  await tap('确认换卡')
  await expectText('**** **** **** 0777')
  // After the change, the page shows the new card instead of the form.
  await expect.element(field('银行卡账号')).not.toBeInTheDocument()
  await expectText(/保定城乡银行/)
})

it('ignores a tap on 取消 while the card is being sent', async () => {
  signIn(demo, '03')
  await push(`${MANAGED}&edit=1`)
  await field('银行卡账号').fill('6212880000000000777')
  // Keeps the submission waiting at the recognition, so that 取消 is tapped while it runs.
  const late = lateAnswer()
  demo.once('app/tillpay/bank/recognize', late.answer)
  await tap('确认换卡')
  // `force` skips the check whether the button can be clicked, which would otherwise wait if it is
  // disabled.
  await button('取消').click({ force: true })
  late.arrive()
  await expectText('**** **** **** 0777')
  await expect.element(page.getByText('放弃修改？')).not.toBeInTheDocument()
})
