/*
 * Checks how shortcuts to orders are arranged, labelled, counted and linked. The first table sends
 * whole lists through `orderShortcuts` and joins each text with its `countOf`, so that one string
 * fixes both the sequence and the numbers. The second passes single links and checks where they
 * lead.
 */
import { expect, it } from 'vitest'
import { countOf, orderShortcuts } from './order-shortcuts'

const LIST = '/pages-trade/order/list'
const SALES = '/pages-trade/order/sell'
const cell = (text: string, query: string) => ({ text, linkUrl: `${LIST}?${query}` })

// An empty list yields the defaults. `done` and `awaitPay` both belong to the buyer's sequence, so
// they swap places; `refund` doesn't, so that list keeps its order. `table=awaitPay` is no `tab`
// parameter, hence 0.
it.each([
  {
    given: [],
    counts: { awaitConfirm: 3, awaitPay: 0, awaitGoods: 12 },
    badges: '待成交 3, 待支付 0, 待收货 12, 已完成 0',
  },
  {
    given: [cell('完成', 'tab=done'), cell('付款', 'tab=awaitPay')],
    counts: { awaitPay: 2 },
    badges: '付款 2, 完成 0',
  },
  {
    given: [cell('退款', 'tab=refund'), cell('付款', 'tab=awaitPay')],
    counts: { awaitPay: 2 },
    badges: '退款 0, 付款 2',
  },
  { given: [cell('新订单', 'status=Pending')], counts: { pending: 7 }, badges: '新订单 7' },
  { given: [cell('待商户确认', 'from=1&tab=myQuote')], counts: { awaitConfirm: 1 }, badges: '待成交 1' },
  { given: [cell('其他', 'table=awaitPay')], counts: { awaitPay: 1 }, badges: '其他 0' },
])('shows $given with the counts $counts as "$badges"', ({ given, counts, badges }) => {
  const shown = orderShortcuts(given).map((shortcut) => `${shortcut.text} ${countOf(shortcut, counts)}`)
  expect(shown.join(', ')).toBe(badges)
})

// `awaitConfirm` is replaced only in links to `/order/list`, even behind another parameter; the
// seller's page keeps it.
it.each([
  { linkUrl: `${LIST}?tab=awaitConfirm`, link: `${LIST}?tab=myQuote`, picture: 'order-pending.png' },
  { linkUrl: `${LIST}?type=bid&tab=awaitConfirm`, link: `${LIST}?type=bid&tab=myQuote`, picture: 'order-pending.png' },
  { linkUrl: `${SALES}?tab=awaitConfirm`, link: `${SALES}?tab=awaitConfirm`, picture: 'order-pending.png' },
  { linkUrl: `${SALES}?tab=awaitReceive`, link: `${SALES}?tab=awaitReceive`, picture: 'order-delivering.png' },
  { linkUrl: '/pages/task/index', link: '/pages/task/index', picture: '' },
])('$linkUrl opens $link', ({ linkUrl, link, picture }) => {
  const [shortcut] = orderShortcuts([{ linkUrl }])
  expect(shortcut).toMatchObject({ link, picture: expect.stringMatching(new RegExp(`${picture}$`)) })
})
