/*
 * Checks how the two parties sign a contract and change its terms, with the page in a browser and
 * a demo back end behind it. The tests share one contract, which `lease()` reads from the market
 * and `CONTRACT` opens. User 26 is signed in before each test, and tests of the lessor's side sign
 * in user 22 instead. `changeTerms` plays a colleague who edits the contract while the page still
 * shows the old terms.
 */
import { beforeEach, expect, it } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { relaunch } from '@/platform/pages'
import { useOrgStore } from '@/store/org'
import { changeTerms, leases } from '../../../../demo-backend/warehouse/leases'
import { startApp } from '../../../../tests/app'
import { connectDemo, lostAnswer } from '../../../../tests/demo'
import { button, expectText, field, row, tap } from '../../../../tests/screen'
import SignPage from './sign.page.vue'

const { signIn } = startApp({ 'pages-logistics/warehouse/lease/sign': SignPage })

const CONTRACT = '/pages-logistics/warehouse/lease/sign?leaseId=6710'
let demo: ReturnType<typeof connectDemo>

beforeEach(() => {
  demo = connectDemo('26')
  signIn(demo, '26')
})

/**
 * A function, because `demo` is replaced before each test, and because tests compare the lease
 * before and after a change.
 */
const lease = () => leases(demo.market).find(({ leaseId }) => leaseId === 6710)!

it('shows terms that have just changed, and signs only after the user has seen them', async () => {
  await relaunch(CONTRACT)
  await tap('签署合同')
  await page.getByPlaceholder(/请输入登录密码/).fill('fyw123456')
  // The page still shows 5000 when the user confirms, so it has to notice the new rent before it
  // signs.
  changeTerms(demo.market, lease(), { rentAmount: 6000 })
  await userEvent.keyboard('{Enter}') // not by a tap: so soon after the sheet has opened, it would be ignored
  await expectText('租金：5000 元/月 → 6000 元/月')
  expect(lease().signatures).toEqual([])

  await tap('知道了')
  // The sheet is still open and the password is not typed again. Now that the user has seen 6000,
  // the same confirmation signs.
  await tap('确认签署')
  await expect.element(page.getByText('你已签署，等对方签署', { exact: true }).first()).toBeVisible()
  expect(lease().signatures).toHaveLength(1)
})

it('tells the lessor that a change has removed the signatures', async () => {
  signIn(demo, '22')
  await relaunch(CONTRACT)
  await tap('修改金额')
  await field('租金').fill('5200')
  await tap('半年付')
  await tap('确定')
  await expectText('合同内容已变更，需要双方重新签署后生效。')
  await tap('确定')
  await expectText('5200 元/月')
  await expectText('待双方签署')

  await tap('修改租期')
  await tap(row('起始日').getByRole('button'))
  await tap('明天')
  // The date picker has to be gone before the next tap, which is meant for the sheet beneath it.
  await expect.element(page.getByRole('dialog', { name: '选择日期' })).not.toBeInTheDocument()
  await tap('确定')
  await expectText('租期已修改') // only a toast: the signatures were already removed
})

it('tells the lessor that the signatures are gone, though the answer to the change was lost', async () => {
  signIn(demo, '22')
  await relaunch(CONTRACT)
  await tap('修改金额')
  await field('租金').fill('5200')
  // The change is saved and the signatures are removed, but the page sees a network error. On the
  // second attempt the terms are already set, so the dialog can appear only because the signer
  // known at opening is missing from the latest contract.
  demo.once('app/warehouse/lease/sign/fee', lostAnswer)
  await tap('确定')
  await expectText('网络连接失败，请检查网络后重试')
  await tap('确定')
  await expectText('合同内容已变更，需要双方重新签署后生效。')
})

it('keeps the rent that a colleague has just changed', async () => {
  signIn(demo, '22')
  await relaunch(CONTRACT)
  await tap('修改金额')
  await field('押金').fill('3000')
  // The user has edited the deposit and the colleague the rent. The first 确定 stops for a check and
  // puts 6000 into the untouched rent field. The second saves both changes.
  changeTerms(demo.market, lease(), { rentAmount: 6000 })
  await tap('确定')
  await expectText('刚被改过，请核对')
  await expect.element(field('租金')).toHaveValue('6000')
  await tap('确定')
  await expectText('6000 元/月')
  expect(lease()).toMatchObject({ rentAmount: 6000, depositAmount: 3000 })
})

it('never uses a typed rent for another rent period', async () => {
  const rent = row('租金')
  signIn(demo, '22')
  await relaunch(CONTRACT)
  await tap('修改金额')
  await rent.getByRole('textbox').fill('60000')
  await tap('元/年')
  changeTerms(demo.market, lease(), { rentAmount: 5200 })
  await tap('确定')
  // The typed 60000 belongs to 元/年, so the colleague's amount is shown beside it with its own
  // unit, not mixed with it.
  await expect.element(rent).toHaveTextContent('现有 5200元/月')
  await tap('确定')
  await expectText('合同内容已变更，需要双方重新签署后生效。') // the colleague's change has removed the signatures
  await tap('确定')
  await expectText('60000 元/年')

  await tap('修改金额')
  await rent.getByRole('textbox').fill('66000')
  // This time the colleague has also changed the rent period. 66000 a year must not become 66000 a
  // month, so the field takes 5000 and the typed amount is merely mentioned.
  changeTerms(demo.market, lease(), { rentAmount: 5000, rentUnit: 1 })
  await tap('确定')
  await expect.element(rent).toHaveTextContent('刚被改过，你填的是「66000」元/年')
  await expect.element(rent.getByRole('textbox')).toHaveValue('5000')
})

it('keeps the signatures if the saved terms are the same', async () => {
  signIn(demo, '22')
  await relaunch(CONTRACT)
  await tap('修改金额')
  // Nothing was edited, so the page has to report success without saving, which would remove the
  // signature.
  await tap('确定')
  await expectText('已保存')
  expect(lease().signatures).toHaveLength(1)
})

it('saves an empty deposit as 0', async () => {
  signIn(demo, '22')
  // The deposit field is empty both for a missing deposit and for 0. Still, this counts as a
  // change, because the terms read 未填 before and 不收押金 afterwards.
  lease().depositAmount = undefined
  await relaunch(CONTRACT)
  await tap('修改金额')
  await tap('确定')
  await expectText('不收押金')
  expect(lease().depositAmount).toBe(0)
})

it('shows the current company if another company of the user has to sign', async () => {
  // Makes the other company of user 01 the lessee, so that the current one is not a party.
  lease().lesseeTenantCode = '100102'
  signIn(demo, '01')
  await relaunch(CONTRACT)
  await expectText('你不是签约方')
  await expectText(/^当前企业：.*秦记/)
  await useOrgStore().switchTo({ id: '100102', tenantCode: '100102' })
  await relaunch(CONTRACT)
  await expect.element(button('签署合同')).toBeEnabled()
  // Checked once the button is enabled, so the line is missing because the company is right, not
  // because the page is still loading.
  await expect.element(page.getByText(/^当前企业/)).not.toBeInTheDocument()
})
