import type { Option } from '@/core/format/options'
import type { PageUrl } from '@/routes'
import { ORDER_TAB } from './trade-const'

/** The user's purchases or their sales. */
type View = 'buy' | 'sell'

export const ORDER_VIEW_TITLES = { buy: '我的订单', sell: '销售订单' } as const satisfies Record<View, string>

export const ORDER_LIST_PAGES = {
  buy: '/pages-trade/order/list',
  sell: '/pages-trade/order/sell',
} as const satisfies Record<View, PageUrl>

export const DEFAULT_ORDER_TRADE_TYPE = 'trade'

export const ORDER_TRADE_GROUPS = [
  { value: '', label: '全部订单' },
  { value: DEFAULT_ORDER_TRADE_TYPE, label: '买卖订单' },
  { value: 'bid', label: '竞拍订单' },
] as const satisfies readonly Option[]

const ALL = { value: '', label: '全部' }
const LAST_TABS = [
  { value: ORDER_TAB.AWAIT_REVIEW, label: '待评价' },
  { value: ORDER_TAB.DONE, label: '已完成' },
  { value: ORDER_TAB.ENDED, label: '未成交' },
]

const BUY_ORDER_TABS = [
  ALL,
  { value: ORDER_TAB.MY_QUOTE, label: '待成交' },
  { value: ORDER_TAB.AWAIT_PAY, label: '待支付' },
  { value: ORDER_TAB.AWAIT_GOODS, label: '待收货' },
  ...LAST_TABS,
]

const SELL_ORDER_TABS = [
  ALL,
  { value: ORDER_TAB.AWAIT_CONFIRM, label: '待确认' },
  { value: ORDER_TAB.AWAIT_COLLECT, label: '待收款' },
  { value: ORDER_TAB.AWAIT_SHIP, label: '待发货' },
  { value: ORDER_TAB.AWAIT_RECEIVE, label: '待签收' },
  ...LAST_TABS,
]

const ORDER_TABS: Readonly<Record<View, readonly Option<string>[]>> = { buy: BUY_ORDER_TABS, sell: SELL_ORDER_TABS }

/** Tabs that are hidden until a link opens them. 待成交 is only hidden in the list of sales. */
const EXTRA_ORDER_TAB_LABELS: Readonly<Record<string, string>> = {
  [ORDER_TAB.ONGOING]: '进行中',
  [ORDER_TAB.MY_QUOTE]: '待成交',
}

type TabByName = Readonly<Record<string, string>>

/** A link to one list may name a tab that only the other list has. These tabs are opened instead. */
const ORDER_TAB_ALIASES: Readonly<Record<View, TabByName>> = {
  buy: {
    [ORDER_TAB.AWAIT_SHIP]: ORDER_TAB.AWAIT_GOODS,
    [ORDER_TAB.AWAIT_RECEIVE]: ORDER_TAB.AWAIT_GOODS,
    [ORDER_TAB.AWAIT_CONFIRM]: ORDER_TAB.MY_QUOTE,
  },
  sell: { [ORDER_TAB.AWAIT_GOODS]: ORDER_TAB.AWAIT_SHIP },
}

const ENDED_STATUS_TABS: TabByName = {
  done: ORDER_TAB.DONE,
  finished: ORDER_TAB.DONE,
  cancelled: ORDER_TAB.ENDED,
  rejected: ORDER_TAB.ENDED,
}

/** Old links name the status of an order instead of a tab. */
const LEGACY_STATUS_TABS: Readonly<Record<View, TabByName>> = {
  buy: {
    pending: ORDER_TAB.MY_QUOTE,
    confirmed: ORDER_TAB.AWAIT_GOODS,
    fulfilling: ORDER_TAB.AWAIT_GOODS,
    delivering: ORDER_TAB.AWAIT_GOODS,
    ...ENDED_STATUS_TABS,
  },
  sell: {
    pending: ORDER_TAB.AWAIT_CONFIRM,
    confirmed: ORDER_TAB.AWAIT_SHIP,
    fulfilling: ORDER_TAB.AWAIT_RECEIVE,
    delivering: ORDER_TAB.AWAIT_RECEIVE,
    ...ENDED_STATUS_TABS,
  },
}

/** Finds the tab that a link names. Returns '' (all orders) if there is none. */
export function orderTabOf(view: View, requestedTab = ''): string {
  const name = ORDER_TAB_ALIASES[view][requestedTab] ?? requestedTab
  const isTab = name in EXTRA_ORDER_TAB_LABELS || ORDER_TABS[view].some(({ value }) => value === name)
  return isTab ? name : (LEGACY_STATUS_TABS[view][name] ?? '')
}

/** The tabs of a list. `opened` is the tab that a link has opened. It is added if it is normally hidden. */
export function orderTabs(view: View, opened: string): readonly Option<string>[] {
  const tabs = ORDER_TABS[view]
  const label = EXTRA_ORDER_TAB_LABELS[opened]
  return !label || tabs.some(({ value }) => value === opened) ? tabs : [...tabs, { value: opened, label }]
}
