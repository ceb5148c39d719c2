/*
 * Runs the list of pledges and the application form in a browser against the demo back end. The
 * tests act on the screen, and change the demo's data or delay and lose its answers to create
 * situations that a user can't bring about alone. Each test connects its own demo and signs in
 * before it opens a page. Expected figures depend on the demo's data.
 */
import { expect, it } from 'vitest'
import { setViewTenant } from '@/api/finance'
import PledgePage from '@/pages-finance/pledge.page.vue'
import { pageStack, relaunch } from '@/platform/pages'
import { startApp } from '../../../tests/app'
import { answering, connectDemo, lostAnswer, lateAnswer } from '../../../tests/demo'
import { button, expectText, expectToast, field, tap } from '../../../tests/screen'
import ApplyPage from './apply.page.vue'

const { signIn } = startApp({ 'pages-finance/pledge/index': PledgePage, 'pages-finance/pledge/apply': ApplyPage })

it('pledges a warrant, and returns to the list with the new loan', async () => {
  const demo = connectDemo()
  signIn(demo, '06')
  await relaunch('/pages-finance/pledge/index')
  await expectText('1 笔 · 在押 80,000.00')
  await tap('申请质押融资')
  // The product is still missing, so this tap must end in a message and not in a request.
  await tap('提交申请')
  await expectToast('请选择金融产品')
  await tap(/^仓单质押贷/)
  // 40,000 is more than the 39,900 that the warrant allows. After the correction, the 80,000
  // already pledged and the new 30,000 make 110,000.
  await field('质押金额（元）').fill('40000')
  await tap('提交申请')
  await expectText('这张仓单最多可融 ￥39900.00')
  await field('质押金额（元）').fill('30000')
  await tap('提交申请')
  await expectText(/^质押单 ZY\d+ 已进入待审批/)
  await tap('确定')
  await expectText('2 笔 · 在押 110,000.00')
  // One page on the stack means that the form was closed, and the list was not opened a second
  // time.
  expect(pageStack()).toHaveLength(1)
})

it('shows changed terms before it pledges a warrant, and no longer offers one that is gone', async () => {
  const demo = connectDemo()
  signIn(demo, '06')
  const pears = demo.market.warrants.find(({ warrantId }) => warrantId === 6502)!
  await relaunch('/pages-finance/pledge/apply')
  await tap(/^仓单质押贷/)
  // The page has already loaded the old quantity, so the form and the back end now disagree.
  pears.baseQuantity = 20_000 // the other 10,000 were split off into another warrant
  await tap('提交申请')
  await expectText(/仓单数量：30,000 斤 → 20,000 斤\s+可融额度：39,900.00 → 26,600.00/)
  await tap('知道了')
  // The warrant now belongs to another company, so it can neither be pledged nor offered here.
  pears.tenantCode = '100104'
  await tap('提交申请')
  await expectText('该仓单不在库，或已经质押')
  await expectText('暂无可质押仓单')
  expect(demo.market.pledges.filter(({ warrantId }) => warrantId === 6502)).toEqual([])
})

it('keeps the form open after lost answers, and pledges the warrant only once', async () => {
  const demo = connectDemo()
  signIn(demo, '06')
  await relaunch('/pages-finance/pledge/apply')
  await tap(/^仓单质押贷/)
  for (const _ of ['first', 'second']) {
    let isLost = false
    // The flag is set once the lost answer has ended. Without waiting for it, the check of the
    // button could pass before the request has even begun.
    demo.once('app/finance/pledge/apply', (send) => lostAnswer(send).finally(() => (isLost = true)))
    await tap('提交申请')
    await expect.poll(() => isLost).toBe(true)
    await expect.element(button('提交申请')).toBeEnabled()
  }
  await tap('提交申请')
  await expectText('提交已收到，请在「质押融资」看当前状态')
  // Three requests were sent, but they must have created a single pledge.
  expect(demo.market.pledges.filter(({ warrantId }) => warrantId === 6502)).toHaveLength(1)
})

it('restores typed sums only for the warrant that they were typed for', async () => {
  const demo = connectDemo()
  signIn(demo, '06')
  const pears = { warrantNo: 'CD1', cargoName: '皇冠梨', baseQuantity: 20000, valuationPrice: 2 }
  const offer = (warrant: object) =>
    demo.once('app/finance/pledge/options', answering({ warrants: [warrant], products: [] }))
  offer(pears)
  await relaunch('/pages-finance/pledge/apply')
  // A locator looks up its element at each use, so this one also finds the field after the page is
  // opened again.
  const price = field(/^评估单价/)
  await price.fill('1.90')
  offer({ ...pears, warrantNo: 'CD2', cargoName: '红富士苹果' })
  await relaunch('/pages-finance/pledge/apply')
  await tap(/^红富士苹果/)
  await expect.element(price).toHaveValue('')
})

it('never shows figures of one company under the name of another', async () => {
  const demo = connectDemo()
  signIn(demo, '09')
  // Both answers for the first company are held back until the second company is on the screen.
  // This order is the point of the test: arriving late, they must not replace the newer figures.
  const [credit, pledges] = [lateAnswer(), lateAnswer()]
  demo.once('app/finance/credit', credit.answer)
  demo.once('app/finance/pledges', pledges.answer)
  setViewTenant({ code: '100103', name: '明珂鲜果' })
  await relaunch('/pages-finance/pledge/index')
  setViewTenant({ code: '100104', name: '庆岭葱姜蒜' })
  // Waits for the second company's list, so that the answers released next are really the outdated
  // ones.
  await expectText('2 笔 · 在押 0.00')
  credit.arrive()
  pledges.arrive()
  await tap('申请质押融资')
  await expectText('当前为「庆岭葱姜蒜」只读视图，申请请用该企业账号登录')
  await expectText('总额度 100,000.00')
  await expectText('2 笔 · 在押 0.00')
  // Only the company itself may see the documents of its loans.
  expect(button(/^查看融资资料/).elements()).toEqual([])
  await relaunch('/pages-finance/pledge/apply')
  // The page offers the warrants of the user's own company, even while they view another one. So it names that company.
  await expectText(/^当前企业：/)
})
