/*
 * Runs the app's own API functions against the demo back end and follows whole stories: an order
 * from draft to invoice, the registration of a broker, and the repair of rejected and failed
 * orders. Each test connects its own demo and changes sides with signIn, so a call acts for
 * whoever signed in last. Payments and invoices arrive later by the clock, which the tests move by
 * hand. The steps within a test build on each other and can't be reordered.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { fetchMessagePage } from '@/api/messages'
import {
  fetchFarmerAccount,
  fetchFarmerFlowPage,
  fetchFarmerPartners,
  fetchFarmerQr,
  fetchTillpayHome,
  fetchTillpayStatus,
  registerBroker,
  submitFaceResult,
} from '@/api/tillpay'
import {
  fetchBrokerAccount,
  fetchBrokerFlowPage,
  fetchBrokerProducts,
  signBroker,
  terminateBroker,
} from '@/api/tillpay-broker'
import {
  type BrokerOrderInput,
  cancelBrokerOrder,
  createBrokerOrder,
  fetchBrokerOrder,
  fetchBrokerOrderPage,
  payBrokerOrder,
  resolveFarmerQr,
  submitBrokerOrder,
  updateBrokerOrder,
} from '@/api/tillpay-broker-orders'
import { addBankCard, type BankCardInput, recognizeBankCard } from '@/api/tillpay-cards'
import { confirmFarmerOrder, fetchFarmerOrder, fetchFarmerOrderPage, rejectFarmerOrder } from '@/api/tillpay-orders'
import { submitOnboardingQualification } from '@/api/tillpay-qualifications'
import { createErrand } from '@/core/request/errand'
import { ORDER_STATUS, PAY_STATUS, tillpayOrderStatusText } from '@/domain/tillpay-order'
import { connectDemo } from '../../tests/demo'
import { storePicture } from './seed-qualifications'

vi.mock('@/platform/messages')

const PAGE = { page: 1, pageSize: 50 }
const MINUTE = 60_000

// Only Date is faked. Promises and real timers keep running, so requests still finish while the
// clock stands under the test's control.
beforeEach(() => vi.useFakeTimers({ toFake: ['Date'] }))
afterEach(() => vi.useRealTimers())

/**
 * Moves the clock without running a timer. The payment or invoice that is due by then shows up in
 * the requests that follow.
 */
const minutePasses = () => vi.setSystemTime(Date.now() + MINUTE)

/**
 * A card that isn't recognised gives empty bank fields instead of an error, so a test can still
 * send it.
 */
async function cardOf(cardNo: string): Promise<BankCardInput> {
  const { bankCode, bankName } = (await recognizeBankCard(cardNo)) ?? {}
  return { cardNo, bankCode: bankCode ?? '', bankName: bankName ?? '' }
}

/**
 * Needs a signed-in broker, because the product code is looked up in the broker's own product
 * list. The price is fixed at 3.15, so the expected totals depend on the quantity alone.
 */
async function spinach(quantity: number): Promise<BrokerOrderInput> {
  const { rows } = await fetchBrokerProducts({ ...PAGE, keyword: '菠菜' })
  return {
    farmerUserId: 131,
    productCode: rows[0]!.productCode,
    quantity,
    unitPrice: 3.15,
    purchaseTime: '2026-12-18 03:48:00',
    transactionLocation: '村东地头',
    attachmentUrls: [],
  }
}

