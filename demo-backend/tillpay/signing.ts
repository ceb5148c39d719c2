/*
 * Moves a broker's cooperation with the company from state to state: an invitation, signStatus 1,
 * becomes 2 when signed or 4 when refused, and 2 becomes 3 when terminated. Each handler changes
 * the member object in place and answers with its new status. They rely on refuse to end the
 * request before that change.
 */
import { Hono } from 'hono'
import type { Tour, Write } from '../app'
import { ok, refuse } from '../envelope'
import type { Market } from '../market'
import type { Demo } from '../session'
import { boughtBy } from './brokers'
import { memberOf, signedInMember, statusOf } from './members'
import { isOpen } from './orders'

export const TOUR: Tour[] = [
  { url: '/pages-tillpay/broker/sign', as: '36' },
  { url: '/pages-tillpay/broker/sign', as: '33', note: '已解除合作' },
]

const answerOf136 = (market: Market) => memberOf(market, 136)?.signStatus

export const WRITES: Write[] = [
  { url: '/pages-tillpay/broker/sign', as: '36', tap: ['确认协议并签约'], look: answerOf136, result: 2 },
  { url: '/pages-tillpay/broker/sign', as: '36', tap: ['拒绝签约', '拒绝签约'], look: answerOf136, result: 4 },
]

export const routes = new Hono<Demo>()

routes.post('/app/tillpay/broker/sign', (c) => {
  const member = signedInMember(c, 'BROKER')
  // This comes before the check of the invitation, so a broker without a card is told about the
  // card first.
  if (!member.cards.length) refuse('请先绑定银行卡')
  if (member.signStatus !== 1) refuse('签约邀请已失效，请等待企业重新邀请')
  member.signStatus = 2
  return ok(c, statusOf(c.var.market, member))
})

routes.post('/app/tillpay/broker/refuse-sign', (c) => {
  const member = signedInMember(c, 'BROKER')
  if (member.signStatus !== 1) refuse('签约邀请已失效，请等待企业重新邀请')
  member.signStatus = 4
  return ok(c, statusOf(c.var.market, member))
})

routes.post('/app/tillpay/broker/terminate', (c) => {
  const member = signedInMember(c, 'BROKER')
  // A second termination stops here, before the orders are looked at.
  if (member.signStatus !== 2) refuse('合作已解除')
  // Only this broker can pay the farmers for these orders.
  if (boughtBy(c.var.market, member).some(isOpen)) refuse('还有待确认或未付清的采购单，处理完才能解约')
  member.signStatus = 3
  return ok(c, statusOf(c.var.market, member))
})
