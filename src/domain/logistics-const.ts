/*
 * Holds the codes, labels, colours, tabs and form choices for transport, receipts and warehouse
 * roles. Code tables declared `as const` give the union types, and the label and colour tables are
 * checked against those unions, so a new waybill or receipt status doesn't compile until each
 * checked table has an entry for it. The tab lists at the end combine page links with shared
 * entries, and the warehouse lists are built by a function while the module loads.
 */
import type { Option, TextByCode } from '@/core/format/options'
import { ThemePalette } from '@/core/ui/theme'
import type { PageUrl } from '@/routes'

/**
 * The union of a table's values. The table has to be `as const`: otherwise its values widen to
 * `string` and the union accepts any text.
 */
type ValueOf<Table> = Table[keyof Table]
type TagColors = Readonly<Record<string, { text: string; bg: string }>>

// ---- roles

export const DRIVER_TYPE_IN_MARKET = 'IN_MARKET'
export const DRIVER_TYPE_LONG_HAUL = 'LONG_HAUL'

/**
 * The keys repeat the values of the two constants above, so a changed code has to be changed here
 * too.
 */
export const DRIVER_TYPE_TEXT: TextByCode = { IN_MARKET: '场内调货司机', LONG_HAUL: '场外长途司机' }

/**
 * These values also end up in the `wh` parameter of the message page's link.
 */
export const WAREHOUSE_ROLE = { KEEPER: 'warehouse_keeper', BOSS: 'warehouse_boss', QC: 'warehouse_qc' } as const

export type WarehouseRole = ValueOf<typeof WAREHOUSE_ROLE>

/**
 * The `unknown` type argument lets `includes` take a value of any type. The comparison is exact:
 * "warehouse_qc" passes, while "QC" and null don't.
 */
export function isWarehouseRole(value: unknown): value is WarehouseRole {
  return Object.values<unknown>(WAREHOUSE_ROLE).includes(value)
}

// ---- waybills

export const WAYBILL_STATUS = {
  PENDING_ACCEPT: 'PENDING_ACCEPT',
  ACCEPTED: 'ACCEPTED',
  PICKED_UP: 'PICKED_UP',
  DELIVERED: 'DELIVERED',
  COMPLETED: 'COMPLETED',
  CANCELLED: 'CANCELLED',
} as const

export type WaybillStatus = ValueOf<typeof WAYBILL_STATUS>

/**
 * The declared type allows a lookup by any string, while `satisfies` still rejects a missing or
 * misspelt status.
 */
export const WAYBILL_STATUS_TEXT: TextByCode = {
  PENDING_ACCEPT: '待接单',
  ACCEPTED: '待取货',
  PICKED_UP: '运输中',
  DELIVERED: '待确认',
  COMPLETED: '已完成',
  CANCELLED: '已取消',
} satisfies Record<WaybillStatus, string>

/** For messages: what has happened, such as 已取货. `WAYBILL_STATUS_TEXT` says what is going on: 运输中. */
export const WAYBILL_EVENT_TEXT: TextByCode = {
  PENDING_ACCEPT: '待接单',
  ACCEPTED: '已接单',
  PICKED_UP: '已取货',
  DELIVERED: '已送达',
  COMPLETED: '已完成',
  CANCELLED: '已取消',
} satisfies Record<WaybillStatus, string>

/** Text colours that are dark enough for small tags. */
const INK = {
  wait: 'var(--tone-wait)',
  hot: 'var(--tone-hot)',
  done: 'var(--color-down)',
  off: 'var(--tone-off)',
} as const

/**
 * Each text colour is paired with its own pale background, so change the two together.
 */
export const WAYBILL_STATUS_COLORS: TagColors = {
  PENDING_ACCEPT: { text: INK.wait, bg: '#fff8e6' },
  ACCEPTED: { text: ThemePalette.primary, bg: ThemePalette.primaryBg },
  PICKED_UP: { text: INK.wait, bg: '#fdf3e6' },
  DELIVERED: { text: INK.hot, bg: '#fff2e8' },
  COMPLETED: { text: INK.done, bg: '#f0faf4' },
  CANCELLED: { text: INK.off, bg: '#f2f3f2' },
} satisfies Record<WaybillStatus, object>

