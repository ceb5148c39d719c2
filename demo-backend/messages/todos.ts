/*
 * Works out who has to act on which record, from the orders, waybills, stock documents, tests and
 * applications of a market. Nothing is stored, so an item disappears once its record leaves the
 * state that produced it. `to` lists the users who share an item, and callers filter by it. The
 * inbox compares `businessId` with its messages to see whether their to-do is still open.
 */
import type { TodoItem } from '@/api/messages'
import { APPLY_STATUS } from '@/domain/applications'
import { STOCK_DOC_TYPE_LABELS } from '@/domain/warehouse-const'
import { applications } from '../accounts/applications'
import { companyOf, type Market } from '../market'
import { allowedActions } from '../trade/orders'
import { openDocumentsOf } from '../warehouse/documents'
import { MARKET } from '../warehouse/places'
import { goodsText, staffOf, withRole } from './news'

interface Todo extends TodoItem {
  to: readonly number[]
  sourceModule: string
}

/** The open to-dos of all users, derived from the current records. */
export function todos(market: Market): Todo[] {
  // The items stay grouped in this order; they are not sorted by time.
  return [
    ...orderTodos(market),
    ...waybillTodos(market),
    ...stockTodos(market),
    ...testTodos(market),
    ...reviewTodos(market),
  ]
}

function orderTodos(market: Market): Todo[] {
  // An order yields one to-do at most, since the first matching case returns. `flatMap` drops the
  // empty arrays of orders that wait for nobody.
  return market.orders.flatMap((order) => {
    const { id, status, bizNo: businessNo, sellerTenantCode, buyerTenantCode } = order
    const about = { id, businessType: 'TRADE_ORDER', businessId: id, businessNo, sourceModule: 'buy' }
    const nameOf = (tenantCode: string) => companyOf(market, tenantCode)?.companyName
    const { canConfirmQuote, canBuyerConfirm } = allowedActions(order, 'buy')
    // Has to be checked before the status: if the buyer can confirm an order that has status 1,
    // the case below would ask the seller instead.
    if (canConfirmQuote || canBuyerConfirm) {
      const desc = `${goodsText(order)}\n卖方：${nameOf(sellerTenantCode)}`
      return [{ ...about, to: staffOf(market, buyerTenantCode), title: '订单待你确认', desc, action: '去确认' }]
    }
    if (status === 1) {
      const desc = `${goodsText(order)}\n买方：${nameOf(buyerTenantCode)}`
      return [{ ...about, to: staffOf(market, sellerTenantCode), title: '新订单待确认', desc, action: '去确认' }]
    }
    // The same status keeps the delivery message flagged as a to-do, see `AWAITED` in `./news`.
    // Change both together.
    if (status === 3) {
      const desc = `${goodsText(order)}\n卖方：${nameOf(sellerTenantCode)}`
      return [{ ...about, to: staffOf(market, buyerTenantCode), title: '到货待收', desc, action: '去收货' }]
    }
    return []
  })
}

/**
 * Uses the same status as `waybillMomentNews` does for the flag of its `deliveredAt` message, so
 * the to-do and the message agree. These items have no `action`.
 */
function waybillTodos(market: Market): Todo[] {
  return market.waybills
    .filter(({ status }) => status === 'DELIVERED')
    .map(({ id, orderNo, tenantCode, cargoName, weightTon, destDetail }) => ({
      id,
      to: staffOf(market, tenantCode),
      title: '货物已送达，待确认',
      desc: `${cargoName} ${weightTon}吨\n送到：${destDetail}`,
      sourceModule: 'logistics',
      businessType: 'LOGISTICS_ORDER',
      businessId: id,
      businessNo: orderNo,
    }))
}

/**
 * Stock documents of the market's own warehouse, which its keepers have to confirm. Tenants of rented rooms confirm
 * theirs themselves, without a to-do.
 */
function stockTodos(market: Market): Todo[] {
  return openDocumentsOf(market, MARKET).map(({ type, id, no, tenantCode, lines }) => ({
    id,
    to: withRole(market, 'warehouse_keeper'),
    title: `${STOCK_DOC_TYPE_LABELS[type]}待确认`,
    desc: `${lines.map(({ cargoName }) => cargoName).join('、')}\n货主：${companyOf(market, tenantCode)?.companyName}`,
    action: '去确认',
    sourceModule: 'warehouse',
    businessType: `WAREHOUSE_${type.toUpperCase()}`,
    businessId: id,
    businessNo: no,
  }))
}

/**
 * Every inspector gets the same item, and it goes away for all of them when the test leaves these
 * two statuses.
 */
function testTodos(market: Market): Todo[] {
  return market.tests
    .filter(({ testStatus }) => ['10', '15'].includes(testStatus))
    .map(({ testId, testNo, samples }) => ({
      id: testId,
      to: withRole(market, 'qc_inspector'),
      title: '样品待检测',
      desc: samples.map(({ sampleName }) => sampleName).join('、'),
      action: '去检测',
      sourceModule: 'quality',
      businessType: 'QUALITY',
      eventCode: 'quality.test.created',
      businessId: testId,
      businessNo: testNo,
    }))
}

/**
 * The name in the application wins; the registered company is only looked up if there is none.
 * Unlike the other to-dos, these have no `businessId`.
 */
function reviewTodos(market: Market): Todo[] {
  return applications(market)
    .filter(({ applyStatus }) => applyStatus === APPLY_STATUS.PENDING)
    .map(({ applyId, applyTenantCode, companyName }) => ({
      id: applyId,
      to: withRole(market, 'superadmin'),
      title: '入驻申请待审核',
      desc: companyName ?? companyOf(market, applyTenantCode)?.companyName,
      action: '去审核',
      sourceModule: 'dispatch',
    }))
}
