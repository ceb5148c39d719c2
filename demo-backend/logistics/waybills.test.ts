/*
 * Plays whole transports through the app's own API functions against the demo backend. Each test
 * connects as one user and, where several parties take part, switches between them with `signIn`,
 * so requests act for whoever signed in last. Steps build on each other within a test. Across
 * tests the same records are used again, such as waybill 5001, which relies on `connectDemo`
 * starting from fresh data. Many checks read flags such as `can` and `canCallTruck`, which tell
 * the app what to offer.
 */
import { expect, it, vi } from 'vitest'
import { submitAfterSale } from '@/api/after-sales'
import { fetchLogisticsAdminBilling, settleLogisticsBilling } from '@/api/logistics-admin'
import { fetchLogisticsMessagePage } from '@/api/logistics-messages'
import { fetchMessagePage } from '@/api/messages'
import { deliverOrder, fetchOrderDetail, receiveOrder } from '@/api/orders'
import * as vehicles from '@/api/vehicles'
import * as waybills from '@/api/waybills'
import { dayText } from '@/core/format/days'
import { createErrand } from '@/core/request/errand'
import { sumMoney } from '@/domain/money'
import { connectDemo } from '../../tests/demo'

// Vitest moves this call above the imports, so the API modules already get the mocked version when
// they load.
vi.mock('@/platform/messages')

/**
 * A load for order 4005, which other tests point at order 4007 through `sourceId`. It names no
 * payment method, so the one given at the pick-up counts.
 */
const BROCCOLI: waybills.TransportDemand = {
  transportType: 'LONG_HAUL',
  originCity: '保定',
  destCity: '北京',
  loadMode: 'LESS',
  needReceipt: false,
  originZone: '无公害蔬菜交易区',
  originDetail: 'A16档口',
  originContact: '秦家旺',
  originPhone: '13800000001',
  destZone: '北京',
  destDetail: '北京市丰台区槐序中央厨房',
  destContact: '宋以宁',
  destPhone: '13800000027',
  cargoName: '临海西兰花',
  cargoCategory: '',
  weightTon: 0.6,
  packageCount: 60,
  packageUnit: '箱',
  vehicleRequirement: '4.2米冷藏车',
  temperatureReq: '冷藏（0-4℃）',
  pickupTime: '立即取货',
  freight: 420,
  remark: '',
  sourceType: 1,
  sourceId: '4005',
  requestId: 'logistics-demand-1',
}

const first = { page: 1, pageSize: 10 }
/**
 * The demo's monthly waybills are dated in the current month, so the month can't be a fixed text.
 */
const month = dayText().slice(0, 7)
const inHall = async () => (await waybills.fetchFreightHallPage(first)).rows
/**
 * The page size is above the 130 waybills of the largest shipper, so one page holds them all.
 */
const under = async (role: 'merchant' | 'driver', tabKey: string) =>
  (await waybills.fetchWaybillPage({ role, tabKey, page: 1, pageSize: 200 })).rows
/**
 * The newest title in the logistics messages and in the general ones, where the same message
 * carries the prefix `【物流】`.
 */
const latest = async (role: 'merchant' | 'driver') => [
  (await fetchLogisticsMessagePage({ role, ...first })).rows[0]?.title,
  (await fetchMessagePage(first)).rows[0]?.title,
]

