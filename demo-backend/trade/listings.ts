import { Hono } from 'hono'
import type {
  ListingDetail,
  ListingSummary,
  MyProductRow,
  ProductBody,
  ProductCertEntry,
  StoredProduct,
} from '@/api/products'
import type { Id } from '@/core/format/id'
import { publisherOf } from '../accounts/companies'
import type { Tour, Write } from '../app'
import { certTypeName } from '../common/lookups'
import { fileAddress } from '../common/uploads'
import { timeText } from '../dates'
import { fullAddress, ok, okPage, refuse } from '../envelope'
import { companyOf, perMarket, isSameId, type Market } from '../market'
import { hasPassed } from '../quality/tests'
import { signedIn, type Demo, type Session } from '../session'
import { intents } from './cart'
import { isMarked, mark } from './favorite-marks'
import { isShownTo } from './friends'
import { followed } from './shops'
import { saleUnits } from './stock'

type Listing = Market['listings'][number]

/**
 * The values that the publish form has sent, by the id of the listing. None for sample listings that nobody has edited.
 */
const sentForms = perMarket(() => new Map<number, Partial<ProductBody>>())

/** The favourite listings of each user, by `userId`. */
export const favoriteListings = perMarket(() => new Map([[106, new Set(['2001', '2007', '2028'])]]))

const PUBLISH_PAGE = '/pages-trade/product/publish'

export const TOUR: Tour[] = [
  { url: PUBLISH_PAGE },
  { url: PUBLISH_PAGE, as: '01' },
  { url: `${PUBLISH_PAGE}?id=2001`, as: '01', note: '修改' },
  { url: `${PUBLISH_PAGE}?fromId=2002`, as: '01', note: '再发一次' },
]

export const WRITES: Write[] = [
  {
    url: PUBLISH_PAGE,
    as: '01',
    fill: { 所属类目: ['蔬菜', '根茎类', '土豆', '确认'], 商品名称: '沙地土豆', '库存（斤）': '200' },
    tap: ['发 布'],
    look: ({ listings }) =>
      listings.filter(({ variety }) => variety === '沙地土豆').map(({ categoryId }) => categoryId),
    result: [10010203],
  },
  {
    url: `${PUBLISH_PAGE}?id=2001`,
    as: '01',
    fill: { '库存（斤）': '120' },
    tap: ['保 存'],
    look: ({ listings }) => listings.find(({ id }) => id === 2001)?.remainingQuantity,
    result: 120,
  },
]

export const routes = new Hono<Demo>()

// ---- for buyers

routes.get('/app/trade/product/page', (c) => {
  const { market, session } = c.var
  const { keyword = '', categoryId = '', grade, storeId, recommend, sort } = c.req.query()
  const rows = onSale(market, session).filter(
    (listing) =>
      matchesSearch(market, listing, keyword) &&
      String(listing.categoryId).startsWith(categoryId) &&
      (!grade || listing.grade === grade) &&
      (!storeId || isSameId(listing.storeId, storeId)) &&
      (!recommend || listing.recommend),
  )
  if (sort === 'price') rows.sort((a, b) => pricePerKilogram(a) - pricePerKilogram(b))
  return okPage(
    c,
    rows.map((listing) => listingSummary(market, listing, c.req.url, session)),
  )
})

routes.get('/app/trade/product/detail', (c) => {
  const { market, session } = c.var
  const listing = onSale(market, session).find(({ id }) => isSameId(id, c.req.query('id')))
  return ok(c, listingDetail(market, listing ?? refuse('挂单不存在或已下架'), c.req.url, session))
})

routes.post('/app/trade/product/favorite', async (c) => {
  const { productId, favorite } = await c.req.json<{ productId: Id; favorite: boolean }>()
  mark(favoriteListings(c.var.market), productId, signedIn(c), favorite)
  return ok(c, favorite)
})

/**
 * Whether a search for `keyword` finds the listing. It looks in the title and in the name of the variety: 苹果 finds
 * 洛川红富士, too.
 */
export function matchesSearch(market: Market, listing: Listing, keyword: string): boolean {
  return `${listing.variety} ${varietyOf(market, listing)?.name}`.includes(keyword.trim())
}

/** The listings on sale that the user may see, the newest first. */
export function onSale(market: Market, session?: Session): Listing[] {
  return market.listings
    .filter(({ status }) => status === 'online')
    .filter(({ id, tenantCode }) => isShownTo(market, session, tenantCode, sentForms(market).get(id)))
    .sort((a, b) => b.createTime.localeCompare(a.createTime))
}

export function listingSummary(market: Market, listing: Listing, url: string, session?: Session): ListingSummary {
  const variety = varietyOf(market, listing)
  const { coverUrl } = storedProduct(market, listing, url)
  return {
    ...listing,
    categoryName: variety?.name,
    cover: coverUrl,
    favorited: isMarked(favoriteListings(market), listing.id, session),
    tags: hasPassed(market, listing.testId) ? ['已检测'] : [],
  }
}

