/*
 * Holds the codes of listings, quotes, orders and payments beside the Chinese texts shown for
 * them. `as const` keeps the literal values, and `ValueOf` turns such a table into the union of
 * its values. Where a text table ends in `satisfies Record<ValueOf<...>, string>`, a code without
 * a text, or a text without a code, fails to compile, so the two tables have to change together.
 * Two functions turn an order's raw status or source type into a tone or a label, with a fallback
 * for codes they don't know.
 */
import type { Option, TextByCode } from '@/core/format/options'

// Templates can use everything in this file as `$const.tradeConst`. That is why some constants are imported nowhere.

type ValueOf<Table> = Table[keyof Table]

// ---- listings and demands

export const LISTING_TYPE = { SUPPLY: 'supply', PURCHASE: 'purchase' } as const

export const QUANTITY_MODE = { LIMITED: 'limited', UNLIMITED: 'unlimited' } as const

export const PRICE_MODE = { REFERENCE: 'reference', FIXED: 'fixed' } as const

export const LISTING_STATUS = {
  DRAFT: 'draft',
  ON_SHELF: 'on_shelf',
  QUOTING: 'quoting',
  PARTIAL_DEALT: 'partial_dealt',
  DEALT: 'dealt',
  CLOSED: 'closed',
} as const

export const LISTING_STATUS_TEXT: TextByCode = {
  draft: '草稿',
  on_shelf: '在挂',
  quoting: '报价中',
  partial_dealt: '部分成交',
  dealt: '已成交',
  closed: '已关闭',
} satisfies Record<ValueOf<typeof LISTING_STATUS>, string>

export const LIFECYCLE_TABS = [
  { key: 'all', label: '全部' },
  { key: 'ongoing', label: '进行中' },
  { key: 'done', label: '已完成' },
  { key: 'ended', label: '已结束' },
] as const

/**
 * The same tabs as `LIFECYCLE_TABS` with `draft` in second place. The lists are written out
 * separately, so a change to a shared tab has to be made in both.
 */
export const LIFECYCLE_TABS_WITH_DRAFT = [
  { key: 'all', label: '全部' },
  { key: 'draft', label: '草稿' },
  { key: 'ongoing', label: '进行中' },
  { key: 'done', label: '已完成' },
  { key: 'ended', label: '已结束' },
] as const

/** Shown after prices and quantities that come without a unit. */
export const DEFAULT_UNIT = '公斤'

/**
 * The value is the text itself, so a chosen unit can be shown without a lookup. 公斤, 斤 and 吨 have a
 * fixed weight in `UNIT_KG_RATIOS`. 件 and 箱 have none, so a price per jin for them depends on the
 * listing's own weight.
 */
export const UNIT_OPTIONS = [
  { value: '公斤', label: '公斤' },
  { value: '斤', label: '斤' },
  { value: '吨', label: '吨' },
  { value: '件', label: '件' },
  { value: '箱', label: '箱' },
] as const satisfies readonly Option[]

export const CREDIT_LEVEL = [
  { value: 'L1', label: 'L1' },
  { value: 'L2', label: 'L2' },
  { value: 'L3', label: 'L3' },
  { value: 'L4', label: 'L4' },
] as const satisfies readonly Option[]

// ---- quotes

export const QUOTE_STATUS = {
  PENDING: 'pending',
  SELECTED: 'selected',
  REJECTED: 'rejected',
  CANCELLED: 'cancelled',
} as const

/**
 * Numeric codes, not interchangeable with the strings of `QUOTE_STATUS`. Only PENDING and SELECTED
 * have the same names in both tables.
 */
export const QUOTE_STATUS_CODE = {
  PENDING: 1,
  SELECTED: 2,
  NOT_SELECTED: 3,
  WITHDRAWN: 4,
  EXPIRED: 5,
  CLOSED: 6,
} as const

export const QUOTE_STATUS_TEXT: TextByCode = {
  1: '待选',
  2: '已选中',
  3: '未中选',
  4: '已撤回',
  5: '已过期',
  6: '已结束',
} satisfies Record<ValueOf<typeof QUOTE_STATUS_CODE>, string>

// ---- orders

export const ORDER_STATUS = {
  PENDING: 1,
  CONFIRMED: 2,
  DELIVERING: 3,
  FINISHED: 4,
  CANCELLED: 5,
  REJECTED: 6,
} as const

