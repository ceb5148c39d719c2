/*
 * Derives messages from the state of the sample orders, at most one for each order. The checks run
 * from top to bottom and the first match decides the title, the recipient and the time. Orders
 * that match none, such as drafts and closed ones, give an empty list, which flatMap drops.
 */
import { ORDER_STATUS, PAY_STATUS } from '@/domain/tillpay-order'
import type { Market } from '../market'
import type { News } from '../messages/news'
import { goodsText, type Order, orders } from './seed-orders'

/** The messages about the sample orders, for their farmers and brokers. */
export function tillpayNews(market: Market): News[] {
  return orders(market).flatMap((order) => {
    const { orderStatus, payStatus, farmerUserId, brokerUserId, purchaseTime, payTime } = order
    if (orderStatus === ORDER_STATUS.SUBMITTED) return newsOf(order, farmerUserId, '采购单待您确认', purchaseTime)
    if (orderStatus === ORDER_STATUS.REJECTED) return newsOf(order, brokerUserId, '农户驳回了采购单', purchaseTime)
    if (payStatus === PAY_STATUS.FAILED) return newsOf(order, brokerUserId, '支付失败，请重新支付', purchaseTime)
    // Only this message carries the payment time; the ones above use the purchase time.
    return payStatus === PAY_STATUS.PAID ? newsOf(order, farmerUserId, '货款已到账', payTime!) : []
  })
}

function newsOf(order: Order, to: number, title: string, createTime: string): News {
  return {
    to: [to],
    title,
    content: `订单号：${order.partnerOrderNo}\n${goodsText(order.items)}`,
    sourceModule: 'tillpay',
    businessType: 'TILLPAY_ORDER',
    businessId: order.id,
    businessNo: order.partnerOrderNo,
    createTime,
  }
}
