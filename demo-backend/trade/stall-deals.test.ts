/*
 * Checks a stall deal from both sides: the seller's record waits until the buyer confirms it, and
 * only then does the order appear among those to collect money for. signIn switches the user
 * between the steps, so their order matters.
 */
import { expect, it, vi } from 'vitest'
import { createOrderEvidence, fetchBuyerCandidates, type OrderEvidence } from '@/api/order-evidence'
import { confirmQuoteOrder, fetchOrderPage } from '@/api/orders'
import { createErrand } from '@/core/request/errand'
import { connectDemo } from '../../tests/demo'

vi.mock('@/platform/messages')

const DEAL: Omit<OrderEvidence, 'buyerType'> = {
  requestId: 'evidence-1',
  tradeMode: 1,
  payType: 5,
  payTiming: 3,
  creditDueDate: '2027-01-30',
  invoiceIncluded: 0,
  deliveryType: 1,
  freightAmount: 20,
  items: [{ productName: '大白菜', categoryId: 10010101, unitId: 1, quantity: 1200, unitPrice: 0.55 }],
}

it('asks for the money once the buyer has confirmed a deal at the stall', async () => {
  const { signIn } = connectDemo('01')
  const toCollect = async () =>
    (await fetchOrderPage({ view: 'sell', tab: 'awaitCollect', page: 1, pageSize: 50 })).rows.map(({ id }) => id)

  const [buyer] = await fetchBuyerCandidates({ keyword: '塘汐' })
  const deal = { ...DEAL, buyerType: 1, buyerTenantCode: buyer!.tenantCode } as const
  const { id, status } = (await createOrderEvidence(deal, createErrand()))!
  // Status 1 is the state before the buyer confirms. A walk-in deal would skip it.
  expect(status).toBe(1)
  expect(await toCollect()).not.toContain(id)

  signIn('28')
  await confirmQuoteOrder(id, createErrand())
  signIn('01')
  expect(await toCollect()).toContain(id)

  // The same deal is refused when the user's company cannot sell.
  signIn('02')
  await expect(createOrderEvidence(deal, createErrand())).rejects.toMatchObject({ msg: /没有卖方身份/ })
})