export interface WaybillListTab {
  key: string
  text: string
  /**
   * Empty in the `all` tabs, where it has to be read as "no restriction", not as "matches
   * nothing".
   */
  statuses: readonly WaybillStatus[]
  /** Leaves out waybills that are settled monthly, because they have a tab of their own. */
  excludeMonthly?: true
  /**
   * The counterpart of `excludeMonthly`. Two tabs with the same statuses, one with each flag,
   * split the waybills without overlap.
   */
  onlyMonthly?: true
}

/**
 * Both `done` and `monthly` list COMPLETED, so the statuses alone can't tell them apart: a filter
 * must also apply the flags. `doing` joins the three steps between acceptance and completion.
 */
export const MERCHANT_WAYBILL_TABS: readonly WaybillListTab[] = [
  { key: 'all', text: '全部', statuses: [] },
  { key: 'pending', text: '待接单', statuses: ['PENDING_ACCEPT'] },
  { key: 'doing', text: '进行中', statuses: ['ACCEPTED', 'PICKED_UP', 'DELIVERED'] },
  { key: 'done', text: '已完成', statuses: ['COMPLETED'], excludeMonthly: true },
  { key: 'monthly', text: '月结单', statuses: ['COMPLETED'], onlyMonthly: true },
  { key: 'cancelled', text: '已取消', statuses: ['CANCELLED'] },
]

/**
 * Drivers get a tab for each step instead of one for all running waybills. PENDING_ACCEPT and
 * CANCELLED have no tab of their own here. DELIVERED reads 待支付, unlike its status label 待确认.
 */
export const DRIVER_WAYBILL_TABS: readonly WaybillListTab[] = [
  { key: 'all', text: '全部', statuses: [] },
  { key: 'todo', text: '待取货', statuses: ['ACCEPTED'] },
  { key: 'doing', text: '运输中', statuses: ['PICKED_UP'] },
  { key: 'unpaid', text: '待支付', statuses: ['DELIVERED'] },
  { key: 'done', text: '已完成', statuses: ['COMPLETED'], excludeMonthly: true },
  { key: 'monthly', text: '月结单', statuses: ['COMPLETED'], onlyMonthly: true },
]

/**
 * Without the monthly flags, `done` covers completed waybills of both settlement methods.
 */
export const ADMIN_WAYBILL_TABS: readonly WaybillListTab[] = [
  { key: 'all', text: '全部', statuses: [] },
  { key: 'pending', text: '待接单', statuses: ['PENDING_ACCEPT'] },
  { key: 'accepted', text: '已接单', statuses: ['ACCEPTED'] },
  { key: 'doing', text: '运输中', statuses: ['PICKED_UP'] },
  { key: 'delivered', text: '已送达', statuses: ['DELIVERED'] },
  { key: 'done', text: '已完成', statuses: ['COMPLETED'] },
]

export const WAYBILL_CANCEL_REASONS = [
  '计划有变不需要发货',
  '运费价格需重新调整',
  '联系不上司机/重新呼叫',
  '货物信息填错',
  '其他原因',
] as const

// ---- settlement of the freight

export const SETTLE_METHOD = { OFFLINE: 'OFFLINE', MONTHLY: 'MONTHLY' } as const

export type SettleMethod = ValueOf<typeof SETTLE_METHOD>

export const SETTLE_METHOD_TEXT: TextByCode = { OFFLINE: '线下现结', MONTHLY: '企业月结' }

/** Shown after the status of a completed waybill. */
export const SETTLE_METHOD_SHORT_TEXT: TextByCode = { OFFLINE: '线下现结', MONTHLY: '月结记账' }

/** Messages for the user who has just chosen a method. */
export const SETTLE_METHOD_NOTES: TextByCode = {
  OFFLINE: '已选择线下现结，司机送达并经确认后结算',
  MONTHLY: '已选择企业月结，将计入月结账单',
}

/**
 * The keys are the codes of `SETTLE_METHOD`, but `text` is longer than in `SETTLE_METHOD_TEXT`:
 * 线下现结支付 instead of 线下现结.
 */
