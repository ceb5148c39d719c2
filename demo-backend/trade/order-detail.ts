import { Hono } from 'hono'
import type { Order, OrderReview, OrderView } from '@/api/orders'
import { WAYBILL_STATUS_TEXT } from '@/domain/logistics-const'
import { PAY_STATUS_TEXT } from '@/domain/trade-const'
import { uploadAddress } from '../common/uploads'
import { dayText } from '../dates'
import { fullAddress, ok } from '../envelope'
import { companyOf, type Market } from '../market'
import type { Demo } from '../session'
import { itemOf, orderRow } from './order-lists'
import { type Deal, ownOrder, track, unpaidOf } from './orders'

const SOURCE_TEXTS: Readonly<Record<number, string>> = {
  1: '现货采购',
  2: '报价成交',
  3: '竞拍成交',
  4: '长协履约',
  5: '当面成交',
}

export const routes = new Hono<Demo>()

routes.get('/app/trade/order/detail', (c) => {
  const { order, side } = ownOrder(c, c.req.query('id'), c.req.query('view'))
  return ok(c, orderDetail(c.var.market, order, side, c.req.url))
})

routes.get('/app/trade/order/timeline', (c) => {
  const { order } = ownOrder(c, c.req.query('id'))
  return ok(c, track(c.var.market, order))
})

function orderDetail(market: Market, order: Deal, side: OrderView, url: string): Order {
  const { items, reviews = [], sourceId, afterSale, ...told } = order
  const own = reviews.find((review) => review.side === side)
  const other = reviews.find((review) => review.side !== side)
  const buyerCompany = companyOf(market, order.buyerTenantCode)?.companyName
  const isOverdue = order.isCredit && unpaidOf(order) > 0 && (order.creditDueDate ?? '9') < dayText(new Date())
  return {
    ...told,
    ...orderRow(market, order, side, url),
    items: items.map((line, index) => ({ ...itemOf(market, line, url), id: `${order.id}-${index}` })),
    orderTypeText: SOURCE_TEXTS[order.sourceType],
    sourceId: sourceId ?? undefined,
    sourceNo: sourceId ? String(sourceId) : undefined,
    agreementNo: market.agreements.find(({ agreementId }) => agreementId === order.agreementId)?.agreementNo,
    receiverCompany: buyerCompany,
    payStatusText: PAY_STATUS_TEXT[order.payStatus],
    unpaidAmount: unpaidOf(order),
    creditDueStatus: isOverdue ? 3 : undefined,
    logistics: waybillOf(market, order),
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

const RATINGS = ['', '很差', '不满意', '一般', '满意', '很好']

export function reviewOf(market: Market, review: NonNullable<Deal['reviews']>[number], url: string): OrderReview {
  const { side, rating, content, imageIds = [], anonymous = 0, createTime } = review
  return {
    rating,
    ratingText: RATINGS[rating],
    content,
    imageUrls: imageIds.map((id) => uploadAddress(market, id, url) ?? fullAddress(url, id)),
    anonymous,
    createTime,
    reviewerRoleText: side === 'buy' ? '买方评价' : '卖方评价',
    buyerCompanyHidden: side === 'buy' && anonymous === 1,
  }
}

function waybillOf(market: Market, { waybillId }: Deal): Order['logistics'] {
  const waybill = market.waybills.find(({ id }) => id === waybillId)
  if (!waybill) return undefined
  const driver = market.people.find(({ userId }) => userId === waybill.driverUserId)
  return {
    waybillNo: waybill.orderNo,
    statusText: WAYBILL_STATUS_TEXT[waybill.status],
    latestTime:
      waybill.completedAt ?? waybill.deliveredAt ?? waybill.pickedUpAt ?? waybill.acceptedAt ?? waybill.createdAt,
    finished: waybill.status === 'COMPLETED',
    destAddr: `${waybill.destCity}${waybill.destDetail}`,
    driverName: driver?.nickName,
    vehicleNo: market.vehicles.find(({ vehicleId }) => vehicleId === waybill.vehicleId)?.plateNo,
  }
}