it('ships the goods of an order, and adds the freight to the monthly bill', async () => {
  const { signIn } = connectDemo('64') // a clerk of the seller
  await waybills.publishTransportDemand(BROCCOLI, createErrand())
  await waybills.publishTransportDemand(BROCCOLI, createErrand()) // sent again after a lost answer
  // The order now has a waybill, so neither a second truck nor a delivery by hand is offered.
  expect(await fetchOrderDetail(4005, 'sell')).toMatchObject({ canCallTruck: false, canDeliver: false })

  signIn('30')
  const [load, ...others] = await inHall()
  expect(load).toMatchObject({ cargoName: '临海西兰花', merchantName: '青垄禾农产品', freight: 420, distanceKm: 140 })
  // Both requests carried the same `requestId`. A second copy of the load would turn up among the
  // others.
  expect(others.map(({ cargoName }) => cargoName)).not.toContain('临海西兰花')
  const { id } = load!
  expect(await waybills.acceptWaybill(id)).toBe(id)
  const [another] = await inHall()
  // The driver now carries the broccoli, so any other load is refused with the code that the app
  // recognizes.
  await expect(waybills.acceptWaybill(another!.id)).rejects.toSatisfy(waybills.isUnfinishedWaybillError)

  signIn('05')
  expect((await inHall()).map((waybill) => waybill.id)).not.toContain(id)

  signIn('30')
  // `MONTHLY` leaves the freight unsettled, which the bill at the end depends on.
  await waybills.pickUpWaybill({ id, paymentMethod: 'MONTHLY', pickupPhotos: [] }, createErrand())
  signIn('27')
  expect(await fetchOrderDetail(4005, 'buy')).toMatchObject({ status: 3, logistics: { statusText: '运输中' } })
  // The buyer can see the waybill, but the seller called the truck, so cancelling and confirming
  // aren't theirs.
  expect(await waybills.fetchWaybill(id, 'merchant')).toMatchObject({ can: { cancel: false, confirmDeliver: false } })

  signIn('30')
  await waybills.deliverWaybill(id, [], createErrand())
  signIn('01')
  expect(await latest('merchant')).toEqual(['货物已送达，请确认', '【物流】货物已送达，请确认'])
  expect(await waybills.fetchWaybill(id, 'auto')).toMatchObject({ viewRole: 'merchant', can: { confirmDeliver: true } })
  await waybills.confirmWaybill(id, createErrand())
  // A completed waybill can't be cancelled any more, not even by the merchant who confirmed it.
  await expect(waybills.cancelWaybill(id, '其他原因', createErrand())).rejects.toMatchObject({ msg: /已变化/ })

  signIn('10')
  const billOf = async () =>
    (await fetchLogisticsAdminBilling(month))?.merchants?.find(({ merchantId }) => merchantId === '100102')
  const bill = await billOf()
  expect([bill?.pendingCount, bill?.orders?.[0]]).toMatchObject([1, { freight: 420, settled: false }])
  expect(await settleLogisticsBilling(month, ['100102'], createErrand())).toBe(1)
  // Fetches the bill again, since the one read before the settlement still shows the open waybill.
  expect(await billOf()).toMatchObject({ pendingCount: 0 })
})

it('returns for each list whether there are more rows, but a total only for waybills', async () => {
  const { signIn } = connectDemo('06')
  const news = await fetchLogisticsMessagePage({ role: 'merchant', page: 1, pageSize: 1 })
  signIn('23')
  const monthly = { role: 'merchant', tabKey: 'monthly', pageSize: 100 } as const
  const pages = [
    news,
    await waybills.fetchFreightHallPage(first),
    await waybills.fetchWaybillPage({ ...monthly, page: 1 }),
    await waybills.fetchWaybillPage({ ...monthly, page: 2 }),
  ]
  // With 100 rows a page, the 130 waybills split into 100 and 30, so only the first of the two
  // pages has more.
  expect(pages.map(({ rows, hasMore, total }) => [rows.length, hasMore, total])).toEqual([
    [1, true, undefined],
    [0, false, undefined],
    [100, true, 130],
    [30, false, 130],
  ])
})

it('lets a driver accept another load only after delivering the current one, and choose the vehicle for it', async () => {
  const { signIn } = connectDemo('29')
  // The message names the route of the load the driver still has, not of the one they asked for.
  await expect(waybills.acceptWaybill(5008)).rejects.toMatchObject({ code: 4601, msg: /无公害蔬菜交易区/ })
  await waybills.pickUpWaybill({ id: 5002, paymentMethod: 'OFFLINE', pickupPhotos: [] }, createErrand())
  await waybills.deliverWaybill(5002, [], createErrand())
  // The driver of the waybill is signed in, so this only records the amount. It works because the
  // pick-up already settled the freight as `OFFLINE`.
  await waybills.setWaybillPayment({ id: 5002, paymentMethod: 'OFFLINE', actualAmount: 28 }, createErrand())

  signIn('25')
  // The agreed freight of 30 stays next to the 28 received, and the timeline below shows the
  // latter.
  expect(await waybills.fetchWaybill(5002, 'merchant')).toMatchObject({
    freight: 30,
    actualAmount: 28,
    can: { editFreight: false },
  })
  await waybills.confirmWaybill(5002, createErrand())

  signIn('29')
  const paid = { text: '运单已完结', desc: '运费已现结 ￥28.00' }
  expect((await waybills.fetchWaybill(5002, 'driver'))?.timeline).toContainEqual(expect.objectContaining(paid))
  // Switches on a second vehicle. Acceptance still takes 5114, and the driver then changes to 5115
  // by hand.
  await vehicles.switchDriverVehicle(5115, 1)
  await waybills.acceptWaybill(5008)
  expect(await vehicles.fetchVehicleOptions(5008)).toMatchObject({ options: { length: 2 }, currentVehicleId: 5114 })
  await vehicles.chooseVehicle(5008, 5115)
  expect(await waybills.fetchWaybill(5008, 'driver')).toMatchObject({ driverPlate: '冀F5D605' })
})