function listingDetail(market: Market, listing: Listing, url: string, session?: Session): ListingDetail {
  const product = storedProduct(market, listing, url)
  const seller = companyOf(market, listing.tenantCode)
  const { store } = seller ?? {}
  const intent = intents(market).find(
    ({ userId, productId }) => userId === session?.person.userId && productId === listing.id,
  )
  return {
    ...(product as object),
    ...listingSummary(market, listing, url, session),
    remark: undefined, // only the merchant may read it
    images: [...new Set([product.coverUrl!, ...(product.mediaUrls ?? [])])].filter(Boolean),
    detailImages: product.detailUrls,
    units: saleUnits(market, listing),
    ...minimumOrder(market, listing),
    shopId: store?.storeId,
    shopName: store?.storeName,
    store: store && {
      ...store,
      logo: store.logo && fullAddress(url, store.logo),
      address: seller?.address,
      followed: isMarked(followed(market), store.storeId, session),
    },
    joinYears: store?.joinYears,
    creditLevel: seller?.creditLevel,
    certType: seller?.licenseNumber && '企业认证',
    certs: product.certs?.map((cert, index) => ({
      ...(cert as object),
      certId: index + 1,
      certTypeLabel: certTypeName(market, cert.certType),
    })),
    inCart: Boolean(intent),
    cartId: intent?.cartId,
  }
}

/** The unit of the minimum order, and its total weight in kilograms. The unit may differ from that of the price. */
export function minimumOrder(market: Market, listing: Listing): Pick<ListingDetail, 'minQtyUnit' | 'minQtyKg'> {
  const { minQtyUnitId = listing.unitId } = sentForms(market).get(listing.id) ?? {}
  const unit = market.units.find(({ unitId }) => isSameId(unitId, minQtyUnitId))
  const kilograms = isSameId(minQtyUnitId, listing.unitId) ? listing.baseUnitRatio : unit?.isWeight && unit.ratio
  return { minQtyUnit: unit?.unitName, minQtyKg: listing.minQty && kilograms ? listing.minQty * kilograms : undefined }
}

export function varietyPicture({ varieties }: Market, id: unknown, url: string): string | undefined {
  const variety = varieties.find(({ categoryId }) => isSameId(categoryId, id))
  return variety?.picture && fullAddress(url, pictureOf(variety))
}

/** All groups of varieties, such as 叶菜类. Each has the picture of one of its varieties. */
export function categoryCells({ categories, varieties }: Market, url: string) {
  return categories.flatMap(({ children }) =>
    children.map(({ id, name }) => {
      const variety = varieties.find(({ categoryId }) => String(categoryId).startsWith(String(id)))
      return { categoryId: id, name, icon: variety?.picture && fullAddress(url, pictureOf(variety)) }
    }),
  )
}

// ---- for merchants

routes.get('/app/trade/product/mine', (c) => {
  const { market } = c.var
  const { keyword = '', tenantCode } = c.req.query()
  const rows = ownListings(market, signedIn(c)).filter(
    (listing) => listing.variety.includes(keyword) && (!tenantCode || listing.tenantCode === tenantCode),
  )
  return okPage<MyProductRow>(
    c,
    rows.map((listing) => ({
      ...(storedProduct(market, listing, c.req.url) as object),
      ...listingSummary(market, listing, c.req.url),
    })),
  )
})

routes.get('/app/trade/product/mine/detail', (c) =>
  ok(c, storedProduct(c.var.market, ownListing(c.var.market, signedIn(c), c.req.query('id')), c.req.url)),
)

routes.post('/app/trade/product/create', async (c) => {
  const { market } = c.var
  const product = await c.req.json<ProductBody>()
  const tenantCode = publisherOf(signedIn(c), product.tenantCode)
  const id = market.nextId()
  const { storeId } = companyOf(market, tenantCode)?.store ?? refuse('这家企业还没有店铺')
  const status = 'online'
  market.listings.push({ id, tenantCode, createTime: timeText(), status, ...fieldsOf(market, product), storeId })
  sentForms(market).set(id, product)
  return ok(c, id)
})

const isSoldOut = ({ quantityMode, remainingQuantity }: Listing) => quantityMode !== 'unlimited' && !remainingQuantity

routes.put('/app/trade/product/update', async (c) => {
  const { market } = c.var
  const product = await c.req.json<ProductBody>()
  const listing = ownListing(market, signedIn(c), product.productId)
  sentForms(market).set(listing.id, { ...sentForms(market).get(listing.id), ...product })
  Object.assign(listing, fieldsOf(market, product))
  if (product.submitOnline) listing.status = isSoldOut(listing) ? 'soldout' : 'online'
  return ok(c, null)
})

routes.post('/app/trade/product/online', (c) => {
  const listing = ownListing(c.var.market, signedIn(c), c.req.query('id'))
  if (isSoldOut(listing)) refuse('这批货已售罄，请先修改数量')
  listing.status = 'online'
  return ok(c, null)
})

