/*
 * Lets suppliers make, change and read quotes for a buyer's demand, and lists the goods they can
 * link to one. Creating and updating share one path: openDemand checks that the demand still takes
 * quotes, fieldsOf checks the terms and works out the total, storeExtras keeps fees and pictures
 * apart from the quote, and notifyBuyer tells the buyer's staff. Reading goes through visibleQuote
 * first and then joins the quote with its extras again. The handlers rely on refuse throwing,
 * since the code after a failed check has no branch of its own.
 */
import { Hono } from 'hono'
import type { NewQuote, QuotableProduct, QuoteTerms } from '@/api/quote-form'
import type { QuoteDetail, QuoteExtras } from '@/api/quotes'
import type { Id } from '@/core/format/id'
import { sumMoney, multiplyPrice } from '@/domain/money'
import { QUOTE_STATUS_CODE } from '@/domain/trade-const'
import type { Tour, Write } from '../app'
import { certTypeName } from '../common/lookups'
import { datedNumber, timeText } from '../dates'
import { fullAddress, ok, okPage, refuse } from '../envelope'
import { doOnce } from '../idempotency'
import { companyOf, type Market, nameOf, perMarket, isSameId } from '../market'
import { staffOf, notify } from '../messages/news'
import { signedIn, type Demo, type Session } from '../session'
import { demandsNow, maySeeDemand, openQuotes, takesQuotes } from './demand-publishing'
import { listingSummary, onSale } from './listings'
import { feeRecord } from './orders'
import { demandQuote } from './quotes'

const FORM = '/pages-trade/quote/create'

export const TOUR: Tour[] = [
  { url: `${FORM}?purchaseId=3001`, as: '06' },
  { url: `${FORM}?purchaseId=3002`, as: '01', note: '不限量，两家企业' },
  { url: `${FORM}?purchaseId=3004`, as: '06', note: '按箱采购' },
  { url: `${FORM}?quoteId=3101&purchaseId=3001`, as: '01', note: '修改' },
  { url: `${FORM}?purchaseId=3001`, as: '12', note: '没有企业' },
  { url: `${FORM}?purchaseId=9`, as: '01', note: '没有这条需求' },
  { url: `${FORM}?purchaseId=3001`, note: '没有登录' },
]

/**
 * Each entry fills in a form, taps a button and compares what `look` reads with `result`. Only the
 * price is typed, so the form has to supply the rest: 2.7 for 3000 units without freight gives
 * 8100, and 2.8 gives 8400.
 */
export const WRITES: Write[] = [
  {
    url: `${FORM}?purchaseId=3001`,
    as: '06',
    fill: { 我的报价: '2.7' },
    tap: ['提交报价'],
    // Counts on nextId giving ids above 100_000, which leaves out stored quotes such as 3101.
    look: ({ quotes }) => quotes.filter(({ id }) => id > 100_000).map(({ totalAmount }) => totalAmount),
    result: [8100],
  },
  {
    url: `${FORM}?quoteId=3101&purchaseId=3001`,
    as: '01',
    fill: { 我的报价: '2.8' },
    tap: ['保存报价'],
    look: ({ quotes }) => quotes.find(({ id }) => id === 3101)?.totalAmount,
    result: 8400,
  },
]

type Quote = Market['quotes'][number]

/** Fees, pictures and certificates that suppliers have added, by the id of the quote. */
export const extras = perMarket(
  () =>
    new Map<number, QuoteExtras>([
      [
        3101,
        {
          mediaList: [{ url: 'goods/tomato.svg' }, { url: 'places/greenhouse.svg' }],
          certList: [{ certType: 2, certName: '农残速测报告', issuer: '丰屿湾市场', certUrl: 'places/paper.svg' }],
        },
      ],
    ]),
)

export const routes = new Hono<Demo>()

// ---- making and changing

routes.post('/app/trade/quote/create', async (c) => {
  const { market } = c.var
  const session = signedIn(c)
  const quote = await c.req.json<NewQuote>()
  // The checks sit inside the function given to doOnce, so that a repeated request need not pass
  // them again. It would otherwise fail at hasQuoted, because the first run has already stored a
  // quote.
  const make = () => {
    const { purchaseId, requestId: _, ...terms } = quote
    const demand = openDemand(market, purchaseId, session)
    // The company may come from the request, so the next line checks that the user belongs to it.
    const sellerTenantCode = terms.sellerTenantCode ?? session.tenantCode
    if (!session.person.tenants.includes(sellerTenantCode)) refuse('你不能以这家企业报价', 403)
    if (demand.tenantCode === sellerTenantCode) refuse('不能给自己的采购需求报价')
    // A company can have one open quote per demand. Later changes go through the update route.
    const hasQuoted = openQuotes(market, demand).some((other) => other.sellerTenantCode === sellerTenantCode)
    if (hasQuoted) refuse('你已经报过价，可以修改原来的报价')
    const id = market.nextId()
    // fieldsOf runs while this object is being built, so terms that it refuses leave market.quotes
    // unchanged, though the id has been taken by then.
    market.quotes.push({
      id,
      bizNo: datedNumber('BJ', id),
      purchaseId: demand.id,
      sellerTenantCode,
      quoteStatus: QUOTE_STATUS_CODE.PENDING,
      createTime: timeText(),
      ...fieldsOf(market, terms),
    })
    storeExtras(market, id, terms)
    notifyBuyer(market, demand, '收到新报价')
    return id
  }
  return ok(c, await doOnce(c, quote, make))
})