export const ORDER_STATUS_TEXT: TextByCode = {
  1: '待确认',
  2: '已确认',
  3: '交付中',
  4: '已完成',
  5: '已取消',
  6: '已拒绝',
} satisfies Record<ValueOf<typeof ORDER_STATUS>, string>

/** The names of the statuses in list queries. */
export const ORDER_STATUS_QUERY = {
  PENDING: 'pending',
  CONFIRMED: 'confirmed',
  DELIVERING: 'delivering',
  FINISHED: 'finished',
  CANCELLED: 'cancelled',
  REJECTED: 'rejected',
  DISPUTED: 'disputed',
} as const

export function orderStatusTone(status: string | number | null | undefined): 'active' | 'done' | 'muted' {
  // Makes '5' and 5 equal for the strict comparisons below. undefined becomes NaN and null becomes
  // 0; neither matches a status, so both end up as 'active', like any unknown code.
  const code = Number(status)
  if (code === ORDER_STATUS.FINISHED) return 'done'
  return code === ORDER_STATUS.CANCELLED || code === ORDER_STATUS.REJECTED ? 'muted' : 'active'
}

/** Where an order comes from. `STALL`: a deal that was made face to face. */
export const ORDER_SOURCE = { LISTING: 1, QUOTE: 2, AUCTION: 3, AGREEMENT: 4, STALL: 5 } as const

const SOURCE_NO_LABELS: TextByCode = {
  1: '商品编号',
  2: '报价单号',
  3: '竞拍编号',
  4: '协议编号',
  5: '录单编号',
} satisfies Record<ValueOf<typeof ORDER_SOURCE>, string>

export function orderSourceNoLabel(sourceType: string | number | null | undefined): string {
  // Object keys are strings, so 3 and '3' find the same label. A missing type becomes '', which is
  // no key of the table, and gets the general label just as the unknown code 9 does.
  return SOURCE_NO_LABELS[sourceType ?? ''] ?? '来源单号'
}

/** The tabs of the order lists: values of `tab` in links, such as `?tab=awaitPay`. */
export const ORDER_TAB = {
  AWAIT_PAY: 'awaitPay',
  AWAIT_CONFIRM: 'awaitConfirm',
  AWAIT_GOODS: 'awaitGoods',
  AWAIT_SHIP: 'awaitShip',
  AWAIT_RECEIVE: 'awaitReceive',
  AWAIT_COLLECT: 'awaitCollect',
  MY_QUOTE: 'myQuote',
  AWAIT_REVIEW: 'awaitReview',
  ONGOING: 'ongoing',
  DONE: 'done',
  ENDED: 'ended',
} as const

export interface OrderActionMeta {
  label: string
  needReason: boolean
  /** Tells the user what happens after the action. */
  tip?: string
  placeholder?: string
}

/**
 * Actions that need a reason have a `placeholder` with sample reasons, and the others have a
 * `tip`. The key type is any string, so an action that isn't listed gives undefined.
 */
export const ORDER_ACTION_META: Readonly<Record<string, OrderActionMeta>> = {
  confirm: { label: '确认成交', needReason: false, tip: '确认后订单正式成交，进入交付流程。' },
  reject: { label: '拒绝', needReason: true, placeholder: '如：库存不足 / 价格需再议' },
  deliver: { label: '发货', needReason: false, tip: '发货后买方可以签收。' },
  cancel: { label: '取消订单', needReason: true, placeholder: '如：临时改主意 / 需求取消' },
  receive: { label: '确认签收', needReason: false, tip: '签收后订单完成。' },
}

// ---- payment

export const PAY_STATUS_TEXT: TextByCode = { 0: '未付款', 1: '部分付款', 2: '已付清' }

export const PAY_TYPE_OPTIONS = [
  { value: 1, label: '现金' },
  { value: 2, label: '微信' },
  { value: 3, label: '支付宝' },
  { value: 4, label: '银联' },
  { value: 5, label: '赊账' },
] as const satisfies readonly Option[]

/**
 * Has to stay equal to the value of 赊账 in `PAY_TYPE_OPTIONS`; nothing ties the two together when
 * compiling.
 */
export const PAY_TYPE_CREDIT = 5

/**
 * The values start at 2, so they can't be used as positions in the list.
 */
export const PAY_TIMING_OPTIONS = [
  { value: 2, label: '卖方确认后付款' },
  { value: 3, label: '货到付款' },
] as const satisfies readonly Option[]
