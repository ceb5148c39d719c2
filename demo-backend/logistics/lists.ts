/*
 * Serves waybill lists to shippers, drivers and administrators, along with tab counts, the hall of
 * open loads and the details of one waybill. `waybillsAndTabs` turns the requested role into a set
 * of waybills and the tabs for it; the list and the counts both start there. The list and the hall
 * end in `foundIn`, which turns waybills into rows and applies the search word. The scenarios at
 * the top check the writes made from the shipper and driver lists.
 */
import { Hono, type Context } from 'hono'
import { dayText } from '@/core/format/days'
import {
  ADMIN_WAYBILL_TABS,
  DRIVER_WAYBILL_TABS,
  MERCHANT_WAYBILL_TABS,
  type WaybillListTab,
} from '@/domain/logistics-const'
import type { Tour, Write } from '../app'
import { ok, okMore, refuse } from '../envelope'
import { signedIn, type Demo } from '../session'
import { filterWaybills } from './monitor'
import { fittingVehicle } from './vehicles'
import {
  findWaybill,
  matchesKeyword,
  isInTab,
  monthOf,
  ownWaybills,
  roleIn,
  type DemoWaybill,
  waybillDetail,
  waybillRow,
  waybillsOf,
} from './waybills'

export const TOUR: Tour[] = [
  { url: '/pages-logistics/merchant/order/index', as: '06' },
  { url: '/pages-logistics/merchant/order/index', as: '23', note: '一个月 130 单月结' },
  { url: '/pages-logistics/merchant/order/index', as: '12', note: '没有运单' },
  { url: '/pages-logistics/merchant/order/index', note: '未登录' },
  { url: '/pages-logistics/driver/order/index', as: '05' },
  { url: '/pages-logistics/driver/order/index', as: '29' },
]

const SHIPPER_LIST = { url: '/pages-logistics/merchant/order/index', as: '06' } as const

export const WRITES: Write[] = [
  {
    ...SHIPPER_LIST,
    tap: ['确认送达', '确认送达'],
    look: (market) => findWaybill(market, 5011).status,
    result: 'COMPLETED',
  },
  {
    ...SHIPPER_LIST,
    open: '选择支付方式',
    tap: ['确认支付'],
    // The plain run keeps the preset payment method. `other` names a different choice on the same
    // sheet and the value it must lead to.
    look: (market) => findWaybill(market, 5011).paymentMethod,
    result: 'OFFLINE',
    other: { choice: '企业月结支付 月结挂账 记入本月企业月结账单，月末统一核销', result: 'MONTHLY' },
  },
  {
    ...SHIPPER_LIST,
    open: '修改运费',
    fill: { '运费金额 (元)': '45.5' },
    tap: ['确认修改运费'],
    look: (market) => findWaybill(market, 5008).freight,
    result: 45.5,
  },
  {
    ...SHIPPER_LIST,
    open: '取消订单',
    tap: ['确认取消订单'],
    look: (market) => findWaybill(market, 5008).cancelReason,
    result: '计划有变不需要发货',
    other: { choice: '货物信息填错', result: '货物信息填错' },
  },
  {
    url: '/pages-logistics/driver/order/index',
    as: '05',
    open: '录入实收金额',
    fill: { 实收金额: '1580' },
    tap: ['确认录入'],
    look: (market) => findWaybill(market, 5003).actualAmount,
    result: 1580,
  },
]

/** Not a tab on any page. The logistics centre requests it to show drivers their current load. */
const CURRENT: WaybillListTab = { key: 'current', text: '', statuses: ['ACCEPTED', 'PICKED_UP', 'DELIVERED'] }

export const routes = new Hono<Demo>()

