import { beforeEach, expect, it, onTestFinished } from 'vitest'
import { page } from 'vitest/browser'
import { defineComponent, h, ref, vShow, withDirectives } from 'vue'
import { addressList } from '@/api/addresses'
import { currentPagePath } from '@/core/page/top-page'
import { post } from '@/core/request/request'
import { toast } from '@/core/ui/feedback'
import { back, push, relaunch } from '@/platform/pages'
import { useOrgStore } from '@/store/org'
import { signOut } from '@/utils/sign-out'
import { startApp } from '../../../tests/app'
import { connectDemo, lostAnswer, expired, lateAnswer, serverError } from '../../../tests/demo'
import { button, expectText, tap } from '../../../tests/screen'
import { useSubmitCheck } from './control-checks'
import { useForm } from './use-form'
import { isRequired } from './validators'

const FORM = '/pages-trade/order/buy?productId=2001'
const PATH = 'app/shop/address'

const isUploaded = ref(true)
const Picture = defineComponent(() => {
  useSubmitCheck(() => {
    if (!isUploaded.value) toast('照片没有上传')
    return isUploaded.value
  })
  return () => '照片'
})

/** How the form reads the answer. A test replaces it to make the form throw. */
let readAnswer = (answer: unknown): unknown => answer

let leave = (): unknown => push('/pages-trade/order/detail')

/** A form in two steps, with a list of lines, a picture and a bank card. */
const OrderForm = defineComponent(() => {
  const step = ref(1)
  const { form, errors, sending, submit, fillUntouched } = useForm({
    initialValues: { remark: '', cardNo: '', lines: [{ weight: '' }], place: '' },
    rules: {
      remark: [{ test: isRequired, msg: '请填写备注' }],
      lines: [{ test: (lines) => lines.every(({ weight }) => Number(weight) > 0), msg: '请填写重量' }],
    },
    openField: (field) => (step.value = field === 'lines' ? 2 : 1),
    async send({ remark, place }, errand) {
      await addressList({}) // real forms may load something before they write
      return readAnswer(await post(PATH, { addrUsage: 1, detailAddr: place, remark }, { errand }))
    },
    whereToCheck: ['我的订单', '/pages-trade/order/list'],
    success: '已下单',
    leave: () => leave(),
    secrets: ['cardNo'],
  })
  const field = (name: string, record: Record<string, unknown>, key: string) =>
    h('input', {
      'aria-label': name,
      value: record[key],
      onInput: ({ target }: InputEvent) => (record[key] = (target as HTMLInputElement).value),
    })
  return () => [
    withDirectives(h('section', [field('备注', form, 'remark'), field('卡号', form, 'cardNo')]), [
      [vShow, step.value === 1],
    ]),
    withDirectives(
      h(
        'section',
        form.lines.map((line) => field('重量', line, 'weight')),
      ),
      [[vShow, step.value === 2]],
    ),
    field('地点', form, 'place'),
    h(Picture),
    h('p', { role: 'alert' }, errors.value.remark ?? errors.value.lines),
    h('button', { onClick: () => fillUntouched({ place: '北屿村', remark: '默认备注' }) }, '默认地点'),
    h('button', { onClick: () => submit(), 'aria-busy': sending.value }, '下单'),
  ]
})

/** If this is false, the page shows a notice in place of the form. */
const isOnSale = ref(true)
const OrderPage = defineComponent(() => () => (isOnSale.value ? h(OrderForm) : '商品已下架'))

const EditPage = defineComponent(() => {
  const { form, submit } = useForm({
    initialValues: { remark: '' },
    rules: {},
    fetchLatest: () => addressList({}).then(() => ({ remark: '' })),
    send: ({ remark }, errand) => post(PATH, { addrUsage: 1, remark }, { errand }),
    success: '已保存',
  })
  return () => [
    h('input', {
      'aria-label': '备注',
      value: form.remark,
      onInput: ({ target }: InputEvent) => (form.remark = (target as HTMLInputElement).value),
    }),
    h('button', { onClick: () => submit() }, '保存'),
  ]
})

const { user, signIn } = startApp({ 'pages-trade/order/buy': OrderPage, 'pages-user/address/edit': EditPage })

let demo: ReturnType<typeof connectDemo>

beforeEach(async () => {
  demo = connectDemo()
  signIn(demo, '01')
  await relaunch('/pages/index/index')
  localStorage.removeItem('formDrafts') // left by the last test
  ordersBefore = await countOrders()
  await push(FORM)
})

const input = (name: string) => page.getByLabelText(name)
const LOST = /上次提交没有收到结果/
const RECEIVED = '提交已收到，请在「我的订单」看当前状态'

async function fillIn() {
  await input('备注').fill('走东门')
  await input('卡号').fill('6222020000000000001')
  await tap('下单')
  await input('重量').fill('20')
}

it('opens the step with the error, and removes the error once a line is changed', async () => {
  await tap('下单')
  await expect.element(page.getByRole('alert')).toHaveTextContent('请填写备注')
  await input('备注').fill('走东门')
  await tap('下单')
  await expect.element(page.getByRole('alert')).toHaveTextContent('请填写重量')
  await input('重量').fill('20')
  await expect.element(page.getByRole('alert')).toHaveTextContent('')
})