// Farmer 31 and broker 04 take turns here. The first order carries a wrong weight and is rejected,
// and the second goes all the way to payment and invoice.
it('pays a farmer for an order that they have confirmed', async () => {
  const { market, signIn } = connectDemo('31')

  // the farmer adds a bank card and a qualification
  expect(await recognizeBankCard('1234567890123456')).not.toMatchObject({ bankCode: expect.any(String) })
  // Unlike the number above, this one is recognised, so cardOf fills in the bank's code and name.
  const card = await cardOf('6210880012345678901')
  expect(card.bankName).toBe('丰屿湾农商银行')
  expect(await addBankCard(card, createErrand())).toMatchObject({ nextStep: 'QUALIFICATION' })
  const land = { certType: 1, productCategory: '菠菜', province: '河北省', city: '保定市', district: '徐水区' }
  // storePicture gets no id here, so the path is built from the id it returns.
  const attachmentUrls = ['地头.jpg', '大棚.jpg'].map((name) => `/uploads/${storePicture(market, name)}/${name}`)
  const registered = await submitOnboardingQualification(
    { ...land, detailAddress: '村东', attachmentUrls },
    createErrand(),
  )
  expect(registered).toMatchObject({ nextStep: 'HOME', roleStatus: 'ACTIVE' })
  const code = (await fetchFarmerQr())!.content!

  // the farmer rejects an order with a wrong weight, and confirms the next one
  signIn('04')
  // The code comes from the farmer's own session. The broker learns from it which farmer to order
  // from, here 131, the farmerUserId that spinach uses.
  expect(await resolveFarmerQr(code)).toMatchObject({ userId: 131, realName: '石秀英', bindCardStatus: 1 })
  const { id: first } = (await createBrokerOrder(await spinach(362.5), createErrand()))!
  signIn('31')
  // A draft doesn't exist for the farmer until the broker submits it.
  await expect(fetchFarmerOrder(first)).rejects.toMatchObject({ msg: '订单不存在' })
  signIn('04')
  await submitBrokerOrder(first, createErrand())
  signIn('31')
  expect(await fetchTillpayHome()).toMatchObject({ pendingOrderCount: 1, latestMessageTitle: '采购单待您确认' })
  // Totals are whole hundredths of a yuan, rounded up at the half: 362.5 × 3.15 = 1141.875 yuan,
  // which becomes 114,188.
  expect(await fetchFarmerOrder(first)).toMatchObject({ totalAmount: 114_188, brokerName: '尹秀芹' })
  await rejectFarmerOrder(first, '过磅是 326.5 公斤', createErrand())
  // A rejection is final for the farmer: the same order can't be confirmed afterwards.
  await expect(confirmFarmerOrder(first, createErrand())).rejects.toMatchObject({ msg: '订单状态已变化' })

  signIn('04')
  expect(await fetchBrokerOrder(first)).toMatchObject({ rejectReason: '过磅是 326.5 公斤' })
  const { id } = (await createBrokerOrder(await spinach(326.5), createErrand()))!
  await submitBrokerOrder(id, createErrand())
  // Submitting isn't enough for a payment; the farmer has to confirm first.
  await expect(payBrokerOrder(id, createErrand())).rejects.toBeDefined()
  signIn('31')
  // 326.5 × 3.15 = 1028.475 yuan, which becomes 102,848.
  expect(await fetchFarmerOrder(id)).toMatchObject({ totalAmount: 102_848 })
  await confirmFarmerOrder(id, createErrand())

  // the broker pays
  signIn('04')
  expect(await fetchBrokerAccount()).toMatchObject({ availableBalance: 500_000 })
  await payBrokerOrder(id, createErrand())
  // The money leaves the balance as soon as the broker pays: 500,000 − 102,848 = 397,152.
  expect(await fetchBrokerAccount()).toMatchObject({ availableBalance: 397_152 })
  // The balance would cover a second payment, so this refusal comes from the state of the order.
  await expect(payBrokerOrder(id, createErrand())).rejects.toBeDefined()
  signIn('31')
  // The trade counts at once, but nothing is received until the payment has gone through a minute
  // later.
  expect(await fetchFarmerAccount()).toMatchObject({ tradeAmount: 102_848, receivedAmount: 0, totalWeight: 326.5 })

  minutePasses()
  const { rows: news } = await fetchMessagePage({ ...PAGE, sourceModule: 'tillpay' })
  expect(news.map(({ title }) => title)).toContain('货款已到账')
  expect(tillpayOrderStatusText((await fetchFarmerOrder(id))!, 'farmer')).toBe('已支付')
  expect(await fetchFarmerAccount()).toMatchObject({ receivedAmount: 102_848 })
  expect((await fetchFarmerFlowPage(PAGE)).rows).toMatchObject([{ amount: 102_848 }])
  expect(await fetchFarmerPartners()).toMatchObject([{ merchantName: '保定青垄禾农产品有限公司', orderCount: 1 }])

  // The invoice follows the payment by another step, so it needs a second minute.
  minutePasses()
  expect(await fetchFarmerOrder(id)).toMatchObject({ invoiceStatus: 1, invoiceNo: expect.any(String) })
  signIn('04')
  expect(await fetchBrokerOrder(id)).toMatchObject({ invoiceStatus: 1 })
  expect((await fetchBrokerFlowPage(PAGE)).rows[0]).toMatchObject({ amount: 102_848, direction: 2 })
  // The balance is the same as right after paying: the completed payment isn't deducted a second
  // time.
  expect(await fetchBrokerAccount()).toMatchObject({ availableBalance: 397_152 })
})