export const SETTLE_METHOD_OPTIONS = [
  { key: 'OFFLINE', text: '线下现结支付', tag: '当面结清', desc: '与司机当面结清（现金 / 微信）' },
  { key: 'MONTHLY', text: '企业月结支付', tag: '月结挂账', desc: '记入本月企业月结账单，月末统一核销' },
] as const

// ---- paper receipts of long hauls

export const RECEIPT_STATUS = { NONE: 'NONE', UPLOADED: 'UPLOADED', MAILED: 'MAILED', SIGNED: 'SIGNED' } as const

export type ReceiptStatus = ValueOf<typeof RECEIPT_STATUS>

export const RECEIPT_STATUS_TEXT: TextByCode = {
  NONE: '待上传',
  UPLOADED: '已上传',
  MAILED: '已寄回',
  SIGNED: '已签收',
} satisfies Record<ReceiptStatus, string>

/**
 * Checked like the waybill colours: each receipt status needs an entry.
 */
export const RECEIPT_STATUS_COLORS: TagColors = {
  NONE: { text: INK.off, bg: '#f2f3f2' },
  UPLOADED: { text: INK.wait, bg: '#fff8e6' },
  MAILED: { text: INK.wait, bg: '#fdf3e6' },
  SIGNED: { text: INK.done, bg: '#f0faf4' },
} satisfies Record<ReceiptStatus, object>

// ---- transport demands

export const TRANSPORT_IN_MARKET = 'IN_MARKET'
export const TRANSPORT_IN_MARKET_TEXT = '场内调货'
export const TRANSPORT_IN_MARKET_DESC = '市场内档口 ↔ 场内目的地，短途转运'

/**
 * The same string as `DRIVER_TYPE_LONG_HAUL`, just as the two IN_MARKET codes are equal, so a
 * transport type can be compared directly with a driver type.
 */
export const TRANSPORT_LONG_HAUL = 'LONG_HAUL'
export const TRANSPORT_LONG_HAUL_TEXT = '场外长途'
export const TRANSPORT_LONG_HAUL_DESC = '市场 → 外埠城市，干线长途'

/** Offered while the back end's list of vehicle models is empty or has not loaded. */
export const VEHICLE_OPTIONS = [
  { value: '农用三轮平板', label: '农用三轮平板 (短途快送)' },
  { value: '依维柯/金杯厢货', label: '金杯/依维柯封闭厢货' },
  { value: '4.2米箱式货车', label: '4.2米箱式货车 (标准载重3吨)' },
  { value: '4.2米高栏货车', label: '4.2米高栏货车 (易通风装卸)' },
  { value: '4.2米冷藏车', label: '4.2米温控冷藏车 (生鲜冷链)' },
] as const satisfies readonly Option[]

/**
 * Depends on the order above: it takes the flatbed tricycle and the closed van. An option inserted
 * before them would push one of them out.
 */
export const VEHICLE_OPTIONS_IN_MARKET = VEHICLE_OPTIONS.slice(0, 2)

export const PACKAGE_UNITS = ['箱', '筐', '袋'] as const

export const LOAD_MODE_OPTIONS = [
  { key: 'FULL', text: '整车' },
  { key: 'LESS', text: '零担' },
] as const

export const MARKET_ZONES = [
  '精品果品交易区',
  '无公害蔬菜交易区',
  '水产海鲜冻品区',
  '生鲜肉禽交易区',
  '粮油干调副食区',
] as const

/**
 * Not one of `LONG_HAUL_CITIES`, so a picker that offers only that list can't show it as selected.
 */
export const DEFAULT_ORIGIN_CITY = '保定'

export const LONG_HAUL_CITIES = [
  '北京',
  '天津',
  '石家庄',
  '郑州',
  '济南',
  '太原',
  '沈阳',
  '上海',
  '广州',
  '西安',
] as const

/**
 * Equals the `text` of the `asap` preset below, not its longer `value`.
 */
export const DEFAULT_PICKUP_TEXT = '立即取货'

/**
 * `text` is the short label, `value` the wording that stands for the choice. The days and times
 * are fixed texts and aren't calculated from the clock.
 */
