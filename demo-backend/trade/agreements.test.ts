/*
 * Runs the client API against the demo backend and checks agreements across several users and
 * companies. The first test negotiates a sample agreement up to both signatures, while the others
 * start new agreements from orders. Each step depends on the state left by the previous one, and
 * signing in or switching company decides whose view the next requests get. The helpers read the
 * to-do list and the newest terms afresh at each call.
 */
import { expect, it, vi } from 'vitest'
import * as agreements from '@/api/agreements'
import { fetchAgreementContract, signAgreementContract } from '@/api/contracts'
import { fetchOrderDetail } from '@/api/orders'
import { selectQuote } from '@/api/quotes'
import { fetchSignatureList } from '@/api/signing'
import { requestOrgSwitch } from '@/api/tenants'
import type { Id } from '@/core/format/id'
import { createErrand } from '@/core/request/errand'
import { connectDemo } from '../../tests/demo'

// Vitest hoists this call above the imports, so the modules loaded there already get the mock.
vi.mock('@/platform/messages')

const ID = 4502
/**
 * Has no dates on purpose: the backend then takes those of the agreement, which the number of
 * periods at the end confirms.
 */
const PROPOSAL = { agreementId: ID, totalQty: 90000, termsText: null }

const todo = async () => {
  const { rows } = await agreements.fetchAgreementPage({ page: 1, pageSize: 20, queryTodo: true })
  return rows.map(({ agreementId }) => agreementId)
}
/**
 * The backend lists the newest version first. The id has to be fetched again after each proposal,
 * since every version gets its own.
 */
const currentTerm = async () => (await agreements.fetchAgreementTerms(ID))[0]!

/**
 * Stores the token from the answer, so that later requests act for the other company of the same
 * user.
 */
async function switchTo(tenantCode: string) {
  const answer = await requestOrgSwitch(tenantCode)
  localStorage.setItem('token', JSON.stringify(answer!.token))
}

async function sign(id: Id, view: 'buy' | 'sell') {
  const [seal] = await fetchSignatureList()
  await signAgreementContract(
    id,
    view,
    { password: 'fyw123456', pattern: '', signatureId: seal!.signatureId },
    createErrand(),
  )
}

it('takes an agreement from the first proposal to both signatures, and lists it as a to-do for the right side', async () => {
  const { signIn } = connectDemo('02')
  // No terms have been proposed yet, so the agreement is waiting for neither side in particular.
  expect(await todo()).not.toContain(ID)
  const backwards = { ...PROPOSAL, execPrice: 2.75, startDate: '2027-02-01', endDate: '2027-01-01' }
  await expect(agreements.proposeAgreementTerm(backwards, createErrand())).rejects.toMatchObject({
    msg: '到期日不能早于起始日',
  })
  await agreements.proposeAgreementTerm({ ...PROPOSAL, execPrice: 2.75 }, createErrand())
  // The buyer can't accept a proposal of their own.
  await expect(agreements.confirmAgreementTerm((await currentTerm()).termId, createErrand())).rejects.toThrow()

  signIn('01') // for the user's first company, which has no part in the agreement
  expect(await todo()).not.toContain(ID)
  // The detail request answers null for an agreement of other companies, whereas requests that
  // change one are refused.
  expect(await agreements.fetchAgreementDetail(ID)).toBeNull()
  await switchTo('100102')
  expect(await todo()).toEqual([ID])
  // A rejection hands the turn back to the side that proposed the version, so the buyer has the
  // to-do next.
  await agreements.rejectAgreementTerm((await currentTerm()).termId, '低于 2.78 供不了', createErrand())

  signIn('02')
  expect(await todo()).toContain(ID)
  const termsText = '每周一、周四早上 5 点前送到'
  await agreements.proposeAgreementTerm({ ...PROPOSAL, execPrice: 2.78, termsText }, createErrand())

  signIn('01')
  await switchTo('100102')
  // The rejected version still counts, so this one has the number 2.
  expect(await currentTerm()).toMatchObject({ versionNo: 2, execPrice: 2.78, termsText, mine: false })
  // The seller is the right side to lock the terms, but the newest version is only proposed, not
  // agreed on.
  await expect(agreements.lockAgreementTerms(ID, createErrand())).rejects.toMatchObject({ msg: '双方同意后才能定稿' })
  await agreements.confirmAgreementTerm((await currentTerm()).termId, createErrand())
  await agreements.lockAgreementTerms(ID, createErrand())
  await sign(ID, 'sell')
  // One signature isn't enough to bring the agreement into force, but it ends the seller's turn.
  // The buyer still has to sign.
  expect(await todo()).toEqual([])

  signIn('02')
  expect(await todo()).toContain(ID)
  await sign(ID, 'buy')
  expect(await agreements.fetchAgreementDetail(ID)).toMatchObject({
    agreementStatus: 2,
    execPrice: 2.78,
    mySigned: true,
  })
  // The accepted terms have no dates, so the agreement keeps the former ones: 12 periods.
  expect(await agreements.fetchAgreementPlans(ID)).toHaveLength(12)
  const { sections } = (await fetchAgreementContract(ID))!
  expect(sections).toContainEqual(expect.objectContaining({ body: termsText }))
})

