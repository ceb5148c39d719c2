/*
 * Serves the archive of one merchant: a search, a profile with counters, lists of records by type,
 * trucks, and the details of a deal or contract. The row functions in ITEMS feed both the list
 * route and the counters, so a counter equals the length of its list. The list, truck and detail
 * routes get the company through archivedMerchant first and then filter the shared market by its
 * tenantCode or by ofMerchant. The detail routes look up a deal or contract among the company's
 * own rows, so one it has no part in comes back as null.
 */
import { Hono } from 'hono'
import type { ArchiveContractDetail, ArchiveTradeDetail } from '@/api/archive-records'
import type {
  ArchiveItemRow,
  MerchantArchive,
  MerchantArchiveRow,
  MerchantBookingRow,
  MerchantVehicleSummary,
  MerchantWeighRow,
} from '@/api/archives'
import { deliveryText, payTimingText } from '@/components/trade/order-texts'
import { AGREEMENT_MODE_OPTIONS, AGREEMENT_STATUS_OPTIONS, optionLabel } from '@/domain/agreement-const'
import { multiplyPrice } from '@/domain/money'
import { bookingStatusText, TEST_RESULT } from '@/domain/quality-const'
import { ORDER_STATUS_TEXT, PAY_STATUS_TEXT } from '@/domain/trade-const'
import { siteLabel } from '@/domain/warehouse'
import type { Tour } from '../app'
import { ok, okPage, refuse } from '../envelope'
import { type Company, companyOf, type Market, isSameId } from '../market'
import { signedIn, type Demo } from '../session'
import type { DemoOrder } from '../trade/orders'
import { leases } from '../warehouse/leases'
import { findPlace, MARKET, placesOf } from '../warehouse/places'
import {
  archivedMerchant,
  bookingsOf,
  GATE_FEE,
  goodsNames,
  isInspector,
  mayReadWholeArchive,
  ofMerchant,
  plannedTons,
  reportedTests,
  weighingsOf,
} from './archive-access'
import { latest, visitOf, type Weighing } from './gate'

const SEARCH = '/pages-archive/merchant/search'
const DETAIL = '/pages-archive/merchant/detail'
/**
 * Ends inside the query string, so each use has to append the tenantCode directly and then any
 * further parameters with an ampersand, as in 100101&type=trade.
 */
const ITEMS_OF = '/pages-archive/merchant/items?tenantCode='
const RECORDS = '/pages-archive/merchant/vehicle'
const VEHICLES = '/pages-archive/merchant/vehicles'
const TRADE = '/pages-archive/merchant/trade-detail'
const CONTRACT = '/pages-archive/merchant/contract-detail'

/**
 * The same page appears under several users where access changes the outcome: the profile of
 * 100101 is opened by 08, by its own merchant 01 and by the outsider 02. An entry without "as" is
 * visited signed out. The other notes mark edge cases such as a list with no records or an orderId
 * that doesn't exist.
 */
export const TOUR: Tour[] = [
  { url: SEARCH, as: '08' },
  { url: SEARCH, note: '未登录' },
  { url: `${DETAIL}?tenantCode=100101`, as: '08' },
  { url: `${DETAIL}?tenantCode=100101`, as: '01', note: '自己的' },
  { url: `${DETAIL}?tenantCode=100101`, as: '02', note: '旁人' },
  { url: `${ITEMS_OF}100101&type=trade`, as: '08' },
  { url: `${ITEMS_OF}100102&type=contract`, as: '08' },
  { url: `${ITEMS_OF}100105&type=bill`, as: '08', note: '很多' },
  { url: `${ITEMS_OF}100101&type=inspection`, as: '08' },
  { url: `${ITEMS_OF}100101&type=utility`, as: '08', note: '没有记录' },
  { url: `${RECORDS}?tenantCode=100101`, as: '08' },
  { url: `${VEHICLES}?tenantCode=100105`, as: '08' },
  { url: `${TRADE}?tenantCode=100101&orderId=4013`, as: '08' },
  { url: `${TRADE}?tenantCode=100101&orderId=9`, as: '08', note: '交易不存在' },
  { url: `${CONTRACT}?tenantCode=100102&sourceType=agreement&businessId=4501`, as: '08' },
  { url: `${CONTRACT}?tenantCode=100103&sourceType=lease&businessId=6705`, as: '08', note: '冷库租赁' },
]

export const routes = new Hono<Demo>()

// ---- a company's records, by type. The archive shows the length of each list as a counter.