routes.get('/app/logistics/order/page', (c) => {
  const { tabKey, month, transportType } = c.req.query()
  const { own, tabs } = waybillsAndTabs(c)
  // An unknown or missing key selects the first tab, so no list of tabs may be empty.
  const tab = tabs.find(({ key }) => key === tabKey) ?? tabs[0]!
  // An empty month or transport type sets no limit.
  const rows = own.filter(
    (waybill) =>
      isInTab(tab, waybill) &&
      (!month || monthOf(waybill) === month) &&
      (!transportType || waybill.transportType === transportType),
  )
  const found = foundIn(c, rows)
  // Counted before tab, month and search word apply, so shippers and drivers see the same number
  // on each tab, while `total` follows the search. For administrators, `own` has already passed
  // the filters of `filterWaybills`.
  const pendingCount = own.filter(({ status }) => status === 'PENDING_ACCEPT').length
  return okMore(c, found, { total: found.length, pendingCount })
})

routes.get('/app/logistics/order/count', (c) => {
  const { own, tabs } = waybillsAndTabs(c)
  const month = dayText().slice(0, 7) // shippers only see the bill of this month
  // The month limit applies if the tab is `onlyMonthly` and the query names the role 'merchant'.
  // For drivers and administrators, a monthly waybill of an earlier month still counts.
  const isShown = (waybill: DemoWaybill, tab: WaybillListTab) =>
    isInTab(tab, waybill) && (!tab.onlyMonthly || c.req.query('role') !== 'merchant' || monthOf(waybill) === month)
  return ok(c, Object.fromEntries(tabs.map((tab) => [tab.key, own.filter((one) => isShown(one, tab)).length])))
})

/**
 * For administrators, `filterWaybills` refuses users without the right and already applies the
 * period and the filters in the query. Any role other than 'admin' and 'driver' is treated as a
 * shipper. `CURRENT` is added for drivers so that its key is found; otherwise a request for it
 * would fall back to the first tab.
 */
function waybillsAndTabs(c: Context<Demo>) {
  const role = c.req.query('role')
  if (role === 'admin') return { own: filterWaybills(c).rows, tabs: ADMIN_WAYBILL_TABS }
  const own = ownWaybills(c.var.market, signedIn(c).person, role === 'driver' ? 'driver' : 'merchant')
  return { own, tabs: role === 'driver' ? [...DRIVER_WAYBILL_TABS, CURRENT] : MERCHANT_WAYBILL_TABS }
}

routes.get('/app/logistics/hall/page', (c) => {
  const { market } = c.var
  const { person } = signedIn(c)
  const { driverType, sort } = c.req.query()
  // The query's `driverType` is compared with `transportType`, so both must use the same codes. A
  // load is left out if `fittingVehicle` finds nothing for this person.
  const open = waybillsOf(market).filter(
    ({ status, transportType, vehicleRequirement }) =>
      status === 'PENDING_ACCEPT' &&
      (!driverType || transportType === driverType) &&
      fittingVehicle(market, person, vehicleRequirement),
  )
  // `sort` works in place, but `open` is a new array made by `filter`, so the market's own order
  // is untouched. The highest freight comes first.
  return okMore(c, foundIn(c, sort === 'price' ? open.sort((a, b) => b.freight - a.freight) : open))
})

/** The waybills that match the search word, as rows. */
function foundIn(c: Context<Demo>, waybills: DemoWaybill[]) {
  // Rows are built first because the search word is matched against the row, not against the
  // stored waybill.
  const rows = waybills.map((waybill) => waybillRow(c.var.market, waybill, c.req.url))
  return rows.filter((row) => matchesKeyword(row, c.req.query('keyword')))
}

routes.get('/app/logistics/order/detail', (c) => {
  const { market } = c.var
  const { id, role = 'auto' } = c.req.query()
  const { person } = signedIn(c)
  const waybill = findWaybill(market, id)
  // `refuse` stands where a role is needed, so the details are built only once `roleIn` has found
  // one for this person. Without a role in the query, 'auto' is passed on to it.
  const viewRole = roleIn(market, waybill, person, role) ?? refuse('运单不存在或无权查看')
  return ok(c, waybillDetail(market, waybill, person, viewRole, c.req.url))
})
