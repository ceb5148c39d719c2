import { Hono } from 'hono'
import type { Order, OrderReview, OrderView } from '@/api/orders'
import { dayText } from '@/core/format/days'
import { ORDER_SOURCE, PAY_STATUS_TEXT } from '@/domain/trade-const'
import type { Tour } from '../app'
import { fileAddress } from '../common/uploads'
import { fullAddress, ok } from '../envelope'
import { companyOf, type Market } from '../market'
import type { Demo } from '../session'
import { itemOf, orderRow, waybillText } from './order-lists'
import { type DemoOrder, allowedActions, ownOrder, orderTimeline, unpaidOf } from './orders'

const SOURCE_TEXTS: Readonly<Record<number, string>> = {
  1: '现货采购',
  2: '报价成交',
  3: '竞拍成交',
  4: '长协履约',
  5: '当面成交',
}

export const TOUR: Tour[] = [
  { url: '/pages-trade/order/detail?id=4001&view=buy', as: '02', note: '待确认' },
  { url: '/pages-trade/order/detail?id=4001&view=sell', as: '01', note: '待确认，卖方' },
  { url: '/pages-trade/order/detail?id=4003&view=buy', as: '02', note: '卖方改了价' },
  { url: '/pages-trade/order/detail?id=4004&view=buy', as: '02', note: '待支付' },
  { url: '/pages-trade/order/detail?id=4005&view=sell', as: '01', note: '待发货' },
  { url: '/pages-trade/order/detail?id=4007&view=buy', as: '02', note: '两种货，货到付款' },
  { url: '/pages-trade/order/detail?id=4008&view=sell', as: '21', note: '竞拍成交，在路上' },
  { url: '/pages-trade/order/detail?id=4009&view=buy', as: '26', note: '运单在前' },
  { url: '/pages-trade/order/detail?id=4012&view=buy', as: '02', note: '互相评过' },
  { url: '/pages-trade/order/detail?id=4013&view=sell', as: '01', note: '赊账' },
  { url: '/pages-trade/order/detail?id=4014&view=buy', as: '28', note: '付了一部分' },
  { url: '/pages-trade/order/detail?id=4015&view=buy', as: '26', note: '争议中' },
  { url: '/pages-trade/order/detail?id=4016&view=sell', as: '06', note: '已取消' },
  { url: '/pages-trade/order/detail?id=4016&view=buy', as: '02', note: '已取消，买方' },
  { url: '/pages-trade/order/detail?id=4017&view=buy', as: '02', note: '已拒绝' },
  { url: '/pages-trade/order/detail?id=4017&view=sell', as: '01', note: '已拒绝，卖方' },
  { url: '/pages-trade/order/detail?id=4018&view=buy', as: '27', note: '长协的一期' },
  { url: '/pages-trade/order/detail?id=4021&view=sell', as: '01', note: '当面成交' },
  { url: '/pages-trade/order/detail?id=4001', note: '未登录' },
]

export const routes = new Hono<Demo>()

routes.get('/app/trade/order/detail', (c) => {
  const { order, side } = ownOrder(c, c.req.query('id'), c.req.query('view'))
  return ok(c, orderDetail(c.var.market, order, side, c.req.url))
})

routes.get('/app/trade/order/timeline', (c) => {
  const { order } = ownOrder(c, c.req.query('id'))
  return ok(c, orderTimeline(c.var.market, order))
})

function orderDetail(market: Market, order: DemoOrder, side: OrderView, url: string): Order {
  const { items, reviews = [], sourceId, afterSale, ...fields } = order
  const own = reviews.find((review) => review.side === side)
  const other = reviews.find((review) => review.side !== side)
  const buyerCompany = companyOf(market, order.buyerTenantCode)?.companyName
  // '9' comes after every date: without a due date, nothing is overdue.
  const isOverdue = order.isCredit && unpaidOf(order) > 0 && (order.creditDueDate ?? '9') < dayText()
  return {
    ...fields,
    ...orderRow(market, order, side, url),
    ...allowedActions(order, side),
    items: items.map((line, index) => ({ ...itemOf(market, line, url), id: `${order.id}-${index}` })),
    orderTypeText: SOURCE_TEXTS[order.sourceType],
    sourceId: sourceId ?? undefined,
    sourceNo: sourceNoOf(market, order),
    agreementNo: market.agreements.find(({ agreementId }) => agreementId === order.agreementId)?.agreementNo,
    receiverCompany: buyerCompany,
    payStatusText: PAY_STATUS_TEXT[order.payStatus],
    unpaidAmount: unpaidOf(order),
    creditDueStatus: isOverdue ? 3 : undefined,
    logistics: waybillOf(market, order),
    ...quotedWith(market, order, url),
    suggestAgreement: order.status === 4 && Boolean(order.buyerTenantCode) && !order.agreementId,
    ...agreementSources(market, order),
    priceProposedByText: order.priceProposedBy === 2 ? '卖方' : '买方',
    review: own && reviewOf(market, own, url),
    partyReview: other && {
      ...reviewOf(market, other, url),
      buyerCompany: other.side === 'buy' && !other.anonymous ? buyerCompany : undefined,
    },
    myReviewRole: side === 'sell' ? 2 : 1,
    afterSale: afterSale && { afterSaleId: afterSale.afterSaleId },
  }
}