const ITEMS: Readonly<Record<string, (market: Market, company: Company) => ArchiveItemRow[]>> = {
  // Stalls are grouped by region in the market, so the region name has to be carried down from the
  // outer level into each row.
  location: ({ stalls }, { tenantCode }) =>
    stalls.flatMap(({ regionName, stalls: own }) =>
      own
        .filter((stall) => stall.tenantCode === tenantCode)
        .map(({ resourceName, resourceCode }) => ({ title: resourceName, subtitle: regionName, extra: resourceCode })),
    ),
  // A missing lease date is dropped before joining, so a room with only a start date shows that
  // date alone, without a dangling tilde.
  coldStorage: (market, { tenantCode }) =>
    placesOf(market, tenantCode).map(({ warehouse: { whName }, room }) => ({
      title: siteLabel({ whName, locationNo: room.locationNo }),
      status: '使用中',
      dateRange: [room.leaseStart, room.leaseEnd].filter(Boolean).join(' ~ '),
    })),
  // The empty list keeps the type in the archive: its counter is 0 and its page is empty.
  house: () => [],
  contract: contractRows,
  // Bills aren't stored but derived, one for each weighing. The amount is GATE_FEE times the net
  // weight, the same product as feeAmount in weighRow, so change both together.
  bill: (market, company) =>
    weighingsOf(market, ofMerchant(company)).map(({ visit, time, netWeight }) => ({
      title: '进出场过磅费',
      subtitle: `${visit.plateNo} · ${netWeight} 吨`,
      status: '已支付',
      amount: multiplyPrice(GATE_FEE, netWeight),
      dateRange: time.slice(0, 10),
    })),
  utility: () => [],
  trade: (market, company) =>
    latest(tradesOf(market, company), ({ createTime }) => createTime).map((order) => tradeRow(market, order)),
  // One row stands for a whole test, with the names of its samples joined in the title. Cutting
  // sampleTime to 16 characters drops the seconds: 2026-12-31 06:32:00 becomes 2026-12-31 06:32.
  inspection: (market, company) =>
    reportedTests(market, ofMerchant(company)).map(
      ({ testId, testNo, samples, testResult, sampleTime, methodName }) => ({
        title: samples.map(({ sampleName }) => sampleName).join('、'),
        subtitle: testNo,
        status: TEST_RESULT[testResult ?? ''],
        dateRange: sampleTime.slice(0, 16),
        extra: methodName,
        inspectionId: testId,
      }),
    ),
}

/**
 * A company takes part in a deal as seller or as buyer. An order where it is both still counts
 * once, because the filter tests the order and not each side.
 */
function tradesOf({ orders }: Market, { tenantCode }: Company): DemoOrder[] {
  return orders.filter((order) => [order.sellerTenantCode, order.buyerTenantCode].includes(tenantCode))
}

/**
 * Keyed by the sourceType of an order. A number without an entry gives undefined, and the row then
 * has no mode text.
 */
const TRADE_MODES: Readonly<Record<number, string>> = { 1: '现货', 2: '报价', 3: '竞拍', 4: '长协', 5: '当面' }

/**
 * Also used by tradeDetail, so that list and detail name the same parties. The buyer's name on the
 * order takes precedence over the company's name, which only fills in when the order has none.
 */
function tradeRow(market: Market, order: DemoOrder): ArchiveItemRow {
  const { id, items, status, amount, createTime, sourceType } = order
  return {
    title: items.map(({ variety }) => variety).join('、'),
    status: ORDER_STATUS_TEXT[status],
    amount,
    dateRange: createTime.slice(0, 16),
    orderId: id,
    tradeMode: sourceType,
    tradeModeText: TRADE_MODES[sourceType],
    sellerName: companyOf(market, order.sellerTenantCode)?.companyName,
    buyerName: order.buyerName ?? companyOf(market, order.buyerTenantCode)?.companyName,
  }
}

/**
 * Merges two kinds of contract into one list, agreements first. Each row carries sourceType and
 * businessId together, because the number alone doesn't say which of the two collections it
 * belongs to; the contract route needs both to find the row again.
 */
