/*
 * Shows administrators the waybills of the market with filters, tabs and totals. `filterWaybills`
 * checks the right, picks the period and applies the other filters; the general waybill list uses
 * it too for the administrator role. The route then applies the tab and computes its figures from
 * what is left.
 */
import { Hono, type Context } from 'hono'
import { ADMIN_WAYBILL_TABS } from '@/domain/logistics-const'
import { sumMoney } from '@/domain/money'
import type { Tour } from '../app'
import { okMore } from '../envelope'
import type { Demo } from '../session'
import { marketOfAdmin } from './billing'
import { matchesKeyword, isInTab, periodOf, type DemoWaybill, waybillRow, waybillsWithin } from './waybills'

export const TOUR: Tour[] = [{ url: '/pages-logistics/admin/order/index', as: '10' }]

export const routes = new Hono<Demo>()

routes.get('/app/logistics/admin/order/page', (c) => {
  const { market, inPeriod, rows } = filterWaybills(c)
  const tab = ADMIN_WAYBILL_TABS.find(({ key }) => key === c.req.query('tabKey')) ?? ADMIN_WAYBILL_TABS[0]!
  const shown = rows.filter((waybill) => isInTab(tab, waybill))
  // Counts within the chosen tab, so the figures describe the list on screen and not the whole
  // period.
  const count = (isCounted: (waybill: DemoWaybill) => boolean) => shown.filter(isCounted).length
  // Cancelled waybills count in `total` but not in `sumFreight`: one completed at 100 and one
  // cancelled at 40 give 2 and 100. The options come from the whole period, so choosing one
  // doesn't make the others disappear.
  return okMore(
    c,
    shown.map((waybill) => waybillRow(market, waybill, c.req.url)),
    {
      total: shown.length,
      completedCount: count(({ status }) => status === 'COMPLETED'),
      doingCount: count(({ status }) => ['ACCEPTED', 'PICKED_UP', 'DELIVERED'].includes(status)),
      sumFreight: sumMoney(shown.filter(({ status }) => status !== 'CANCELLED').map(({ freight }) => freight)),
      vehicleOptions: optionsOf(inPeriod.map(({ vehicleRequirement }) => vehicleRequirement)),
      temperatureOptions: optionsOf(inPeriod.map(({ temperatureReq }) => temperatureReq)),
    },
  )
})

/** `inPeriod`: all waybills of the chosen period. `rows`: those that also match the other filters, whatever the tab. */
export function filterWaybills(c: Context<Demo>) {
  const market = marketOfAdmin(c)
  const { days, keyword, vehicleRequirement, temperatureReq } = c.req.query()
  const inPeriod = waybillsWithin(market, periodOf(days))
  // An empty filter lets everything pass. The row, which the search needs, is built last and only
  // if there is a keyword.
  const rows = inPeriod.filter(
    (waybill) =>
      (!vehicleRequirement || waybill.vehicleRequirement === vehicleRequirement) &&
      (!temperatureReq || waybill.temperatureReq === temperatureReq) &&
      (!keyword || matchesKeyword(waybillRow(market, waybill, c.req.url), keyword)),
  )
  return { market, inPeriod, rows }
}

function optionsOf(texts: (string | undefined)[]): string[] {
  // The cast is needed because the type still includes undefined after the filter has removed it.
  return [...new Set(texts.filter((text) => text !== undefined && text !== ''))].sort() as string[]
}