routes.post('/app/trade/product/offline', (c) => {
  ownListing(c.var.market, signedIn(c), c.req.query('id')).status = 'offline'
  return ok(c, null)
})

routes.post('/app/trade/product/delete', (c) => {
  const { listings } = c.var.market
  const listing = ownListing(c.var.market, signedIn(c), c.req.query('id'))
  if (listing.status === 'online') refuse('这批货正在售，请先下架')
  listings.splice(listings.indexOf(listing), 1)
  return ok(c, null)
})

function ownListings({ listings }: Market, { person }: Session): Listing[] {
  return listings
    .filter(({ tenantCode }) => person.tenants.includes(tenantCode))
    .sort((a, b) => b.createTime.localeCompare(a.createTime))
}

function ownListing(market: Market, session: Session, id: unknown): Listing {
  return ownListings(market, session).find((listing) => isSameId(listing.id, id)) ?? refuse('商品不存在')
}

/** The fields of a listing, from what the publish form has sent. */
function fieldsOf({ units, varieties }: Market, product: ProductBody) {
  const [unit] = product.units
  const variety =
    varieties.find(({ categoryId }) => isSameId(categoryId, product.categoryId)) ?? refuse('请选择所属类目')
  return {
    categoryId: variety.categoryId,
    variety: product.productName,
    listPrice: Number(product.productPrice) || undefined,
    unitId: Number(unit?.unitId),
    unit: units.find(({ unitId }) => isSameId(unitId, unit?.unitId))?.unitName ?? '',
    baseUnitRatio: Number(unit?.ratio),
    quantityMode: product.quantityMode,
    remainingQuantity: Number(product.quantity),
    minQty: Number(product.minQty),
    grade: product.grade ?? undefined,
    origin: product.originName ?? undefined,
    originCode: product.originCode ?? undefined,
    packageSpec: product.packageSpec ?? undefined,
    shipFromName: product.shipFromName ?? undefined,
    saleMode: product.saleMode,
    supplyMode: product.supplyMode,
    freightMode: product.freightMode,
    invoiceIncluded: 0,
    sellingPoint: product.sellingPoint ?? undefined,
    validUntil: product.validUntil ?? undefined,
  }
}

const PRODUCT_STATUS: Readonly<Record<string, number>> = { online: 1, soldout: 2, storage: 3 }
const AUDIT_STATUS: Readonly<Record<string, number>> = { pending: 0, rejected: 2 }

/**
 * The values with which the publish form opens to edit a listing: what it has sent before. For sample listings, what it
 * would have sent.
 */
function storedProduct(market: Market, listing: Listing, url: string): StoredProduct {
  const variety = varietyOf(market, listing)
  const cover = variety?.picture && pictureOf(variety)
  const { unitId, unit: unitName, baseUnitRatio: ratio, listPrice: price, remainingQuantity, spec } = listing
  const initial = {
    ...listing,
    productName: listing.variety,
    productPrice: price,
    originName: listing.origin,
    minQtyUnitId: unitId,
    productImageId: cover,
    mediaFileIds: cover ? [cover, 'places/stall-green.svg'] : [],
    detailFileIds: ['places/field.svg'],
    content: spec && `<p>${spec}</p>`,
    weightUnit: '斤',
    certs: hasPassed(market, listing.testId)
      ? [{ certType: '2', certName: '农残速测报告', issuer: market.about.name, fileId: 'places/paper.svg' }]
      : [],
  }
  const product = { ...initial, ...sentForms(market).get(listing.id) }
  const addressOf = (fileId: Id) => fileAddress(market, fileId, url)
  return {
    ...product,
    quantity: remainingQuantity, // what is left by now, not what the form has sent
    coverUrl: product.productImageId ? addressOf(product.productImageId) : undefined,
    mediaUrls: product.mediaFileIds.map(addressOf),
    detailUrls: product.detailFileIds.map(addressOf),
    units: [{ unitId, unitName, isBase: 1, ratio, price, stock: remainingQuantity, isSale: 1, sort: 10 }],
    certs: (product.certs as ProductCertEntry[]).map((cert) => ({
      ...cert,
      certUrl: cert.fileId ? addressOf(cert.fileId) : undefined,
    })),
    productStatus: PRODUCT_STATUS[listing.status] ?? 0,
    auditStatus: AUDIT_STATUS[listing.status] ?? 1,
    auditRemark: listing.auditRemark,
  }
}

function varietyOf({ varieties }: Market, listing: Listing) {
  return varieties.find(({ categoryId }) => isSameId(categoryId, listing.categoryId))
}

function pictureOf({ picture }: Market['varieties'][number]): string {
  return `goods/${picture}.svg`
}

export function pricePerKilogram({ listPrice, baseUnitRatio }: Listing): number {
  return listPrice ? listPrice / baseUnitRatio : Infinity
}