function contractRows(market: Market, { tenantCode }: Company): ArchiveItemRow[] {
  const agreements = market.agreements
    .filter(({ sellerTenantCode, buyerTenantCode }) => [sellerTenantCode, buyerTenantCode].includes(tenantCode))
    .map((one): ArchiveItemRow => ({
      title: `${one.varietyText}长期供货`,
      contractNo: one.agreementNo,
      typeLabel: '长协',
      status: optionLabel(AGREEMENT_STATUS_OPTIONS, one.agreementStatus),
      dateRange: [one.startDate, one.endDate].filter(Boolean).join(' ~ '),
      sourceType: 'agreement',
      businessId: one.agreementId,
    }))
  // The company may be either side of the lease. Status 2 reads as in force and 1 as waiting for
  // signature; every other value, such as 0 or 3, reads as cancelled, so a new status needs its
  // own case here.
  const rooms = leases(market)
    .filter(({ lessorTenantCode, lesseeTenantCode }) => [lessorTenantCode, lesseeTenantCode].includes(tenantCode))
    .map((lease): ArchiveItemRow => ({
      title: '冷库租赁',
      contractNo: lease.leaseNo,
      typeLabel: '租赁',
      status: lease.status === 2 ? '生效中' : lease.status === 1 ? '待签' : '已取消',
      amount: lease.rentAmount,
      amountUnit: '元/月',
      dateRange: `${lease.startDate} ~ ${lease.endDate}`,
      sourceType: 'lease',
      businessId: lease.leaseId,
    }))
  return [...agreements, ...rooms]
}

// ---- search, overview and lists

routes.get('/app/archive/merchant/search', (c) => {
  // Search runs across all companies, so it asks for an inspector, whereas a profile can also be
  // opened by others.
  if (!isInspector(signedIn(c))) refuse('没有查询商户档案的权限')
  // Without a keyword the search lists every company but the market itself, since every string
  // includes the empty string.
  const { keyword = '' } = c.req.query()
  // One match among code, company name and tenant name is enough. The optional call skips names
  // that are missing.
  const found = c.var.market.companies.filter(
    ({ tenantCode, companyName, tenantName }) =>
      tenantCode !== MARKET && [tenantCode, companyName, tenantName].some((name) => name?.includes(keyword)),
  )
  return okPage(
    c,
    found.map(({ tenantCode, companyName, licenseNumber, creditLevel, contactUserName, contactPhone }) => {
      const contact = { contactName: contactUserName, contactPhone }
      return { tenantCode, companyName, licenseNumber, level: creditLevel, ...contact } satisfies MerchantArchiveRow
    }),
  )
})

// Must stay registered after the search route. Hono tries handlers in the order they were added,
// so placed first this one would take the word "search" for a tenantCode.
routes.get('/app/archive/merchant/:tenantCode', (c) => {
  const { market } = c.var
  const session = signedIn(c)
  // refuse doesn't return, which is why company can be destructured on the next line without a
  // check.
  const company = companyOf(market, c.req.param('tenantCode')) ?? refuse('没有这个商户的档案')
  const { tenantCode, companyName, licenseNumber, creditLevel, contactUserName, contactPhone, marketStall } = company
  // Decides how much of the answer is filled in. A caller without full access still gets the
  // profile, but no stats and an empty list of certificates.
  const isOpen = mayReadWholeArchive(company, session)
  // Runs every row function just for its length, for example ["trade", 3]. A type added to ITEMS
  // therefore gets its counter without a change here. Trucks have no entry in ITEMS, so their
  // counter is added separately below, from the number of weighings in both directions.
  const counters = Object.entries(ITEMS).map(([type, rowsOf]) => [type, rowsOf(market, company).length])
  return ok<MerchantArchive>(c, {
    profile: {
      tenantCode,
      companyName,
      mainBusiness: company.store?.categoryName,
      licenseNumber,
      creditLevel,
      contactName: contactUserName,
      contactPhone,
      stallLocation: marketStall,
    },
    stats: isOpen
      ? { ...Object.fromEntries(counters), vehicle: weighingsOf(market, ofMerchant(company)).length }
      : undefined,
    certifications:
      isOpen && licenseNumber
        ? [{ certType: '营业执照', certNo: licenseNumber, fileUrl: new URL('/places/paper.svg', c.req.url).href }]
        : [],
    fullAccess: isOpen,
  })
})

routes.get('/app/archive/merchant/:tenantCode/items', (c) => {
  const company = archivedMerchant(c)
  // An unknown or missing type gives an empty page and not an error.
  return okPage(c, ITEMS[c.req.query('type') ?? '']?.(c.var.market, company) ?? [])
})

// ---- trucks

