/*
 * Handles the requests that take a waybill from a driver accepting it to its completion or
 * cancellation. Handlers mostly obtain their waybill from `waybillToChange`, naming the action
 * they want, and then change the shared market record in place. A change of status goes through
 * `applyStep`, while other changes write the fields directly and may send their own message.
 * Pick-up and cancelling also move the order behind the waybill, so that its status follows the
 * goods. The two lists at the top drive the waybill's detail page in its various states.
 */
import { Hono } from 'hono'
import type { VehicleOptions } from '@/api/vehicles'
import type { acceptWaybill, pickUpWaybill, setWaybillPayment, submitWaybillReceipt } from '@/api/waybills'
import { VEHICLE_TYPE_TEXT } from '@/components/logistics/vehicle-models'
import type { Id } from '@/core/format/id'
import { SETTLE_METHOD_TEXT } from '@/domain/logistics-const'
import { waybillRouteText } from '@/domain/waybill'
import type { Tour, Write } from '../app'
import { timeText } from '../dates'
import { ok, refuse } from '../envelope'
import { isSameId, type Market, type Person } from '../market'
import { aboutWaybill, messages } from '../messages/news'
import { signedIn, type Demo } from '../session'
import { cancelIfRefunded } from '../trade/order-steps'
import { tenantCodeOf, type DemoOrder, applyStep as applyOrderStep } from '../trade/orders'
import { notifyAboutWaybill } from './messages'
import { findOwn, fittingVehicle, modelOf, vehiclesOf } from './vehicles'
import { findWaybill, applyStep, isDriver, type DemoWaybill, unfinishedOf, waybillToChange } from './waybills'

/**
 * The error code for drivers who have to deliver another load first. The app recognizes it with
 * `isUnfinishedWaybillError`.
 */
const UNFINISHED = 4601

export const TOUR: Tour[] = [
  { url: '/pages-logistics/order/detail/index?id=5009&role=driver', as: '30', note: '可抢' },
  { url: '/pages-logistics/order/detail/index?id=5002&role=driver', as: '29', note: '待取货' },
  { url: '/pages-logistics/order/detail/index?id=5003&role=driver', as: '05', note: '运输中' },
  { url: '/pages-logistics/order/detail/index?id=5004&role=driver', as: '30', note: '已送达' },
  { url: '/pages-logistics/order/detail/index?id=5005&role=driver', as: '05', note: '回单待登记' },
  { url: '/pages-logistics/order/detail/index?id=5001&role=merchant', as: '25', note: '等司机' },
  { url: '/pages-logistics/order/detail/index?id=5011&role=merchant', as: '06', note: '待确认送达' },
  { url: '/pages-logistics/order/detail/index?id=5006&role=merchant', as: '01', note: '已完成，有回单' },
  { url: '/pages-logistics/order/detail/index?id=5007&role=merchant', as: '06', note: '已取消' },
  { url: '/pages-logistics/order/detail/index?id=5003&role=admin', as: '10' },
  { url: '/pages-logistics/order/detail/index?id=5004&role=auto', as: '24', note: '从消息来' },
  { url: '/pages-logistics/order/detail/index?id=5004&role=auto', as: '26', note: '订单的买方' },
  { url: '/pages-logistics/order/detail/index?id=5001', note: '未登录' },
]

/**
 * Each entry acts on the page as one user, and `result` is what `look` must then return. In the
 * lists from `stateAndNews`, the message caused by the tap comes right after status and freight,
 * before older ones.
 */
