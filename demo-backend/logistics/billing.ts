/*
 * Serves the monthly freight bills to logistics administrators and settles them. Both routes start
 * from `billedWaybills` and `unsettled`, so settling picks up the waybills that the page counts as
 * pending, narrowed to the chosen merchants. No bill is stored: a waybill is settled once it has a
 * `freightId`, and the totals are added up again on each request. The admin check and the freight
 * sum are exported for the other administrator routes.
 */
import { Hono, type Context } from 'hono'
import type { LogisticsBilling, MerchantBill } from '@/api/logistics-admin'
import { dayText } from '@/core/format/days'
import type { Id } from '@/core/format/id'
import { includesId } from '@/core/format/id'
import { sumMoney } from '@/domain/money'
import type { Tour, Write } from '../app'
import { ok, refuse } from '../envelope'
import { companyOf, type Market } from '../market'
import { signedIn, type Demo } from '../session'
import { isAdmin, monthOf, stallOf, type DemoWaybill, waybillRow, waybillsOf } from './waybills'

/**
 * Read once when the module loads, so the tour and the write check keep the same month for as long
 * as the process runs.
 */
const MONTH = dayText().slice(0, 7)

export const TOUR: Tour[] = [
  { url: '/pages-logistics/admin/billing/index', as: '10' },
  { url: `/pages-logistics/billing-detail/index?month=${MONTH}&merchantId=100104`, as: '10' },
]

export const WRITES: Write[] = [
  {
    url: '/pages-logistics/admin/billing/index',
    as: '10',
    open: '有仓菌菇',
    tap: ['核销该户', '确定'],
    look: (market) =>
      unsettled(billedWaybills(market, MONTH)).filter(({ tenantCode }) => tenantCode === '100106').length,
    result: 0,
  },
]

/** The waybills on the monthly bills of all shippers. Each shipper sees their own in the tab 月结单. */
function billedWaybills(market: Market, month: string): DemoWaybill[] {
  return waybillsOf(market).filter(
    (waybill) => waybill.paymentMethod === 'MONTHLY' && waybill.status === 'COMPLETED' && monthOf(waybill) === month,
  )
}

export const freightOf = (waybills: readonly DemoWaybill[]) => sumMoney(waybills.map(({ freight }) => freight))
const unsettled = (waybills: readonly DemoWaybill[]) => waybills.filter(({ freightId }) => !freightId)

export const routes = new Hono<Demo>()

routes.get('/app/logistics/admin/billing', (c) => {
  const market = marketOfAdmin(c)
  const waybills = billedWaybills(market, c.req.query('month') ?? '')
  const open = unsettled(waybills)
  // A Set keeps the order in which values were first added, so merchants appear in the order of
  // their first waybill of the month.
  const merchants = [...new Set(waybills.map(({ tenantCode }) => tenantCode))]
  return ok<LogisticsBilling>(c, {
    summary: {
      totalAmount: freightOf(waybills),
      pendingAmount: freightOf(open),
      totalCount: waybills.length,
      pendingCount: open.length,
    },
    merchants: merchants.map((code) =>
      billOf(
        market,
        code,
        waybills.filter(({ tenantCode }) => tenantCode === code),
        c.req.url,
      ),
    ),
  })
})

function billOf(market: Market, tenantCode: string, waybills: DemoWaybill[], url: string): MerchantBill {
  const company = companyOf(market, tenantCode)
  // A count here, not a list as in the route above. With 5 waybills of which 2 have no
  // `freightId`, `settledCount` is 3 and `pendingCount` 2.
  const open = unsettled(waybills).length
  return {
    merchantId: tenantCode,
    name: company?.contactUserName,
    stallName: company?.tenantName,
    stallNumber: stallOf(market, tenantCode).number,
    phone: company?.contactPhone,
    amount: freightOf(waybills),
    count: waybills.length,
    settledCount: waybills.length - open,
    pendingCount: open,
    orders: waybills.map((waybill) => ({ ...waybillRow(market, waybill, url), settled: Boolean(waybill.freightId) })),
  }
}

routes.post('/app/logistics/admin/billing/settle', async (c) => {
  const market = marketOfAdmin(c)
  const { month, merchantIds } = await c.req.json<{ month: string; merchantIds: Id[] }>()
  // Settled waybills drop out before the merchants are matched. Repeating a request therefore
  // settles 0 and leaves the ids given the first time unchanged.
  const open = unsettled(billedWaybills(market, month)).filter(({ tenantCode }) => includesId(merchantIds, tenantCode))
  // Each waybill gets an id of its own, not one shared by the whole bill.
  for (const waybill of open) waybill.freightId = market.nextId()
  return ok(c, { settled: open.length })
})

/** The market, for logistics administrators. Refuses all other users. */
export function marketOfAdmin(c: Context<Demo>): Market {
  // Checked before the market is handed out, so a route that takes its market from here can't
  // forget the permission.
  if (!isAdmin(signedIn(c).person)) refuse('没有物流管理权限')
  return c.var.market
}