/** The number of the quote, auction or agreement that led to the order. For a listing, its id. */
function sourceNoOf({ quotes, auctions, agreements }: Market, { sourceType, sourceId }: DemoOrder): string | undefined {
  if (sourceType === ORDER_SOURCE.QUOTE) return quotes.find(({ id }) => id === sourceId)?.bizNo
  if (sourceType === ORDER_SOURCE.AUCTION) return auctions.find(({ id }) => id === sourceId)?.bidNo
  if (sourceType === ORDER_SOURCE.AGREEMENT)
    return agreements.find(({ agreementId }) => agreementId === sourceId)?.agreementNo
  return sourceId ? String(sourceId) : undefined
}

/**
 * The listing and the demand that led to the order, if they are meant for regular supply. The app offers to start an
 * agreement from them.
 */
function agreementSources({ listings, demands, quotes }: Market, { items, sourceType, sourceId }: DemoOrder) {
  const listing = listings.find(({ id }) => id === items[0]!.productId)
  const quote = sourceType === ORDER_SOURCE.QUOTE ? quotes.find(({ id }) => id === sourceId) : undefined
  const demand = demands.find(({ id }) => id === quote?.purchaseId)
  return {
    agreementProductId: listing?.supplyMode === 2 ? listing.id : undefined,
    agreementPurchaseId: demand?.purchaseMode === 2 ? demand.id : undefined,
  }
}

const RATINGS = ['', '很差', '不满意', '一般', '满意', '很好']

export function reviewOf(market: Market, review: NonNullable<DemoOrder['reviews']>[number], url: string): OrderReview {
  const { side, rating, content, imageIds = [], anonymous = 0, createTime } = review
  return {
    rating,
    ratingText: RATINGS[rating],
    content,
    imageUrls: imageIds.map((id) => fileAddress(market, id, url)),
    anonymous,
    createTime,
    reviewerRoleText: side === 'buy' ? '买方评价' : '卖方评价',
    buyerCompanyHidden: side === 'buy' && anonymous === 1,
  }
}

/** For orders from a quote: the quoted product, with made-up pictures and certificates. */
function quotedWith(market: Market, { sourceType, sourceId, sellerTenantCode, items }: DemoOrder, url: string) {
  if (sourceType !== ORDER_SOURCE.QUOTE) return {}
  const { productId, variety, cover } = itemOf(market, items[0]!, url)
  const certNo = companyOf(market, sellerTenantCode)?.licenseNumber
  return {
    quoteNo: market.quotes.find(({ id }) => id === sourceId)?.bizNo,
    linkedProductId: productId,
    linkedProductName: productId ? variety : undefined,
    linkedProductCover: cover,
    mediaList: ['places/field.svg', 'places/cold-store.svg'].map((picture) => ({ url: fullAddress(url, picture) })),
    certList: [{ certName: '营业执照', certNo, certUrl: fullAddress(url, 'places/paper.svg') }],
  } satisfies Partial<Order>
}

function waybillOf(market: Market, { waybillId, buyerTenantCode }: DemoOrder): Order['logistics'] {
  const waybill = market.waybills.find(({ id }) => id === waybillId)
  if (!waybill) return undefined
  const receiver = companyOf(market, buyerTenantCode)
  const city = waybill.destCity ?? waybill.destZone ?? ''
  const driver = market.people.find(({ userId }) => userId === waybill.driverUserId)
  return {
    waybillNo: waybill.orderNo,
    statusText: waybillText(waybill),
    latestTime:
      waybill.completedAt ?? waybill.deliveredAt ?? waybill.pickedUpAt ?? waybill.acceptedAt ?? waybill.createdAt,
    finished: ['DELIVERED', 'COMPLETED'].includes(waybill.status),
    destAddr: waybill.destDetail?.includes(city) ? waybill.destDetail : `${city}${waybill.destDetail}`,
    driverName: driver?.nickName,
    toContact: receiver?.contactUserName,
    toPhone: receiver?.contactPhone,
    vehicleNo: market.vehicles.find(({ vehicleId }) => vehicleId === waybill.vehicleId)?.plateNo,
  }
}
