/*
 * Follows one period of a supply agreement through the app's API: the seller proposes a price, the
 * buyer agrees, the seller opens an order, and the buyer's confirmation makes it count as
 * supplied. The seller works through a second company, so changing to that side takes more than a
 * sign-in. The steps depend on the state left by those before them.
 */
import { expect, it, vi } from 'vitest'
import * as agreements from '@/api/agreements'
import { cancelOrder, confirmPeriodOrder } from '@/api/orders'
import { requestOrgSwitch } from '@/api/tenants'
import { createErrand } from '@/core/request/errand'
import { connectDemo } from '../../tests/demo'
import { AGREEMENT_STATUS } from './agreements'

vi.mock('@/platform/messages')

const ID = 4502

it('creates an order for a period with an agreed price, and counts it once the buyer has confirmed', async () => {
  const { market, signIn } = connectDemo()
  // Puts the agreement in force directly in the data, skipping the signatures. Without this it has
  // no periods.
  market.agreements.find(({ agreementId }) => agreementId === ID)!.agreementStatus = AGREEMENT_STATUS.IN_FORCE
  // Fetches again on each call, since canOrder and the quantities depend on who is signed in and
  // on the orders so far.
  const firstPlan = async () => (await agreements.fetchAgreementPlans(ID))[0]!
  const ledger = async () => (await agreements.fetchFulfilPage({ page: 1, pageSize: 10, agreementId: ID })).rows

  async function sell() {
    signIn('01')
    const company = await requestOrgSwitch('100102')
    // The switch returns a new token. Later requests act for company 100102 only once it is stored
    // here.
    localStorage.setItem('token', JSON.stringify(company!.token))
  }

  await sell()
  const plans = await agreements.fetchAgreementPlans(ID)
  // 90,000 over 12 periods is 7500 each, with no remainder for the last.
  expect(plans.map(({ planQty }) => planQty)).toEqual(Array(12).fill(7500))
  const { planId } = plans[0]!
  const order = { planId, quantity: 7500, requestId: 'agreement-order-1', remark: null }
  await expect(agreements.createPlanOrder(order, createErrand())).rejects.toThrow() // the period has no price yet
  await agreements.proposePlanPrice({ planId, execPrice: 2.7, basePrice: 2.72, remark: null }, createErrand())
  await expect(agreements.confirmPlanPrice(planId, createErrand())).rejects.toThrow() // it is the seller's own proposal

  signIn('02')
  await agreements.confirmPlanPrice(planId, createErrand())
  // The price is agreed, yet canOrder is false because the buyer is asking; only the seller opens
  // orders.
  expect(await firstPlan()).toMatchObject({ priceConfirmed: 1, settleBasePrice: 2.72, canOrder: false })

  await sell()
  await expect(agreements.createPlanOrder({ ...order, quantity: 7501 }, createErrand())).rejects.toMatchObject({
    msg: /剩余可开量/,
  })
  const calledOff = await agreements.createPlanOrder(order, createErrand())
  expect(await agreements.createPlanOrder(order, createErrand())).toEqual(calledOff) // sent again after a lost answer
  // Cancelling gives the quantity back to the period, so the full 7500 can be ordered again.
  await cancelOrder(calledOff!.orderId!, '开错了', createErrand())
  expect(await firstPlan()).toMatchObject({ remainingQty: 7500, orderCount: 0 })
  // The new requestId is essential: the old one would return the cancelled order.
  const { orderId } = (await agreements.createPlanOrder({ ...order, requestId: 'agreement-order-2' }, createErrand()))!
  // The open order takes up the whole period, but actualQty stays 0 until the buyer confirms. The
  // amount is 7500 × 2.7 = 20,250.
  expect(await firstPlan()).toMatchObject({ remainingQty: 0, canOrder: false, actualQty: 0, actualAmount: 20250 })

  signIn('02')
  await confirmPeriodOrder(orderId!, createErrand())
  const supplied = { orderId, planActualQty: 7500, fulfilledQty: 7500, totalQty: 90000, orderAmount: 20250 }
  expect((await ledger())[0]).toMatchObject({ ...supplied, mySide: 'BUYER' })
  await sell()
  expect((await ledger())[0]).toMatchObject({ ...supplied, mySide: 'SELLER' })
})