it('gives a load to the first driver who accepts it with a suitable vehicle', async () => {
  const { signIn } = connectDemo('05')
  await expect(waybills.acceptWaybill(5009)).rejects.toMatchObject({ code: 4601 })
  signIn('30')
  // The same driver is refused for 5008 but gets 5009 next, so it is the vehicle that decides
  // here.
  await expect(waybills.acceptWaybill(5008)).rejects.toMatchObject({ msg: /没有已开启的对应车型/ })
  await waybills.acceptWaybill(5009)
  signIn('29')
  await expect(waybills.acceptWaybill(5009)).rejects.toBeDefined()
})

it('completes a waybill that is paid after the pick-up, and lets the seller replace a cancelled one', async () => {
  const { signIn } = connectDemo('06')
  // Waybill 5011 is delivered but not confirmed. Choosing the payment settles and completes it in
  // one request.
  await waybills.setWaybillPayment({ id: 5011, paymentMethod: 'OFFLINE' }, createErrand())
  expect(await waybills.fetchWaybill(5011, 'merchant')).toMatchObject({ status: 'COMPLETED', freightId: /\d/ })

  signIn('25')
  await waybills.cancelWaybill(5001, '其他原因', createErrand())
  // The truck never picked anything up, so the order only loses its waybill and another one can be
  // called.
  expect(await fetchOrderDetail(4006, 'sell')).toMatchObject({ canCallTruck: true })
})

it('lets the seller ship an order again after its transport was cancelled on the way', async () => {
  const { signIn } = connectDemo('05')
  // This driver starts with 5003 under way and has to deliver it before accepting 5001.
  await waybills.deliverWaybill(5003, [], createErrand())
  await waybills.acceptWaybill(5001)
  await waybills.pickUpWaybill({ id: 5001, paymentMethod: 'OFFLINE', pickupPhotos: [] }, createErrand())
  signIn('25')
  expect(await fetchOrderDetail(4006, 'sell')).toMatchObject({ status: 3, canDeliver: false })
  await waybills.cancelWaybill(5001, '其他原因', createErrand())
  // The goods came back from the road, so the order is at 2 again and can be shipped with or
  // without a truck.
  expect(await fetchOrderDetail(4006, 'sell')).toMatchObject({ status: 2, canDeliver: true, canCallTruck: true })
})

it.each([
  { first: 'the money', steps: ['refund', 'callOff'] },
  { first: 'the load', steps: ['callOff', 'refund'] },
] as const)('cancels an order once its money and its load have both come back, $first first', async ({ steps }) => {
  const { market, signIn } = connectDemo('01')
  // Reads the stock from the market on each call, to compare it before and after.
  const left = () => market.listings.find(({ id }) => id === 2012)?.remainingQuantity
  expect(left()).toBe(320)
  await waybills.publishTransportDemand(BROCCOLI, createErrand())
  signIn('30')
  const { id } = (await inHall()).find(({ cargoName }) => cargoName === '临海西兰花')!
  await waybills.acceptWaybill(id)
  await waybills.pickUpWaybill({ id, paymentMethod: 'OFFLINE', actualAmount: 80, pickupPhotos: [] }, createErrand())
  signIn('27')
  // The buyer asks for the money back while the goods are on the truck, so refund and return can
  // happen in either order.
  await submitAfterSale(
    { orderId: 4005, type: '1', amount: 3300, reason: '车坏在路上', requestId: 'case-1' },
    createErrand(),
  )

  const take = {
    // Nobody approves the request here. Moving the clock on by 61 seconds is enough for the refund
    // to go through.
    refund: async () => void vi.setSystemTime(Date.now() + 61_000),
    callOff: async () => {
      // The buyer is signed in at this point, but the seller has to cancel the truck. The refund
      // step leaves the session alone, so both sequences end as the seller.
      signIn('01')
      await waybills.cancelWaybill(id, '其他原因', createErrand())
      // Holds in both sequences: either the order is already cancelled, or its refund is still
      // pending and blocks a new shipment.
      expect(await fetchOrderDetail(4005, 'sell')).toMatchObject({ canDeliver: false, canCallTruck: false })
    },
  }
  for (const step of steps) await take[step]()
  expect(await fetchOrderDetail(4005, 'sell')).toMatchObject({ status: 5, refundAmount: 3300, canDeliver: false })
  // The 60 units of the cancelled order are back on sale: 320 + 60 = 380.
  expect(left()).toBe(380)
  const called = { text: '运单已取消', desc: '其他原因 · 运费已现结 ￥80.00' }
  expect((await waybills.fetchWaybill(id, 'merchant'))?.timeline).toContainEqual(expect.objectContaining(called))
})