// Walks through nextStep in its required order: ROLE_SELECT, FACE_AUTH, BANK_CARD, BROKER_SIGN,
// HOME. Along the way it tries steps that are too early, repeated or incomplete.
it('registers a new user as a broker', async () => {
  const { signIn } = connectDemo('12')
  expect(await fetchTillpayStatus()).toMatchObject({ roleStatus: 'NONE', nextStep: 'ROLE_SELECT' })
  const person = { realName: '周小棠', idCard: '130609199805120021' }
  expect(await registerBroker(person, createErrand())).toMatchObject({ nextStep: 'FACE_AUTH' })
  await expect(registerBroker(person, createErrand())).rejects.toMatchObject({ msg: '您已注册禾田付，请勿重复提交' })
  // A failed face check passes its own message on and leaves the user at this step, so the next
  // attempt can succeed.
  await expect(submitFaceResult({ code: '1', errMsg: '光线太暗' }, createErrand())).rejects.toMatchObject({
    msg: '光线太暗',
  })
  expect(await submitFaceResult({ code: '0000', verifyResult: 'true' }, createErrand())).toMatchObject({
    nextStep: 'BANK_CARD',
  })

  const card = await cardOf('9551880012345678')
  // For this card the region of the bank is required as well, and the same card is accepted once
  // provinceCodeId is added.
  await expect(addBankCard(card, createErrand())).rejects.toMatchObject({ msg: '请补充开户地区' })
  expect(await addBankCard({ ...card, provinceCodeId: 96 }, createErrand())).toMatchObject({ nextStep: 'BROKER_SIGN' })
  // A broker who hasn't signed can already read the products, which spinach needs, but can't
  // create an order.
  await expect(createBrokerOrder(await spinach(10), createErrand())).rejects.toMatchObject({
    msg: '尚未与企业签约，暂不能下单',
  })
  expect(await fetchTillpayStatus()).toMatchObject({ commissionRate: 0.015, agreementPeriod: 1, signStatus: 1 })
  expect(await signBroker(createErrand())).toMatchObject({ nextStep: 'HOME' })
  const { id } = (await createBrokerOrder(await spinach(10), createErrand()))!
  expect((await fetchBrokerOrderPage(PAGE)).rows).toMatchObject([{ id, orderStatus: ORDER_STATUS.DRAFT }])

  // The draft created above doesn't prevent the termination, but it can no longer be submitted
  // afterwards.
  await terminateBroker(createErrand())
  await expect(submitBrokerOrder(id, createErrand())).rejects.toBeDefined()
  signIn('04')
  // Another broker's order is reported as missing, not as forbidden.
  await expect(fetchBrokerOrder(id)).rejects.toMatchObject({ msg: '订单不存在' })
  // broker 04 still has to pay farmers
  await expect(terminateBroker(createErrand())).rejects.toMatchObject({ msg: expect.stringContaining('未付清') })
})

it('starts with orders in every status, and lets a broker correct a rejected one', async () => {
  const { signIn } = connectDemo('04')
  const { rows } = await fetchBrokerOrderPage(PAGE)
  // Comparing sets in full fails both when a status has no sample order and when an order has a
  // status outside the constants.
  expect(new Set(rows.map(({ orderStatus }) => orderStatus))).toEqual(new Set(Object.values(ORDER_STATUS)))
  expect(new Set(rows.map(({ payStatus }) => payStatus))).toEqual(new Set(Object.values(PAY_STATUS)))
  const of = (query: object) => fetchBrokerOrderPage({ ...PAGE, ...query }).then(({ rows }) => rows)
  // One order waits in each of these two statuses or both share one; the rejected one among them
  // is repaired below, which leaves one at the end.
  expect(await of({ orderStatuses: '1,2' })).toHaveLength(2)
  expect(await of({ payStatus: '3', invoiceStatus: '9' })).toHaveLength(1)

  const [rejected] = await of({ orderStatus: '2' })
  await updateBrokerOrder(rejected!.id, await spinach(5), createErrand())
  // Correcting a rejected order turns it back into a draft and clears the reason, so it has to be
  // submitted again.
  expect(await fetchBrokerOrder(rejected!.id)).toMatchObject({ orderStatus: ORDER_STATUS.DRAFT, rejectReason: null })
  await cancelBrokerOrder(rejected!.id, '删除订单', createErrand())
  expect(await of({ orderStatuses: '1,2' })).toHaveLength(1)

  const [failed] = await of({ payStatus: '2' })
  // A failed payment can be tried again on the same order, and its success clears the old reason.
  await payBrokerOrder(failed!.id, createErrand())
  minutePasses()
  expect(await fetchBrokerOrder(failed!.id)).toMatchObject({ payStatus: PAY_STATUS.PAID, payFailReason: null })
  const balances = (await fetchBrokerFlowPage(PAGE)).rows.map(({ balance }) => balance!)
  // The balance after each sample movement must stay above zero, so the amounts of the seeds have
  // to fit together.
  expect(Math.min(...balances)).toBeGreaterThan(0)

  signIn('03')
  expect((await fetchFarmerOrderPage(PAGE)).rows.length).toBeGreaterThan(10)
  expect(await fetchFarmerPartners()).toHaveLength(2)
})
