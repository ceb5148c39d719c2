/*
 * Serves the list of a company's warehouse warrants and the detail page of a single one.
 * `warrantRow` joins a warrant with its batch, storage place and owner, and `warrantDetail`
 * extends that row with loans, applications and the status log. The rows and details are put
 * together anew for each request and not stored here. The list stays within the viewed company,
 * while the detail page also opens for finance officers.
 */
import { Hono } from 'hono'
import type { FinanceWarrant, FinanceWarrantDetail } from '@/api/finance'
import { WARRANT_LIST_TABS } from '@/domain/finance-const'
import type { Tour } from '../app'
import { resolveDates } from '../dates'
import { ok, refuse } from '../envelope'
import { companyOf, type Market } from '../market'
import type { Demo } from '../session'
import { findPlace, MARKET, placeNo } from '../warehouse/places'
import { isOfficer, viewedCompany } from './access'
import { flowsOf } from './flows'
import { insuranceNoOf } from './insurance'
import { applyNoOf, warrantBatch, issueOf, pledgesOf, pledgeStatus, valueOf, type Warrant } from './loans'

/**
 * `as const` keeps the fixed path in the type instead of widening it to `string`.
 */
const APPLES = `/pages-finance/warrant/detail/index?warrantNo=${resolveDates('CD{-65}501', new Date())}` as const

export const TOUR: Tour[] = [
  { url: '/pages-finance/warrant/index', as: '06' },
  { url: '/pages-finance/warrant/index?status=40', as: '06' },
  { url: '/pages-finance/warrant/index', as: '02', note: '没有仓单' },
  { url: APPLES, as: '06' },
  { url: '/pages-finance/warrant/detail/index', as: '06', note: '没有编号' },
]

/**
 * The batch's `locationId` must belong to an existing place, or reading `place.warehouse` throws.
 * A missing owner only leaves `ownerName` undefined.
 */
function warrantRow(market: Market, warrant: Warrant): FinanceWarrant {
  const { warrantNo, bizStatus, baseQuantity, unitName, expireDate, tenantCode } = warrant
  const { cargoName, batchNo, locationId } = warrantBatch(market, warrant)
  const place = findPlace(market, locationId)!
  return {
    warrantNo,
    bizStatus,
    cargoName,
    batchNo,
    baseQuantity,
    unitName,
    warehouseName: place.warehouse.whName,
    locationNo: placeNo(place),
    ownerName: companyOf(market, tenantCode)?.companyName,
    ...valueOf(warrant),
    expireDate,
  }
}

/** The status of a loan's application, by the status of the loan (a code of `PledgeStatus`). */
const APPLY_STATUS: Readonly<Record<number, number>> = {
  20: 30,
  30: 40,
  40: 40,
  50: 50,
  60: 60,
  70: 70,
  80: 70,
  90: 95,
  99: 80,
}

/**
 * Loans and log entries are looked up by the warrant's own `tenantCode`, not the viewer's, so an
 * officer sees those of the owner. The frozen quantity is what the batch holds minus what is
 * available: 500 with 300 available gives 200.
 */
function warrantDetail(market: Market, warrant: Warrant): FinanceWarrantDetail {
  const { warrantId, warrantNo, tenantCode, valuationPrice, pledgeRatio, unitName } = warrant
  const batch = warrantBatch(market, warrant)
  const owner = companyOf(market, tenantCode)
  const keeper = companyOf(market, MARKET)
  // These loans are used twice, once as `pledges` with their own status and once as `applies` with
  // the status translated by `APPLY_STATUS`. A loan at 99, for example, shows its application at
  // 80.
  const pledges = pledgesOf(market, tenantCode).filter((pledge) => pledge.warrantId === warrantId)
  return {
    ...warrantRow(market, warrant),
    warrantNo,
    cargoCategory: market.varieties.find(({ categoryId }) => categoryId === batch.categoryId)?.name,
    specText: batch.specText,
    originName: batch.originName,
    produceDate: batch.inTime,
    qualityLevel: batch.qualityLevel,
    declaredValue: valueOf(warrant).valuationAmount,
    valuationPrice,
    pledgeRatio,
    insuranceNo: insuranceNoOf(market, warrantNo),
    createTime: issueOf(market, warrant).time,
    items: [
      {
        batchNo: batch.batchNo,
        quantity: batch.quantity,
        unitName,
        freezeQty: batch.quantity - batch.availQuantity,
      },
    ],
    parties: [
      {
        partyRole: 'OWNER',
        partyName: owner?.companyName,
        agentName: owner?.contactUserName,
        agentPhone: owner?.contactPhone,
      },
      { partyRole: 'CUSTODIAN', partyName: keeper?.companyName },
    ],
    pledges: pledges.map((pledge) => {
      // This `pledgeRatio` is the loan's own and hides the warrant's ratio of the same name from
      // the outer scope.
      const { pledgeNo, institutionName, productName, pledgeAmount, pledgeRatio } = pledge
      return { pledgeNo, status: pledgeStatus(market, pledge), institutionName, productName, pledgeAmount, pledgeRatio }
    }),
    applies: pledges.map((pledge) => ({
      applyNo: applyNoOf(pledge),
      status: APPLY_STATUS[pledgeStatus(market, pledge)],
      amount: pledge.pledgeAmount,
      termMonths: pledge.termMonths,
      annualRate: pledge.annualRate,
    })),
    logs: flowsOf(market, tenantCode)
      .filter((event) => event.warrantNo === warrantNo && event.type === 'STATUS')
      .map(({ title, fromStatus, toStatus, operator, desc, time }) => {
        return { action: title, fromStatus, toStatus, operatorName: operator, reason: desc, createTime: time }
      }),
  }
}

export const routes = new Hono<Demo>()

routes.get('/app/finance/warrants', (c) => {
  const { market } = c.var
  const tenantCode = viewedCompany(c)
  const { status = 'all', keyword = '' } = c.req.query()
  // `filter` and `map` create new arrays, so `reverse` puts the latest first without reordering
  // `market.warrants`. An empty keyword matches every row.
  const rows = market.warrants
    .filter((warrant) => warrant.tenantCode === tenantCode)
    .map((warrant) => warrantRow(market, warrant))
    .filter(({ warrantNo, cargoName, batchNo }) => `${warrantNo} ${cargoName} ${batchNo}`.includes(keyword.trim()))
    .reverse()
  // Query values are text, so the numeric status is converted before comparing: 40 matches '40'.
  const under = (tab: string) => rows.filter(({ bizStatus }) => tab === 'all' || String(bizStatus) === tab)
  // The counts follow the keyword but not the chosen tab, so switching tabs leaves them unchanged.
  const counts = Object.fromEntries(WARRANT_LIST_TABS.map(({ value }) => [value, under(value).length]))
  return ok(c, { list: under(status), counts })
})

/** Finance officers can see the warrants of all companies. */
routes.get('/app/finance/warrant', (c) => {
  const { market } = c.var
  const tenantCode = viewedCompany(c)
  const warrant = market.warrants.find(({ warrantNo }) => warrantNo === c.req.query('warrantNo'))
  // A missing, unknown or forbidden number gets the same answer, which doesn't reveal whether the
  // warrant exists.
  if (!warrant || (warrant.tenantCode !== tenantCode && !isOfficer(c))) return refuse('仓单不存在或无权查看')
  return ok(c, warrantDetail(market, warrant))
})