export const WRITES: Write[] = [
  {
    url: '/pages-logistics/order/detail/index?id=5009&role=driver',
    as: '30',
    tap: ['确认抢单'],
    look: (market) => stateAndNews(market, 5009),
    result: ['ACCEPTED', 480, '司机已接单'],
  },
  {
    url: '/pages-logistics/order/detail/index?id=5002&role=driver',
    as: '29',
    tap: ['右滑确认已取货'],
    look: (market) => stateAndNews(market, 5002),
    result: ['PICKED_UP', 30, '司机已取货', '司机已接单'],
  },
  {
    url: '/pages-logistics/order/detail/index?id=5003&role=driver',
    as: '05',
    tap: ['右滑确认已送达'],
    look: (market) => stateAndNews(market, 5003),
    result: ['DELIVERED', 1600, '货物已送达，请确认', '司机已接单', '司机已取货'],
  },
  {
    url: '/pages-logistics/order/detail/index?id=5005&role=driver',
    as: '05',
    open: '登记回单',
    fill: { 回单备注: '顺丰 SF1387' },
    tap: ['确认登记回单'],
    // Registering a receipt leaves the waybill's status alone, so this looks at the newest title
    // and the receipt status instead.
    look: (market) => [stateAndNews(market, 5005)[2], findWaybill(market, 5005).receiptStatus],
    result: ['回单有更新', 'UPLOADED'],
    other: { choice: '已签收', result: ['回单有更新', 'SIGNED'] },
  },
  {
    url: '/pages-logistics/order/detail/index?id=5011&role=merchant',
    as: '06',
    tap: ['确认送达', '确定'],
    // Keeps status, freight and the newest title, so older messages about this waybill don't
    // matter.
    look: (market) => stateAndNews(market, 5011).slice(0, 3),
    result: ['COMPLETED', 40, '运单已完成'],
  },
  {
    url: '/pages-logistics/order/detail/index?id=5011&role=merchant',
    as: '06',
    open: '修改运费',
    fill: { '运费金额 (元)': '45.5' },
    tap: ['确认修改运费'],
    look: (market) => stateAndNews(market, 5011).slice(0, 3),
    result: ['DELIVERED', 45.5, '商户修改了运费'],
  },
  {
    url: '/pages-logistics/order/detail/index?id=5011&role=merchant',
    as: '06',
    open: '取消订单',
    tap: ['确认取消订单'],
    look: (market) => stateAndNews(market, 5011).slice(0, 3),
    result: ['CANCELLED', 40, '商户取消了运单'],
  },
]

/** For the tests in `WRITES`: the status and the freight of a waybill, and the titles of all messages about it. */
function stateAndNews(market: Market, id: number) {
  const { status, freight } = findWaybill(market, id)
  // The module is compared as well as the id, so a message from another module with the same
  // number is left out.
  const news = messages(market).filter(
    ({ businessId, sourceModule }) => sourceModule === 'logistics' && isSameId(businessId, id),
  )
  return [status, freight, ...news.map(({ title }) => title!.replace('【物流】', ''))]
}

export const routes = new Hono<Demo>()

/**
 * Tells one side about a change that isn't a status step: a receipt, an amount received or a new
 * freight.
 */
function notifySide(
  market: Market,
  waybill: DemoWaybill,
  to: 'merchant' | 'driver',
  title: string,
  content = '',
): void {
  notifyAboutWaybill(market, { ...aboutWaybill(market, waybill, to), title: `【物流】${title}`, content })
}

// ---- the driver

routes.post('/app/logistics/order/accept', async (c) => {
  const { market } = c.var
  const { person } = signedIn(c)
  const waybill = findWaybill(market, (await c.req.json<{ id: Id }>()).id)
  if (!isDriver(person)) refuse('只有司机可以抢单')
  // Checked before the state of the load, so a busy driver gets code 4601 even if somebody else
  // has already taken it.
  const unfinished = unfinishedOf(market, person)
  if (unfinished) {
    refuse(`您还有一笔「${waybillRouteText(unfinished)}」的订单未完成，完成后才能接下一单`, UNFINISHED)
  }
  if (waybill.status === 'CANCELLED') refuse('商户已取消这一单')
  // Every status other than waiting or cancelled counts as taken. No `await` lies between this
  // check and `applyStep`, so two requests can't both win the load.
  if (waybill.status !== 'PENDING_ACCEPT') refuse('手慢了，这一单已被其他司机抢走')
  // Picks a vehicle on the driver's behalf. Until the pick-up they can switch to another one with
  // the `vehicle` route below.
  const vehicle = fittingVehicle(market, person, waybill.vehicleRequirement)
  if (!vehicle) return refuse('您没有已开启的对应车型，请先到「车辆维护」录入并开启')
  applyStep(market, waybill, 'acceptedAt', { driverUserId: person.userId, vehicleId: vehicle.vehicleId })
  return ok<{ orderId: Awaited<ReturnType<typeof acceptWaybill>> }>(c, { orderId: waybill.id })
})

routes.get('/app/logistics/order/vehicle-options', (c) => {
  // Asks for the same permission as the pick-up itself, so the vehicle can be chosen just as long
  // as the goods can still be picked up.
  const { market, waybill, person } = waybillToChange(c, c.req.query('orderId')!, 'pickup')
  const options = vehiclesOf(market, person)
    .filter(({ enabled }) => enabled)
    .map(({ vehicleId, plateNo, modelId }) => {
      const { modelName, vehicleType } = modelOf(market, modelId)!
      return { vehicleId, plateNo, modelName, vehicleTypeText: VEHICLE_TYPE_TEXT[vehicleType] }
    })
  // The current vehicle is missing from the options if it has been switched off since the load was
  // accepted.
  return ok<VehicleOptions>(c, { options, currentVehicleId: waybill.vehicleId })
})

