/*
 * Backs the page on which a merchant or driver asks for goods to be tested. The read routes supply
 * its choices: stalls and rooms, varieties, and recently entered batches. The post route turns the
 * filled form into a test through orderTest, linked to the chosen batches by their entryIds.
 * Batches come from the gate records, and their plate and phone from the visit behind each one.
 */
import { Hono } from 'hono'
import type { EntryLookupRow } from '@/api/entry-batches'
import type { InspectionRequest, QualityStall, VarietyOption } from '@/api/quality'
import { dayAfter, dayText } from '@/core/format/days'
import { siteLabel } from '@/domain/warehouse'
import type { Tour, Write } from '../app'
import { ok, refuse } from '../envelope'
import { doOnce } from '../idempotency'
import { companyOf, type Market, nameOf } from '../market'
import { signedIn, type Demo } from '../session'
import { groupOf } from '../trade/prices'
import { placesOf } from '../warehouse/places'
import { type Batch, batches, latest, visitOf } from './gate'
import { openTestOf, orderTest, qualityTests } from './tests'

export const routes = new Hono<Demo>()

const PAGE = '/pages-quality/apply/index'

export const TOUR: Tour[] = [
  { url: PAGE, as: '01', note: '两家企业' },
  { url: PAGE, as: '02' },
  { url: PAGE, as: '03', note: '没有货位' },
  { url: PAGE, as: '12', note: '没有企业' },
  { url: PAGE, note: '未登录' },
]

export const WRITES: Write[] = [
  {
    url: PAGE,
    as: '03',
    fill: {
      '区号 / 货位': 'A区12号',
      车牌号: ['冀', 'F', '5', 'D', '6', '2', '0', '完成'],
      司机电话: '13900000020',
      销售地: ['河北省', '保定市', '确认'],
      品种1: ['大白菜 蔬菜 · 叶菜类'],
      样品1基数: '800',
    },
    tap: ['提交送检'],
    // Looks only at tests with an id above 100,000 and returns plate and stall for each. The
    // result must be exactly one pair, so a form submitted twice would show up as well.
    look: (market) =>
      qualityTests(market).flatMap((test) => (test.testId > 100_000 ? [[test.plateNo, test.stallName]] : [])),
    result: [['冀F5D620', 'A区12号']],
  },
]

/** A company's stalls, and its rooms in the warehouses. */
routes.get('/app/quality/stalls', (c) => {
  signedIn(c)
  const { market } = c.var
  const { tenantCode = '' } = c.req.query()
  const merchantName = nameOf(companyOf(market, tenantCode))
  // The check for a tenantCode comes first, so that a request without one doesn't match stalls
  // that have no tenant either.
  const stalls = market.stalls.flatMap(({ regionName, stalls }) =>
    stalls
      .filter((stall) => tenantCode && stall.tenantCode === tenantCode)
      .map(({ resourceId, resourceName }) => ({ resourceId, resourceName, regionName, merchantName })),
  )
  // Rooms take the shape of a stall, with the locationId as resourceId and the warehouse as
  // region, so the page can offer both in one list.
  const rooms = placesOf(market, tenantCode).map(({ warehouse: { whName }, room: { locationId, locationNo } }) => ({
    resourceId: locationId,
    resourceName: siteLabel({ whName, locationNo }),
    regionName: whName,
    merchantName,
  }))
  return ok<QualityStall[]>(c, [...stalls, ...rooms])
})

routes.get('/app/quality/variety/options', (c) => {
  const { market } = c.var
  const options = market.varieties.map((variety) => ({
    varietyName: variety.name,
    marketType: variety.marketType,
    categoryName: groupOf(market, variety)?.name,
  }))
  return ok<VarietyOption[]>(c, options)
})

// ---- requesting a test, and the batches to choose from

function lookupRow(market: Market, batch: Batch): EntryLookupRow {
  const { entryId, entryNo, entryTime, items } = batch
  const { plateNo, driverPhone } = visitOf(market, batch)
  return { entryId, batchNo: entryNo, entryNo, plateNo, driverPhone, entryTime, itemCount: items.length, items }
}

function batchesSince(market: Market, day: string): Batch[] {
  // Compares text, which works because dates are written from year to day. A time such as
  // 2026-12-31 06:31:01 is longer than the bare day 2026-12-31 and so sorts after it, which
  // includes the whole of that day.
  return latest(batches(market), ({ entryTime }) => entryTime).filter(({ entryTime }) => entryTime >= day)
}

routes.get('/app/quality/entry/lookup', (c) => {
  signedIn(c)
  const { market } = c.var
  const { phone, plateNo } = c.req.query()
  // Reaches back six days and includes today, seven calendar days in all: on 31 December it starts
  // with the 25th.
  const found = batchesSince(market, dayAfter(-6)).filter((batch) => {
    const visit = visitOf(market, batch)
    // A phone takes precedence, and the plate counts only without one. With neither, nothing is
    // found. The phone here is the driver's, whereas the route for today compares the contact's.
    return phone ? visit.driverPhone === phone : Boolean(plateNo) && visit.plateNo === plateNo
  })
  return ok<EntryLookupRow[]>(
    c,
    found.map((batch) => lookupRow(market, batch)),
  )
})

routes.get('/app/quality/entry/today', (c) => {
  signedIn(c)
  const { market } = c.var
  const { phone, traderName } = c.req.query()
  const found = batchesSince(market, dayText()).filter((batch) => {
    const visit = visitOf(market, batch)
    // The name given may be the trader's, the contact's or the company's, but has to match one of
    // them in full.
    const names = [visit.traderName, visit.contactName, companyOf(market, batch.tenantCode)?.companyName]
    const isNamed = (phone && visit.contactPhone === phone) || (traderName && names.includes(traderName))
    // Leaves out batches that already have an open test, since a second request for them would be
    // refused.
    return isNamed && !openTestOf(market, batch)
  })
  return ok<EntryLookupRow[]>(
    c,
    found.map((batch) => lookupRow(market, batch)),
  )
})

routes.post('/app/quality/test', async (c) => {
  const { market } = c.var
  const { person } = signedIn(c)
  const body = await c.req.json<InspectionRequest>()
  // An unknown code becomes undefined here instead of being passed on as received.
  const tenantCode = companyOf(market, c.req.query('tenantCode'))?.tenantCode
  // The test has to be ordered inside this callback: doOnce decides whether it runs, and outside
  // it a resent form would order a second test.
  const testId = await doOnce(c, body, () => {
    if (!body.samples.length || !body.vehicles.length) refuse('请填写送检品种和车辆')
    const { requestId, plateNo, driverPhone, traderName, contactPhone, zoneKeeper: stallName, sampleTime } = body
    const names = { plateNo, driverPhone, traderName, contactPhone, stallName }
    // The applicant is taken from the session and not from the body. Vehicles without an entryId
    // are dropped from entryIds, so 7 and null give just 7.
    return orderTest(market, {
      ...names,
      requestId,
      tenantCode,
      sampleTime,
      applicantUserId: person.userId,
      entryIds: body.vehicles.flatMap(({ entryId }) => entryId ?? []),
      sampleNames: body.samples.map(({ sampleName }) => sampleName),
    }).testId
  })
  return ok(c, testId)
})
