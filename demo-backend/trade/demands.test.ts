import { expect, it, vi } from 'vitest'
import { fetchMessagePage } from '@/api/messages'
import { fetchOrderPage, rejectOrder } from '@/api/orders'
import { closePurchase, fetchDemandPage, getPurchaseDetail, listMyPurchases } from '@/api/purchases'
import { selectQuote } from '@/api/quotes'
import { createErrand } from '@/core/request/errand'
import { connectDemo } from '../../tests/demo'

vi.mock('@/platform/messages')

it('closes a demand and its quotes after the last day', async () => {
  const { market, signIn } = connectDemo('02')
  const ids = async (page: Promise<{ rows: { id: unknown }[] }>) => (await page).rows.map(({ id }) => id)
  const all = { page: 1, pageSize: 50 }
  expect(await ids(fetchDemandPage(all))).toContain(3001)

  market.demands.find(({ id }) => id === 3001)!.validUntil = '2020-01-01 23:59:59'
  expect(await ids(fetchDemandPage(all))).not.toContain(3001)
  expect(await ids(listMyPurchases({ ...all, tab: 'ended' }))).toContain(3001)
  await expect(selectQuote(3101, createErrand())).rejects.toMatchObject({ msg: '这条需求已经结束' })

  signIn('01')
  expect(await getPurchaseDetail(3001)).toMatchObject({ canQuote: false, myQuoteActive: false, statusText: '已过期' })
})

it('lets a user quote again for another of their companies', async () => {
  const { market } = connectDemo('01')
  const { sellerTenantCode } = market.quotes.find(({ id }) => id === 3101)!
  expect(sellerTenantCode).toBe('100102') // the user's other company
  expect(await getPurchaseDetail(3001)).toMatchObject({ canQuote: true, myQuoteActive: false })
})

it('opens a demand again when the chosen supplier rejects the order', async () => {
  const { market, signIn } = connectDemo('02')
  const states = () => market.quotes.flatMap((one) => (one.purchaseId === 3001 ? one.quoteStatus : []))
  await selectQuote(3101, createErrand())
  expect(states()).toEqual([2, 3])

  signIn('01')
  const [order] = (await fetchOrderPage({ view: 'sell', tab: 'awaitConfirm', page: 1, pageSize: 1 })).rows
  await rejectOrder(order!.id, '今早没货了', createErrand())
  expect(states()).toEqual([4, 1])
  signIn('02')
  await selectQuote(3102, createErrand())
})

it('notifies the suppliers when a demand is closed, and ignores their quotes once it is published again', async () => {
  const { market, signIn } = connectDemo('02')
  expect(await getPurchaseDetail(3001)).toMatchObject({ quoteCount: 2 })
  await closePurchase(3001, createErrand())
  market.demands.find(({ id }) => id === 3001)!.status = 2
  expect(await getPurchaseDetail(3001)).toMatchObject({ quoteCount: 0 })
  signIn('01')
  const [news] = (await fetchMessagePage({ page: 1, pageSize: 1 })).rows
  expect(news).toMatchObject({ title: '采购需求已关闭', businessType: 'TRADE_PURCHASE', businessId: 3001 })
})
