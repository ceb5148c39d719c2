import { expect, it } from 'vitest'
import { orderTabOf, orderTabs } from './order-tabs'

it.each([
  // the name of a tab. If only the other list has this tab, a similar one opens.
  ['buy', 'awaitPay', '待支付'],
  ['buy', 'awaitShip', '待收货'],
  ['buy', 'awaitReceive', '待收货'],
  ['buy', 'awaitConfirm', '待成交'],
  ['sell', 'awaitReceive', '待签收'],
  ['sell', 'awaitGoods', '待发货'],
  // the status of an order, as in old links
  ['buy', 'pending', '待成交'],
  ['buy', 'confirmed', '待收货'],
  ['sell', 'pending', '待确认'],
  ['sell', 'confirmed', '待发货'],
  ['sell', 'delivering', '待签收'],
  ['sell', 'fulfilling', '待签收'],
  ['sell', 'cancelled', '未成交'],
  // tabs that are only shown if a link opens them
  ['buy', 'ongoing', '进行中'],
  ['sell', 'myQuote', '待成交'],
  // not the name of a tab
  ['buy', 'all', '全部'],
  ['buy', 'shipped', '全部'],
  ['sell', undefined, '全部'],
] as const)('in the "%s" list, a link to %s opens the tab %s', (view, requestedTab, label) => {
  const tab = orderTabOf(view, requestedTab)
  expect(orderTabs(view, tab).find(({ value }) => value === tab)?.label).toBe(label)
})

it('adds a tab that only buyers have at the end of the sales tabs', () => {
  expect(orderTabs('sell', 'myQuote').map(({ label }) => label)).toEqual([
    '全部',
    '待确认',
    '待收款',
    '待发货',
    '待签收',
    '待评价',
    '已完成',
    '未成交',
    '待成交',
  ])
})
