import { expect, it } from 'vitest'
import { orderTabOf, orderTabs } from './order-tabs'

it.each([
  // links that name a tab; if only the other list has this tab, a similar one opens
  ['buy', 'awaitPay', '待支付'],
  ['buy', 'awaitShip', '待收货'],
  ['buy', 'awaitReceive', '待收货'],
  ['buy', 'awaitConfirm', '待成交'],
  ['sell', 'awaitReceive', '待签收'],
  ['sell', 'awaitGoods', '待发货'],
  // old links, which name the status of an order
  ['buy', 'pending', '待成交'],
  ['buy', 'confirmed', '待收货'],
  ['sell', 'pending', '待确认'],
  ['sell', 'confirmed', '待发货'],
  ['sell', 'delivering', '待签收'],
  ['sell', 'fulfilling', '待签收'],
  ['sell', 'cancelled', '未成交'],
  // links to tabs that are hidden otherwise
  ['buy', 'ongoing', '进行中'],
  ['sell', 'myQuote', '待成交'],
  // links that name no tab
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