it('is not sent until its picture is uploaded', async () => {
  await fillIn()
  isUploaded.value = false
  await tap('下单')
  await expectText('照片没有上传')
  isUploaded.value = true
  await tap('下单')
  await expectText('已下单')
})

const NO_CONNECTION = '网络连接失败，请检查网络后重试'

async function loseAnswer() {
  demo.once(PATH, lostAnswer)
  await tap('下单')
  await expectText(NO_CONNECTION)
}

/** The test form saves each order as an address, so the addresses are counted. */
const countOrders = async () => (await addressList({})).length
let ordersBefore = 0
const newOrders = async () => (await countOrders()) - ordersBefore

it('sends the same values once, and asks before it sends others after a lost answer', async () => {
  await fillIn()
  await loseAnswer()
  await input('地点').fill('西门')
  await tap('下单')
  await expectText(LOST)
  await expect.element(button('下单')).toHaveAttribute('aria-busy', 'false') // nothing is sent while the question is open
  await tap('取消')
  expect(await newOrders()).toBe(1)

  await input('地点').fill('')
  await tap('下单')
  await expectText(RECEIVED)
  expect(await newOrders()).toBe(1)
})

it('creates a second order if the user confirms it', async () => {
  await fillIn()
  await loseAnswer()
  await input('地点').fill('西门')
  await tap('下单')
  await tap('这是另一份，提交')
  await expectText('已下单')
  expect(await newOrders()).toBe(2)
})

it('warns about a lost answer on leaving, and asks again in the next form', async () => {
  await fillIn()
  await loseAnswer()
  history.back()
  await expectText(LOST)
  await tap('离开')
  await expect.poll(currentPagePath).toBe('/pages/index/index')

  await push(FORM)
  await expect.element(input('备注')).toHaveValue('')
  history.back() // leaves without a question, because nothing was typed
  await expect.poll(currentPagePath).toBe('/pages/index/index')

  await push(FORM)
  await fillIn()
  await tap('下单')
  await tap('去「我的订单」核对')
  await expect.poll(currentPagePath).toBe('/pages-trade/order/list')
  await back()
  await tap('下单')
  await tap('没有找到，重新提交')
  await expectText('已下单')
  expect(await newOrders()).toBe(2)
})

const INTERRUPTIONS = [
  { name: 'a reload', happen: () => relaunch(FORM) }, // only what is stored on the phone survives
  {
    name: 'the end of the session',
    async happen() {
      demo.once(PATH, expired)
      await tap('下单')
      await expect.poll(currentPagePath).toMatch('/pages/login/index')
      signIn(demo, '01')
      await relaunch(FORM)
    },
  },
]

it.each(INTERRUPTIONS)('restores what was typed after $name, but no card number', async ({ happen }) => {
  await fillIn()
  await happen()
  await expect.element(input('备注')).toHaveValue('走东门')
  await expect.element(input('卡号')).toHaveValue('')
  expect(JSON.stringify(localStorage)).not.toContain('6222020000000000001')
})

it('restores typed values only for the company that they were for', async () => {
  await fillIn()
  for (const [tenantCode, typed] of [
    ['100102', ''],
    ['100101', '走东门'],
  ] as const) {
    await push('/pages-message/index/index')
    await useOrgStore().switchTo({ id: tenantCode, tenantCode })
    await back()
    await expect.element(input('备注')).toHaveValue(typed)
  }
})

it.each([
  { answer: '还是那份', remark: '走东门', orders: 1, message: RECEIVED },
  { answer: '新填一份', remark: '', orders: 2, message: '已下单' },
])(
  'asks after a reload whether to repeat the unanswered order: $answer',
  async ({ answer, remark, orders, message }) => {
    await fillIn()
    await loseAnswer()
    await relaunch(FORM)
    await expectText(LOST)
    await tap(answer)
    await expect.element(input('备注')).toHaveValue(remark)
    if (!remark) await fillIn()
    await tap('下单')
    await expectText(message)
    expect(await newOrders()).toBe(orders)
  },
)

it('asks before it sends values that were typed after a lost answer, even if the user calls the order the same', async () => {
  await fillIn()
  await loseAnswer()
  await input('地点').fill('西门')
  await relaunch(FORM)
  await tap('还是那份')
  await tap('下单')
  await expect.element(button('这是另一份，提交')).toBeVisible()
  await tap('取消')
})

it('shows loaded values as they were sent if the user says that it is still the same order', async () => {
  await tap('默认地点')
  await fillIn()
  await loseAnswer()
  await relaunch(FORM)
  await tap('还是那份')
  await expect.element(input('地点')).toHaveValue('北屿村')
})

it('keeps a value that was typed back after a lost answer if the user says that it is still the same order', async () => {
  await fillIn()
  await input('地点').fill('北屿村')
  await loseAnswer()
  await input('地点').fill('')
  await relaunch(FORM)
  await tap('还是那份')
  await expect.element(input('地点')).toHaveValue('')
  await tap('下单')
  await expectText(/再提交会多出一份/)
  await tap('取消')
})