routes.get('/app/archive/merchant/:tenantCode/vehicles', (c) => {
  const { market } = c.var
  const belongs = ofMerchant(archivedMerchant(c))
  const weighed = weighingsOf(market, belongs)
  // Bookings are turned into rows before the plates are compared, because bookingRow is what takes
  // the plate from the visit.
  const booked = bookingsOf(market, belongs).map((booking) => bookingRow(market, booking))
  // A truck may have been weighed, booked or both. The set keeps each plate once, with weighed
  // trucks ahead of those that were only booked.
  const plates = new Set([...weighed.map(({ visit }) => visit.plateNo), ...booked.map(({ plateNo }) => plateNo)])
  const rows = [...plates].map((plateNo): MerchantVehicleSummary => {
    // For a truck with three weighings, one of them on the way out, and two bookings, this gives
    // exitCount 1, entryCount 2, bookingCount 2 and totalCount 5. lastTime is taken from the first
    // weighing, so it relies on weighingsOf listing the newest first; a truck that was only booked
    // has none.
    const own = weighed.filter(({ visit }) => visit.plateNo === plateNo)
    const exitCount = own.filter(({ isOut }) => isOut).length
    const bookingCount = booked.filter((booking) => booking.plateNo === plateNo).length
    const totalCount = own.length + bookingCount
    return { plateNo, totalCount, bookingCount, entryCount: own.length - exitCount, exitCount, lastTime: own[0]?.time }
  })
  return ok(c, rows)
})

function bookingRow(market: Market, booking: ReturnType<typeof bookingsOf>[number]): MerchantBookingRow {
  const { bookingNo, bookingDate, timeSlot, bookingStatus, direction } = booking
  return {
    plateNo: visitOf(market, booking).plateNo,
    bookingDate,
    timeSlot,
    categoryName: goodsNames(booking),
    planQty: plannedTons(booking),
    statusText: bookingStatusText(bookingStatus, direction),
    bookingNo,
  }
}

/**
 * The month is the first seven characters of the time, so 2026-12-31 gives 2026-12. The record
 * number is derived from wrId, as in BD12 for 12, and needs no field of its own.
 */
function weighRow({ wrId, visit, time, netWeight }: Weighing): MerchantWeighRow {
  const { plateNo, traderName } = visit
  return {
    plateNo,
    time,
    wrId,
    statMonth: time.slice(0, 7),
    traderName,
    netWeight,
    feeAmount: multiplyPrice(GATE_FEE, netWeight),
    weighRecordNo: `BD${wrId}`,
  }
}

// The pattern in the path admits just these three kinds, so whatever isn't a booking or an exit
// below is an entry.
routes.get('/app/archive/merchant/:tenantCode/vehicle/:kind{booking|entry|exit}', (c) => {
  const { market } = c.var
  const belongs = ofMerchant(archivedMerchant(c))
  const { plateNo } = c.req.query()
  // Without a plate every row passes; otherwise the plate has to match exactly, with no trimming
  // or change of case.
  const isWanted = (row: { plateNo?: string | null }) => !plateNo || row.plateNo === plateNo
  if (c.req.param('kind') === 'booking') {
    const rows = bookingsOf(market, belongs).map((booking) => bookingRow(market, booking))
    return okPage(c, rows.filter(isWanted))
  }
  const isExit = c.req.param('kind') === 'exit'
  const rows = weighingsOf(market, belongs).filter(({ isOut }) => isOut === isExit)
  return okPage(c, rows.map(weighRow).filter(isWanted))
})

// ---- details of a deal or contract

routes.get('/app/archive/merchant/:tenantCode/trade/:orderId', (c) => {
  const { market } = c.var
  const company = archivedMerchant(c)
  // Searching the company's own deals, not all orders, keeps a deal between two other merchants
  // from being read under this tenantCode. It gives null, just like an id that doesn't exist.
  const order = tradesOf(market, company).find(({ id }) => isSameId(id, c.req.param('orderId')))
  return ok<ArchiveTradeDetail | null>(c, order ? tradeDetail(market, order) : null)
})

/**
 * A buyer with a tenantCode counts as a company, one without as a walk-in customer. The phone on
 * the order comes before the company's contact phone. In the items, a missing grade or spec is
 * left out, so that specText has no stray space.
 */