export const PICKUP_TIME_PRESETS = [
  { key: 'asap', text: '立即取货', value: '立即取货（越快越好）' },
  { key: 'today', text: '今天 15:30', value: '今天 15:30' },
  { key: 'tomorrow', text: '明天 08:00', value: '明天 08:00' },
] as const

/**
 * Split at single spaces, so a name can't contain one. The first two pieces end with a space:
 * without it, the last name of a piece would merge with the first of the next. A double space
 * would add an empty suggestion.
 */
export const CARGO_NAME_SUGGESTIONS = (
  '西红柿 西瓜 西兰花 西梅 西洋芹 西葫芦 红富士苹果 车厘子 砂糖橘 沃柑 海南金钻凤梨 黄瓜 土豆 大白菜 寿光黄瓜 草莓 ' +
  '猕猴桃 葡萄 提子 香蕉 芒果 水蜜桃 哈密瓜 洋葱 大蒜 生姜 辣椒 茄子 丝瓜 苦瓜 冬瓜 南瓜 鸡蛋 冻品牛肉 海鲜水产 ' +
  '粮油副食 散装干果'
).split(' ')

// ---- messages

export const MESSAGE_TYPE_TEXT: TextByCode = {
  LOGISTICS: '物流',
  TRADE: '交易',
  SETTLEMENT: '结算',
  APPROVAL: '审批',
  TODO: '待办',
  NOTICE: '通知',
  SYSTEM: '系统',
}

/**
 * Some events have two spellings with the same title, such as `pickedup` and `picked_up`, or
 * `payment` and `paid`. Keys have to match exactly, so keep both.
 */
export const LOGISTICS_EVENT_TITLES: TextByCode = {
  'logistics.demand.published': '需求已发布',
  'logistics.order.published': '需求已发布',
  'logistics.order.accepted': '司机已接单',
  'logistics.order.pickedup': '司机已取货',
  'logistics.order.picked_up': '司机已取货',
  'logistics.order.delivered': '司机已送达',
  'logistics.order.completed': '运单已完结',
  'logistics.order.payment': '运费已结算',
  'logistics.order.paid': '运费已结算',
  'logistics.demand.cancelled': '需求已取消',
  'logistics.order.cancelled': '运单已取消',
}

/**
 * Separate from the event titles because a key can occur in both: `logistics.order.accepted` reads
 * 司机已接单 as an event, but 待处理接单 as a task.
 */
export const LOGISTICS_TODO_TITLES: TextByCode = {
  LOGISTICS_ORDER_DETAIL: '待处理运单',
  'logistics.order.delivered.confirm': '待确认送达',
  'logistics.order.accepted': '待处理接单',
}

// ---- administration

export const LOGISTICS_PERMISSIONS = [
  {
    key: 'view_statistics',
    name: '数据大盘查看',
    category: '数据统计',
    description: '可查看任意时间区间、日/周/月/年订单数量与运费金额、环比与品类走势',
  },
  {
    key: 'query_monthly_bills',
    name: '商户月结账单查询',
    category: '财务月结',
    description: '支持按多商户与任意月份精准查询月结费用、对账明细与核销标记',
  },
  {
    key: 'order_dispatch_manage',
    name: '全盘订单调度监控',
    category: '运营调度',
    description: '实时监控今日及任意时间段全市场运单流转、装卸凭证与运力调度',
  },
  {
    key: 'admin_account_grant',
    name: '管理员权限分配',
    category: '权限分配',
    description: '由系统管理员添加运营调度人员并赋予相应功能权限',
  },
] as const

/**
 * Derived from the list above, so a permission is named in one place: `view_statistics` gives
 * 数据大盘查看.
 */
export const LOGISTICS_PERMISSION_NAMES: TextByCode = Object.fromEntries(
  LOGISTICS_PERMISSIONS.map(({ key, name }) => [key, name]),
)

// ---- tab bars

export interface LogisticsTabItem {
  key: string
  text: string
  /**
   * Typed as `PageUrl`, so the compiler checks the links written in these lists.
   */
  path: PageUrl
  icon: string
  /** true: a page of the app's main tab bar. */
  tab?: true
}

/**
 * One object shared by the merchant and warehouse lists, so a change to it shows in all of them.
 * Drivers have a page of their own for this key, without `tab`.
 */