it('warns about a lost answer when a notice replaces the form', async () => {
  await fillIn()
  await loseAnswer()
  isOnSale.value = false
  onTestFinished(() => void (isOnSale.value = true))
  await expectText(LOST)
  await tap('知道了')
})

it('warns about a lost answer when the user signs out', async () => {
  await fillIn()
  await loseAnswer()
  void signOut()
  await expectText(/有一次提交没有收到结果，可能已经成功/)
  await tap('取消')
})

it('asks about a lost answer even if the app was killed while sending', async () => {
  await fillIn()
  demo.once(PATH, lateAnswer().answer)
  await tap('下单')
  await expect.poll(newOrders).toBe(1)
  const drafts = localStorage.getItem('formDrafts')!
  await relaunch('/pages/index/index')
  localStorage.setItem('formDrafts', drafts) // as a killed app would have left them
  await push(FORM)
  await expectText(LOST)
})

it('offers to clear the restored values', async () => {
  await fillIn()
  await relaunch(FORM)
  await tap('清空')
  await expect.element(input('备注')).toHaveValue('')
})

it('keeps typed values apart if the same page is open twice', async () => {
  await fillIn()
  await push('/pages-message/index/index')
  await push(FORM)
  await expect.element(input('备注')).toHaveValue('')
  await input('备注').fill('走西门')
  await back(2)
  await expect.element(input('备注')).toHaveValue('走东门')
})

it.each([
  { name: 'the next user', as: '02', happen: async () => {} },
  { name: 'a user who has signed out', as: '01', happen: () => user.logout() },
  {
    name: 'a user who has discarded it',
    as: '01',
    async happen() {
      history.back()
      await tap('放弃')
      await expect.poll(currentPagePath).toBe('/pages/index/index')
    },
  },
  {
    name: 'a user who has sent it',
    as: '01',
    async happen() {
      await tap('下单')
      await expect.poll(currentPagePath).toBe('/pages-trade/order/detail')
    },
  },
])('is empty for $name', async ({ as, happen }) => {
  await fillIn()
  await happen()
  signIn(demo, as)
  await relaunch(FORM)
  await expect.element(input('备注')).toHaveValue('')
})

it('fills in loaded values only where the user has typed nothing', async () => {
  await input('备注').fill('走东门')
  await tap('默认地点')
  await expect.element(input('地点')).toHaveValue('北屿村')
  await expect.element(input('备注')).toHaveValue('走东门')
})

it('opens the order when the user comes back, if the form was covered while sending', async () => {
  await fillIn()
  const late = lateAnswer()
  demo.once(PATH, late.answer)
  await tap('下单')
  await push('/pages-message/index/index')
  late.arrive()
  await expectText('已下单')
  await back()
  await expect.poll(currentPagePath).toBe('/pages-trade/order/detail')
})

it('stays open after a server error', async () => {
  await fillIn()
  demo.once(PATH, serverError)
  await tap('下单')
  await expectText('服务器繁忙，请稍后重试')
  expect(currentPagePath()).toBe(FORM)
})

it('shows an error if the app itself fails', async () => {
  const readWell = readAnswer
  onTestFinished(() => void (readAnswer = readWell))
  readAnswer = (answer) => (answer as { id: number }).id
  await fillIn()
  await tap('下单')
  await expectText('提交出错了，请稍后重试')
  expect(currentPagePath()).toBe(FORM)
})

it('creates no second order if a step after the answer fails', async () => {
  const leaveWell = leave
  onTestFinished(() => void (leave = leaveWell))
  leave = () => Promise.reject(new Error('no such page'))
  await fillIn()
  for (const message of ['提交已收到', RECEIVED]) {
    await tap('下单')
    await expectText(message)
  }
  expect(await newOrders()).toBe(1)
})

it('keeps the user on the page until an edit is saved', async () => {
  await push('/pages-user/address/edit')
  await input('备注').fill('走东门')
  const late = lateAnswer()
  demo.once(`${PATH}/list`, late.answer) // the request for the record's current values
  await tap('保存')
  history.back()
  await expectText('正在提交，请稍候')
  late.arrive()
  await expectText('已保存')
  history.back()
  await expect.poll(currentPagePath).toBe(FORM)
})

it('saves a draft while the user is still typing', async () => {
  await input('备注').fill('走东门')
  await expect.poll(() => localStorage.getItem('formDrafts')).toContain('走东门')
})

it('removes the draft once the user has seen the success', async () => {
  await fillIn()
  // Looks in the moment in which the message appears. On a slow computer, the form could close before a later look.
  const draftAtSuccess = new Promise((resolve) => {
    const observer = new MutationObserver(() => {
      if (document.body.textContent.includes('已下单')) resolve(localStorage.getItem('formDrafts'))
    })
    observer.observe(document.body, { childList: true, subtree: true })
    onTestFinished(() => observer.disconnect())
  })
  await tap('下单')
  expect(await draftAtSuccess).toContain('走东门')
  await expect.poll(currentPagePath).toBe('/pages-trade/order/detail')
  expect(localStorage.getItem('formDrafts')).toBeNull()
})