it("notifies the seller when the buyer's truck has picked up the goods", async () => {
  const { market, signIn } = connectDemo('02')
  // Changes the record in the market directly, so the requests that follow see the new delivery
  // type.
  Object.assign(
    market.orders.find(({ id }) => id === 4007)!,
    { deliveryType: 1 },
  )
  await waybills.publishTransportDemand({ ...BROCCOLI, sourceId: '4007' }, createErrand())
  signIn('30')
  const { id } = (await inHall()).find(({ cargoName }) => cargoName === '临海西兰花')!
  await waybills.acceptWaybill(id)
  await waybills.pickUpWaybill({ id, paymentMethod: 'MONTHLY', pickupPhotos: [] }, createErrand())
  signIn('01')
  // This title comes from the branch of `shipOrder` for a truck that the buyer called.
  expect((await fetchMessagePage(first)).rows[0]?.title).toBe('【订单】买方派车取货')
})

it('lets the buyer call a truck until they have received the goods, even after the seller has released them', async () => {
  const { market, signIn } = connectDemo('01')
  Object.assign(
    market.orders.find(({ id }) => id === 4007)!,
    { deliveryType: 1 },
  )
  // The seller releases the goods first, so the order is already shipped when the buyer calls a
  // truck.
  await deliverOrder(4007, undefined, createErrand())
  signIn('02')
  await waybills.publishTransportDemand({ ...BROCCOLI, sourceId: '4007' }, createErrand())
  expect(await fetchOrderDetail(4007, 'buy')).toMatchObject({ canCallTruck: false })
  const [load] = await under('merchant', '')
  await waybills.cancelWaybill(load!.id, '其他原因', createErrand())
  // No driver had picked up the goods, so cancelling frees the order for another truck although it
  // stays shipped.
  expect(await fetchOrderDetail(4007, 'buy')).toMatchObject({ canCallTruck: true })
  await receiveOrder(4007, createErrand())
  expect(await fetchOrderDetail(4007, 'buy')).toMatchObject({ canCallTruck: false })
})

it('keeps the photos of a receipt that is registered again without any', async () => {
  connectDemo('30')
  const before = await waybills.fetchWaybill(5006, 'driver')
  // Sends no photo list at all, which must not be taken as a wish to remove the photos.
  await waybills.submitWaybillReceipt({ id: 5006, receiptStatus: 'MAILED', receiptRemark: '顺路带回' }, createErrand())
  const receipt = await waybills.fetchWaybill(5006, 'driver')
  expect(receipt).toMatchObject({ receiptStatus: 'MAILED', receiptPhotos: before!.receiptPhotos })
  // Sends the photos back just as they were read, so they must survive the round trip unchanged.
  await waybills.submitWaybillReceipt(
    { id: 5006, receiptStatus: 'SIGNED', receiptPhotos: receipt!.receiptPhotos! },
    createErrand(),
  )
  expect(await waybills.fetchWaybill(5006, 'driver')).toMatchObject({ receiptPhotos: before!.receiptPhotos })
})

it('calculates the same total of 130 monthly waybills for the shipper, the driver and the bill', async () => {
  const { signIn } = connectDemo('23')
  // Gives the count and the sum together, so a missing row and a wrong amount both show. The
  // freights are uneven, such as 20 + 37 / 100 = 20.37 for the second waybill, which would expose
  // a difference in rounding.
  const sumOf = (rows: readonly { freight?: unknown }[]) => [
    rows.length,
    sumMoney(rows.map((row) => row.freight as number)),
  ]
  const shipped = sumOf(await under('merchant', 'monthly'))
  expect(shipped[0]).toBe(130)
  signIn('29')
  expect(sumOf(await under('driver', 'monthly'))).toEqual(shipped)
  signIn('10')
  const bill = (await fetchLogisticsAdminBilling(month))?.merchants?.find(({ merchantId }) => merchantId === '100106')
  // The bill brings its own count and amount, which must agree with the sums over the rows of both
  // lists.
  expect([bill?.count, bill?.amount]).toEqual(shipped)
})