/**
 * The source order is left out of the type, so each test has to name its own. With
 * `absorbSourceOrder`, that order is put into period 1.
 */
const START: Omit<agreements.AgreementStart, 'sourceOrderId'> = {
  requestId: 'agreement-1',
  agreementMode: 1,
  execPrice: 2.2,
  totalQty: 4000,
  minOrderQty: 0,
  qtyUpperLimit: 0,
  startDate: '2027-01-01',
  endDate: '2027-12-31',
  planPeriod: 4,
  settlePeriod: 3,
  payTiming: 2,
  deliveryType: 2,
  deliveryAddr: null,
  specText: null,
  originText: null,
  markupRatio: null,
  priceFloatLimit: 0,
  installPlanDesc: null,
  remark: null,
  contractUnitId: null,
  absorbSourceOrder: true,
}

it('starts only one agreement from an order, and counts the order towards the first period', async () => {
  const { signIn } = connectDemo('01')
  expect(await fetchOrderDetail(4011, 'sell')).toMatchObject({ suggestAgreement: true })
  const start = { ...START, sourceOrderId: 4011 }
  const id = (await agreements.startAgreement('order', 4011, start, createErrand()))!.agreementId!
  // The different `requestId` makes this a request of its own, so it has to fail because the order
  // already has an agreement.
  const again = agreements.startAgreement('order', 4011, { ...start, requestId: 'agreement-2' }, createErrand())
  await expect(again).rejects.toMatchObject({ msg: '这笔订单已经签过长约' })
  expect(await fetchOrderDetail(4011, 'sell')).toMatchObject({ suggestAgreement: false, agreementPeriodNo: 1 })

  signIn('02')
  // Until the other side accepts, only the initiator's name is shown. The seller started this
  // agreement, so even the buyer doesn't see the buyer's name yet.
  expect(await agreements.fetchAgreementDetail(id)).toMatchObject({ pendingMyAccept: true, buyerName: null })
  await agreements.acceptAgreement(id, createErrand())
  // The source order counts as supplied: 400 of 4000 is 10 percent.
  const accepted = {
    pendingMyAccept: false,
    buyerName: '石家庄禾汀鲜配供应链有限公司',
    fulfilledQty: 400,
    fulfillRate: 10,
  }
  expect(await agreements.fetchAgreementDetail(id)).toMatchObject(accepted)
  const steps = await agreements.fetchAgreementTimeline(id)
  expect(steps.map(({ actionName }) => actionName)).toEqual(['发起长协', '应约'])
})

it('starts an agreement from an order of goods without a listing', async () => {
  const { market } = connectDemo('02')
  await selectQuote(3102, createErrand())
  // Selecting the quote has added an order at the end of the list. Its id is read from the market
  // directly.
  const { id } = market.orders.at(-1)!
  const started = await agreements.startAgreement('order', id, { ...START, sourceOrderId: id }, createErrand())
  // The name of the variety comes from the order line, so it is there even without a listing.
  expect(await agreements.fetchAgreementDetail(started!.agreementId!)).toMatchObject({ varietyText: '硬粉西红柿' })
})
