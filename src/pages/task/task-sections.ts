/** A section of the orders tab: a list of things that wait for the user. */
export interface OpenSection {
  key: string
  title: string
  /** The path of the list in the back end. `params` are sent with every request. */
  api: string
  params?: object
  /** Which component renders the rows: see `task-list.vue`. */
  card: 'intent' | 'quote' | 'orderConfirm' | 'order'
  /** Placeholder of the search box. */
  search: string
  empty: string
  disabled?: false
}

/** A section that is not available yet. Its title is only shown to users who have no open section. */
interface ClosedSection {
  key: string
  title: string
  disabled: true
}

export type TaskSection = OpenSection | ClosedSection

const MY_QUOTES: TaskSection = {
  key: 'quote',
  title: '我的报价',
  api: 'app/trade/quote/page',
  params: { role: 'buyer' }, // the back end's name for the side that makes the quote, even if it sells
  card: 'quote',
  search: '搜索单号 / 品种 / 采购商',
  empty: '暂无待确认的报价',
}

const BUYER_SECTIONS: readonly TaskSection[] = [
  {
    key: 'cart',
    title: '我的意向',
    api: 'app/trade/cart/page',
    card: 'intent',
    search: '搜索商品名称',
    empty: '暂无选货意向',
  },
  MY_QUOTES,
  {
    key: 'order',
    title: '待确认订单',
    api: 'app/trade/order/page',
    params: { view: 'sell', tab: 'awaitConfirm' },
    card: 'orderConfirm',
    search: '搜索单号 / 买方',
    empty: '暂无待确认订单',
  },
]

const SELLER_SECTIONS: readonly TaskSection[] = [
  { key: 'listing', title: '待确认交易', disabled: true },
  {
    key: 'quoteRecv',
    title: '收到报价',
    api: 'app/trade/quote/page',
    params: { role: 'seller' },
    card: 'quote',
    search: '搜索单号 / 品种 / 供应商',
    empty: '暂无收到报价',
  },
  MY_QUOTES,
  {
    key: 'orderShip',
    title: '待发货',
    api: 'app/trade/order/page',
    params: { view: 'sell', tab: 'awaitShip' },
    card: 'order',
    search: '搜索单号 / 买方',
    empty: '暂无待发货',
  },
]

const SUPPLIER_SECTIONS: readonly TaskSection[] = [
  { key: 'delivery', title: '送货单', disabled: true },
  { key: 'weigh', title: '过磅确认', disabled: true },
  { key: 'statement', title: '对账', disabled: true },
]

const SECTIONS_BY_ROLE: Readonly<Record<string, readonly TaskSection[]>> = {
  buyer: BUYER_SECTIONS,
  seller: SELLER_SECTIONS,
  farmer: SELLER_SECTIONS,
  supplier: SUPPLIER_SECTIONS,
}

/** The sections for all roles of a user, each one once. Users without any of these roles get those of a buyer. */
export function taskSectionsForRoles(roles: readonly string[]): readonly TaskSection[] {
  const sections = new Set(roles.flatMap((role) => SECTIONS_BY_ROLE[role] ?? []))
  return sections.size ? [...sections] : BUYER_SECTIONS
}