routes.post('/app/logistics/order/vehicle', async (c) => {
  const { orderId, vehicleId } = await c.req.json<{ orderId: Id; vehicleId: Id }>()
  const { market, waybill, person } = waybillToChange(c, orderId, 'pickup')
  // Stores the id from the vehicle's record, because `isCarrying` compares ids with `===`.
  waybill.vehicleId = findOwn(market, person, vehicleId).vehicleId
  return ok(c, null)
})

routes.post('/app/logistics/order/pickup', async (c) => {
  const { id, paymentMethod, actualAmount } = await c.req.json<Parameters<typeof pickUpWaybill>[0]>()
  const { market, waybill, person } = waybillToChange(c, id, 'pickup')
  // A method already stored on the waybill wins over the driver's: if it says `MONTHLY`, a request
  // with `OFFLINE` still leaves the freight unsettled. `settlement` runs before the step is
  // applied, so a refused payment changes nothing.
  applyStep(market, waybill, 'pickedUpAt', settlement(market, waybill.paymentMethod ?? paymentMethod, actualAmount))
  shipOrder(market, waybill, person)
  return ok(c, { ok: true, completed: false })
})

/** Marks the order as shipped when the driver has picked up its goods. */
function shipOrder(market: Market, waybill: DemoWaybill, driver: Person) {
  const order = market.orders.find(({ id }) => id === waybill.orderId)
  // Also ends here if the waybill has no order. An order the seller has already released is at 3
  // and must not be shipped a second time.
  if (order?.status !== 2) return
  const remark = `司机 ${driver.nickName} 已取货，运单 ${waybill.orderNo}`
  // The waybill's tenant is the party that called the truck. If it is the buyer, the step is
  // recorded as theirs, and the seller gets the message about it.
  const isBuyersTruck = tenantCodeOf(order, 'buy') === waybill.tenantCode
  const step = isBuyersTruck ? { title: '买方派车取货', remark } : { moment: 'deliveryTime' as const, remark }
  const change = { status: 3, deliveryTime: timeText() }
  applyOrderStep(market, order, { side: isBuyersTruck ? 'buy' : 'sell' }, step, change)
}

routes.post('/app/logistics/order/deliver', async (c) => {
  const { market, waybill } = waybillToChange(c, (await c.req.json<{ id: Id }>()).id, 'deliver')
  // Delivery doesn't complete the waybill. That takes the merchant's confirmation or a payment.
  applyStep(market, waybill, 'deliveredAt')
  return ok(c, { ok: true })
})

routes.post('/app/logistics/order/receipt', async (c) => {
  const receipt = await c.req.json<Parameters<typeof submitWaybillReceipt>[0]>()
  const { market, waybill } = waybillToChange(c, receipt.id, 'receipt')
  // The old remark is kept only if the request has none. An emptied remark replaces it.
  const { receiptStatus, receiptRemark = waybill.receiptRemark, receiptPhotos } = receipt
  // Without a photo list the earlier photos stay, but an empty list removes them.
  const photos = receiptPhotos?.map(String) ?? waybill.receiptPhotos
  Object.assign(waybill, { receiptStatus, receiptRemark, receiptPhotos: photos, receiptAt: timeText() })
  notifySide(market, waybill, 'merchant', '回单有更新', receiptRemark)
  return ok(c, { ok: true })
})

// ---- the freight

/**
 * The fields to change when a payment method is chosen. Freight that is paid on the spot (`OFFLINE`) counts as settled
 * at once. Monthly bills are settled later, by an administrator.
 */
function settlement(market: Market, method: string, actualAmount?: number): Partial<DemoWaybill> {
  // A missing method is refused here too, since it isn't a key of the table either.
  if (!(method in SETTLE_METHOD_TEXT)) refuse('请选择支付方式')
  if (method !== 'OFFLINE') return { paymentMethod: method }
  // The negated comparison refuses text that isn't a number as well as negative amounts. Zero
  // passes, and so does a missing amount, which the driver can enter later.
  if (actualAmount !== undefined && !(actualAmount >= 0)) refuse('实收金额不能为负数')
  // A `freightId` is what marks the freight as settled. The payment route requires it before a
  // driver may enter an amount.
  return { paymentMethod: method, freightId: market.nextId(), actualAmount }
}