const MINE_TAB: LogisticsTabItem = { key: 'mine', text: '我的', path: '/pages/mine/index', icon: 'mine', tab: true }

export const LOGISTICS_MERCHANT_TABS: readonly LogisticsTabItem[] = [
  { key: 'ship', text: '运输需求', path: '/pages-logistics/merchant/ship/index', icon: 'publish' },
  { key: 'order', text: '运单', path: '/pages-logistics/merchant/order/index', icon: 'order' },
  { key: 'message', text: '消息', path: '/pages-logistics/merchant/message/index', icon: 'message' },
  MINE_TAB,
]

export const DRIVER_TABS_WITH_RECEIPT: readonly LogisticsTabItem[] = [
  { key: 'hall', text: '货源大厅', path: '/pages-logistics/driver/hall/index', icon: 'hall' },
  { key: 'order', text: '运单', path: '/pages-logistics/driver/order/index', icon: 'order' },
  { key: 'receipt', text: '回单', path: '/pages-logistics/driver/receipt/index', icon: 'receipt' },
  { key: 'message', text: '消息', path: '/pages-logistics/driver/message/index', icon: 'message' },
  { key: 'mine', text: '我的', path: '/pages-logistics/driver/mine/index', icon: 'mine' },
]

/**
 * Leaves four tabs in the same order. The entries are the same objects as in the longer list, not
 * copies.
 */
export const DRIVER_TABS = DRIVER_TABS_WITH_RECEIPT.filter(({ key }) => key !== 'receipt')

export const LOGISTICS_ADMIN_TABS: readonly LogisticsTabItem[] = [
  { key: 'stat', text: '统计大盘', path: '/pages-logistics/admin/stat/index', icon: 'stat' },
  { key: 'billing', text: '商户月结', path: '/pages-logistics/admin/billing/index', icon: 'billing' },
  { key: 'order', text: '订单监控', path: '/pages-logistics/admin/order/index', icon: 'order' },
  { key: 'perm', text: '权限', path: '/pages-logistics/admin/perm/index', icon: 'perm' },
]

/**
 * `warehouseMessageTab` is called here before its declaration further down. That works because
 * function declarations are hoisted; as a `const` arrow function it would throw while the module
 * loads.
 */
export const WAREHOUSE_KEEPER_TABS: readonly LogisticsTabItem[] = [
  { key: 'work', text: '作业台', path: '/pages-logistics/warehouse/appointment/keeper', icon: 'hall' },
  { key: 'doc', text: '库管单', path: '/pages-logistics/warehouse/doc/index', icon: 'order' },
  warehouseMessageTab(WAREHOUSE_ROLE.KEEPER),
  MINE_TAB,
]

export const WAREHOUSE_BOSS_TABS: readonly LogisticsTabItem[] = [
  { key: 'board', text: '仓储分析', path: '/pages-logistics/warehouse/report/index', icon: 'stat' },
  { key: 'doc', text: '单据总览', path: '/pages-logistics/warehouse/doc/index', icon: 'order' },
  warehouseMessageTab(WAREHOUSE_ROLE.BOSS),
  MINE_TAB,
]

/**
 * The `type` parameter is part of the path, so a comparison with the bare route of the current
 * page has to ignore the query.
 */
export const WAREHOUSE_QC_TABS: readonly LogisticsTabItem[] = [
  { key: 'doc', text: '到货单据', path: '/pages-logistics/warehouse/doc/index?type=inbound', icon: 'order' },
  warehouseMessageTab(WAREHOUSE_ROLE.QC),
  MINE_TAB,
]

/**
 * All warehouse roles share the merchant's message page, and `wh` tells it which role opened it:
 * for the keeper, the link ends in `?wh=warehouse_keeper`.
 */
function warehouseMessageTab(role: WarehouseRole): LogisticsTabItem {
  // `as const` keeps the template's literal type. Without it, `path` would widen to `string` and
  // its form could no longer be checked against `PageUrl`.
  const path = `/pages-logistics/merchant/message/index?wh=${role}` as const
  return { key: 'message', text: '消息', path, icon: 'message' }
}