function tradeDetail(market: Market, order: DemoOrder): ArchiveTradeDetail {
  const { sellerName, buyerName } = tradeRow(market, order)
  return {
    order: {
      orderNo: order.bizNo,
      orderStatusText: ORDER_STATUS_TEXT[order.status],
      createTime: order.createTime,
      siteText: order.siteText,
      goodsAmount: order.goodsAmount,
      freightAmount: order.freightAmount,
      orderAmount: order.amount,
      paidAmount: order.paidAmount,
      refundAmount: order.refundAmount,
      sellerName,
      buyerName,
      buyerTypeText: order.buyerTenantCode ? '企业' : '散客',
      buyerPhone: order.buyerPhone ?? companyOf(market, order.buyerTenantCode)?.contactPhone,
      tradeModeText: TRADE_MODES[order.sourceType],
      sourceNo: order.sourceId ? String(order.sourceId) : undefined,
      deliveryTypeText: deliveryText(order.deliveryType),
      deliveryAddr: order.deliveryAddr,
      payTimingText: payTimingText(order.payTiming),
      payStatusText: PAY_STATUS_TEXT[order.payStatus],
      creditDueDate: order.creditDueDate,
      confirmTime: order.confirmTime,
      finishTime: order.receiptTime,
      buyerRemark: order.buyerRemark,
      cancelRemark: order.cancelRemark,
    },
    items: order.items.map(({ variety, quantity, unit, unitPrice, amount, grade, spec }) => ({
      productName: variety,
      quantity,
      unitName: unit,
      unitPrice,
      itemAmount: amount,
      specText: [grade, spec].filter(Boolean).join(' '),
    })),
  }
}

routes.get('/app/archive/merchant/:tenantCode/contract/:sourceType/:businessId', (c) => {
  const { market } = c.var
  const { sourceType, businessId } = c.req.param()
  // Both parts have to match, since a lease and an agreement could share a number. Going through
  // contractRows also limits the search to contracts this company is a party to.
  const row = contractRows(market, archivedMerchant(c)).find(
    (one) => one.sourceType === sourceType && isSameId(one.businessId, businessId),
  )
  if (!row) return ok(c, null)
  const { contractNo, title, status, typeLabel, dateRange } = row
  // A row was found, so sourceType is one of the two values contractRows sets, and anything but a
  // lease is an agreement.
  const content = sourceType === 'lease' ? leaseContent(market, businessId) : agreementContent(market, businessId)
  return ok<ArchiveContractDetail>(c, { contractNo, title, status, typeLabel, dateRange, ...content })
})

function party(market: Market, role: string, tenantCode: string) {
  return { role, name: companyOf(market, tenantCode)?.companyName }
}

function agreementContent(market: Market, id: string): Pick<ArchiveContractDetail, 'parties' | 'fields'> {
  // The assertion holds because the route has already found a row with this id, built from the
  // same agreements. An agreement without a buyer lists the supplier alone. Price and quantity are
  // formatted only if set: 3.2 with unit 斤 reads "3.2 元/斤", while an empty value is passed on
  // without a unit.
  const found = market.agreements.find(({ agreementId }) => isSameId(agreementId, id))!
  return {
    parties: [
      party(market, '供货方', found.sellerTenantCode),
      ...(found.buyerTenantCode ? [party(market, '采购方', found.buyerTenantCode)] : []),
    ],
    fields: [
      { label: '品种', value: found.varietyText },
      { label: '定价方式', value: optionLabel(AGREEMENT_MODE_OPTIONS, found.agreementMode) },
      { label: '执行价', value: found.execPrice && `${found.execPrice} 元/${found.unitName}` },
      { label: '合约总量', value: found.totalQty && `${found.totalQty} ${found.unitName}` },
      { label: '品质规格', value: found.specText },
      { label: '交付地址', value: found.deliveryAddr },
    ],
  }
}

function leaseContent(market: Market, id: string): Pick<ArchiveContractDetail, 'parties' | 'fields'> {
  const found = leases(market).find(({ leaseId }) => isSameId(leaseId, id))!
  // The lease stores just a locationId, so warehouse and room are looked up from it. The place has
  // to exist, because destructuring undefined would throw.
  const { warehouse, room } = findPlace(market, found.locationId)!
  return {
    parties: [party(market, '出租方', found.lessorTenantCode), party(market, '承租方', found.lesseeTenantCode)],
    fields: [
      { label: '库房', value: siteLabel({ whName: warehouse.whName, locationNo: room.locationNo }) },
      { label: '租金', value: found.rentAmount && `${found.rentAmount} 元/月` },
      { label: '押金', value: found.depositAmount && `${found.depositAmount} 元` },
    ],
  }
}