routes.post('/app/logistics/order/payment', async (c) => {
  const { id, paymentMethod, actualAmount } = await c.req.json<Parameters<typeof setWaybillPayment>[0]>()
  const { person } = signedIn(c)
  const carried = findWaybill(c.var.market, id)
  // The waybill's own driver can only record the money received. Their request never changes the
  // payment method, and they don't pass through `waybillToChange`.
  if (carried.driverUserId === person.userId) {
    if (carried.paymentMethod !== 'OFFLINE' || !carried.freightId) refuse('这一单不是线下现结，不能录入实收金额')
    // Unlike in `settlement`, the amount is required: a missing one becomes `NaN` and is refused.
    if (!(Number(actualAmount) >= 0)) refuse('请输入正确的实收金额')
    carried.actualAmount = actualAmount
    notifySide(c.var.market, carried, 'merchant', '司机录入了实收金额', `￥${actualAmount!.toFixed(2)}`)
    return ok(c, { ok: true, completed: false })
  }
  const { market, waybill } = waybillToChange(c, id, 'choosePayment')
  // Treats every status except `ACCEPTED` as picked up, so it depends on `waybillToChange` to
  // refuse loads that no driver has accepted.
  const isPickedUp = waybill.status !== 'ACCEPTED'
  // Before the pick-up only the method is noted. The pick-up route reads it later and settles the
  // freight then.
  const change = isPickedUp ? settlement(market, paymentMethod, actualAmount) : { paymentMethod }
  // Paying after the pick-up completes the waybill at once, even if nobody confirmed the delivery.
  // One that is already completed just gets the new fields, so the step isn't applied twice.
  if (isPickedUp && waybill.status !== 'COMPLETED') applyStep(market, waybill, 'completedAt', change)
  else Object.assign(waybill, change)
  return ok(c, { ok: true, completed: isPickedUp })
})

routes.post('/app/logistics/order/freight', async (c) => {
  const { id, freight } = await c.req.json<{ id: Id; freight: number }>()
  const { market, waybill } = waybillToChange(c, id, 'editFreight')
  // Refuses zero and a missing amount too, because neither is greater than 0.
  if (!(freight > 0)) refuse('请输入运费金额')
  waybill.freight = freight
  notifySide(market, waybill, 'driver', '商户修改了运费', `￥${freight.toFixed(2)}`)
  return ok(c, { ok: true })
})

// ---- confirming and cancelling

routes.post('/app/logistics/order/confirm', async (c) => {
  const { market, waybill } = waybillToChange(c, (await c.req.json<{ id: Id }>()).id, 'confirmDeliver')
  // Confirming doesn't touch the payment, so a monthly waybill is completed here while its freight
  // stays open for the bill.
  applyStep(market, waybill, 'completedAt')
  return ok(c, { ok: true })
})

routes.post('/app/logistics/order/cancel', async (c) => {
  const { id, reason } = await c.req.json<{ id: Id; reason: string }>()
  const { market, waybill, person } = waybillToChange(c, id, 'cancel')
  if (!reason?.trim()) refuse('请选择取消原因')
  // Must be read before `applyStep`, which replaces the status with the cancelled one.
  const isUnderWay = waybill.status === 'PICKED_UP'
  applyStep(market, waybill, 'cancelledAt', { cancelReason: reason })
  const order = market.orders.find((one) => one.id === waybill.orderId)
  // Tests the time of the pick-up, as the status no longer tells how far the transport had come.
  if (order && !waybill.pickedUpAt) order.waybillId = undefined // so that another truck can be called
  // Only goods still on the truck come back. After a delivery the order stays shipped.
  if (order?.status === 3 && isUnderWay) takeBackOrder(market, waybill, order, person)
  return ok(c, { ok: true })
})

/**
 * Called when a transport is cancelled on the way. The goods come back, and the order returns to 已确认. If its money was
 * refunded as well, the order is cancelled.
 */
function takeBackOrder(market: Market, { tenantCode, orderNo }: DemoWaybill, order: DemoOrder, person: Person) {
  const side = tenantCodeOf(order, 'sell') === tenantCode ? 'sell' : 'buy'
  const step = { title: '运输取消', remark: `运单 ${orderNo} 已取消，货物已退回` }
  // Undoes what `shipOrder` set and detaches the waybill, so the order can be shipped again.
  applyOrderStep(market, order, { side, person }, step, {
    status: 2,
    waybillId: undefined,
    deliveryTime: undefined,
  })
  // Comes after the return to 2. With the money already refunded the order ends here as cancelled,
  // otherwise it stays open for a new truck.
  cancelIfRefunded(market, order, { side, person })
}