routes.put('/app/trade/quote/update', async (c) => {
  const { market } = c.var
  const session = signedIn(c)
  const { quoteId, ...terms } = await c.req.json<QuoteTerms & { quoteId: Id }>()
  const quote = findQuote(market, quoteId)
  // A quote of another company gets the same answer as one that does not exist, so the reply does
  // not reveal it.
  if (!quote || !session.person.tenants.includes(quote.sellerTenantCode)) return refuse('报价不存在')
  if (quote.quoteStatus !== QUOTE_STATUS_CODE.PENDING) refuse('这条报价不能再修改')
  // Checked before anything is written: once a demand stops taking quotes, the quotes already made
  // for it can't be changed either.
  const demand = openDemand(market, quote.purchaseId, session)
  // Changes the stored object in place, so its id, bizNo, createTime and seller stay. Optional
  // terms that the request leaves out come back from fieldsOf as undefined or a default and
  // overwrite the old values, and isRead goes back to 0.
  Object.assign(quote, fieldsOf(market, terms))
  storeExtras(market, quote.id, terms)
  notifyBuyer(market, demand, '报价有更新')
  return ok(c, null)
})

/**
 * Returns the demand only if it is visible to this user and still takes quotes. One that the user
 * may not see is reported as not existing, while one that is visible but closed gets its own
 * message.
 */
function openDemand(market: Market, purchaseId: unknown, session: Session) {
  const demand = demandsNow(market).find(({ id }) => isSameId(id, purchaseId))
  if (!demand || !maySeeDemand(market, demand, session)) return refuse('采购需求不存在')
  return takesQuotes(demand) ? demand : refuse('这条需求已停止报价')
}

/**
 * Builds the part of a quote that both routes write. It picks fields by name, so nothing else in
 * the terms reaches the quote, and it takes the unit's name from the market's own list.
 */
function fieldsOf({ units, listings }: Market, terms: QuoteTerms) {
  const { unitId, unitName } = units.find((unit) => isSameId(unit.unitId, terms.unitId)) ?? refuse('请选择报价单位')
  const { quantity, unitPrice, freightAmount = 0, unitRatio, payTiming, invoiceIncluded } = terms
  // Written as a negation so that a missing quantity or NaN is refused too, which `quantity <= 0`
  // would let through. The price check below works the same way but accepts 0.
  if (!(quantity > 0)) refuse('请填写报价数量')
  if (!(unitPrice >= 0)) refuse('请填写报价单价')
  // totalAmount is price times quantity plus freight: 2.7 × 3000 + 0 = 8100. A productId that
  // matches no listing becomes undefined.
  return {
    unitId,
    unit: unitName,
    unitRatio,
    quantity,
    unitPrice,
    freightAmount,
    totalAmount: sumMoney([multiplyPrice(unitPrice, quantity), freightAmount]),
    payTiming,
    invoiceIncluded,
    deliveryDays: terms.deliveryDays as number,
    originText: terms.originText,
    remark: terms.remark ?? '',
    productId: listings.find(({ id }) => isSameId(id, terms.productId))?.id,
    isRead: 0,
  }
}

/**
 * Replaces the whole entry, so an update has to send again the pictures and certificates that
 * should stay.
 */
function storeExtras(market: Market, id: number, { feeList, mediaList, certList, storeId }: QuoteTerms) {
  extras(market).set(id, { feeList: feeList?.map((fee) => feeRecord(market, fee)), mediaList, certList, storeId })
}

function notifyBuyer(
  market: Market,
  { id, purchaseNo, tenantCode, varietyText }: Market['demands'][number],
  title: string,
) {
  // businessId and businessNo point to the demand, not to the quote.
  notify(market, {
    to: staffOf(market, tenantCode),
    title,
    content: `采购编号：${purchaseNo}\n品种：${varietyText}`,
    sourceModule: 'buy',
    businessType: 'TRADE_PURCHASE',
    businessId: id,
    businessNo: purchaseNo,
  })
}

// ---- reading

routes.get('/app/trade/quote/extras', (c) => {
  // Gives null instead of a refusal when the user may not see the quote.
  const quote = visibleQuote(c.var.market, signedIn(c), c.req.query('quoteId'))
  return ok(c, quote ? extrasOf(c.var.market, quote, c.req.url) : null)
})

routes.get('/app/trade/quote/detail', (c) => {
  const quote = visibleQuote(c.var.market, signedIn(c), c.req.query('id'))
  return ok(c, quote ? quoteDetail(c.var.market, quote, c.req.url) : null)
})

function findQuote({ quotes }: Market, quoteId: unknown): Quote | undefined {
  return quotes.find(({ id }) => isSameId(id, quoteId))
}

/** A quote that one of the user's companies has made or received. */
function visibleQuote(market: Market, { person }: Session, id: unknown): Quote | undefined {
  const quote = findQuote(market, id)
  const demand = market.demands.find((one) => one.id === quote?.purchaseId)
  // A side is undefined if the quote or its demand is not found. The test below skips such a side,
  // so an unknown id ends in undefined.
  const sides = [quote?.sellerTenantCode, demand?.tenantCode]
  return sides.some((side) => side && person.tenants.includes(side)) ? quote : undefined
}

function extrasOf(market: Market, { id, productId, sellerTenantCode }: Quote, url: string): QuoteExtras {
  // An entry may lack some lists, as that of quote 3101 lacks feeList, and a quote may have no
  // entry at all. Both cases read as empty lists.
  const { feeList = [], mediaList = [], certList = [], storeId } = extras(market).get(id) ?? {}
  // Paths such as goods/tomato.svg become full addresses on copies, so the stored entries keep the
  // short form. Without a stored storeId, a quote that links a listing falls back to the seller's
  // shop.
  return {
    feeList,
    mediaList: mediaList?.map((picture) => ({ ...picture, url: picture.url && fullAddress(url, picture.url) })),
    certList: certList?.map((cert) => ({
      ...cert,
      certTypeLabel: certTypeName(market, cert.certType),
      certUrl: cert.certUrl && fullAddress(url, cert.certUrl),
    })),
    productId,
    storeId: storeId ?? (productId && companyOf(market, sellerTenantCode)?.store?.storeId),
  }
}

function quoteDetail(market: Market, quote: Quote, url: string): QuoteDetail {
  // Needs the quote's demand to be in market.demands, since its fields are read without a check.
  const demand = market.demands.find(({ id }) => id === quote.purchaseId)!
  const seller = companyOf(market, quote.sellerTenantCode)
  const listing = market.listings.find(({ id }) => id === quote.productId)
  // The `true` asks demandQuote for the buyer's view, whoever reads: the other party is then the
  // supplier.
  return {
    ...demandQuote(market, quote, demand, true),
    ...extrasOf(market, quote, url),
    purchaseNo: demand.purchaseNo,
    quantityMode: demand.quantityMode === 2 ? 'unlimited' : 'limited',
    supplierName: nameOf(seller),
    supplierLogo: seller?.store?.logo && fullAddress(url, seller.store.logo),
    supplierLevel: seller?.creditLevel,
    supplierVerified: Boolean(seller?.licenseNumber),
    supplierMainBusiness: seller?.store?.categoryName,
    supplierDealCount: seller?.store?.dealCount,
    supplierPhone: seller?.contactPhone,
    supplierLinkman: seller?.contactUserName,
    productName: listing?.variety,
    productCover: listing && listingSummary(market, listing, url).cover,
    productPackageSpec: listing?.packageSpec,
    productOrigin: listing?.origin,
  }
}

/** The listings that a company can link to its quote. */
routes.get('/app/trade/quote/my-products', (c) => {
  const { market } = c.var
  const session = signedIn(c)
  const { tenantCode = session.tenantCode, storeId, keyword = '' } = c.req.query()
  // A tenantCode of a company that the user does not belong to gives an empty list, not a refusal.
  const own = onSale(market, session).filter(
    (listing) =>
      listing.tenantCode === tenantCode &&
      session.person.tenants.includes(tenantCode) &&
      (!storeId || isSameId(listing.storeId, storeId)) &&
      listing.variety.includes(keyword.trim()),
  )
  return okPage<QuotableProduct>(
    c,
    own.map((listing) => ({
      ...listingSummary(market, listing, c.req.url, session),
      shopId: listing.storeId,
      shopName: companyOf(market, listing.tenantCode)?.store?.storeName,
    })),
  )
})
