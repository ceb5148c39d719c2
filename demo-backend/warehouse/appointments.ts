/*
 * Keeps each market's bookings for bringing goods to a warehouse or picking them up, and serves
 * the routes with which merchants book and the market's keepers respond. A booking starts with
 * status 1; the keeper accepts it (2) or rejects it (4), and completes it when the truck comes
 * (3). The merchant can cancel it (4) before it is accepted, and a booking whose day has passed
 * becomes 5. Booking leaves the stock as it is: only completion creates a stock document. This
 * module and `./documents` import each other, which works because each calls the other only from
 * inside functions.
 */
import { Hono, type Context } from 'hono'
import type { NewArrival, NewPickUp, WarehouseAppointment } from '@/api/warehouse-appointments'
import { dayAfter, dayText } from '@/core/format/days'
import type { Id } from '@/core/format/id'
import { sumQuantities } from '@/domain/warehouse'
import { APPOINTMENT_PICK_UP } from '@/domain/warehouse-const'
import type { Tour, Write } from '../app'
import { datedNumber, resolveDates } from '../dates'
import { ok, okRows, refuse } from '../envelope'
import { doOnce } from '../idempotency'
import { companyOf, perMarket, isSameId, type Market } from '../market'
import { staffOf, notify, withRole } from '../messages/news'
import { signedIn, type Demo } from '../session'
import { confirmDocument, createDocument } from './documents'
import { type Batch, checkFree, findBatch } from './ledger'
import { isMarketsOwn, MARKET, placesOf, warehouseOf } from './places'
import { isPickable } from './warrants'

/**
 * One record type for both kinds. Deliveries fill in the expected weight, pick-ups the batch and
 * its quantity.
 */
interface Appointment {
  appointmentId: number
  appointmentNo: string
  tenantCode: string
  /** 1: delivery, 2: pick-up. */
  appointmentType: number
  /** A code of `APPOINTMENT_STATUS`. */
  status: number
  whId: number
  /**
   * Compared as text with the current day, so it must begin with the day in ten characters, as
   * `dayText` writes it.
   */
  expectArriveTime: string
  /**
   * For deliveries, in tonnes. `writeOff` converts it to 斤 by a ratio of 2000.
   */
  expectWeightTon?: number
  vehicleNo?: string
  receiveAddr?: string
  remark?: string
  /**
   * Set only when the keeper rejects. Cancelling also leads to status 4, but leaves this empty.
   */
  rejectReason?: string
  /** For pick-ups: the batch, with the quantity in 斤. */
  stockId?: number
  quantity?: number
}

export const TOUR: Tour[] = [
  { url: '/pages-logistics/warehouse/appointment/index', as: '06' },
  { url: '/pages-logistics/warehouse/appointment/index', as: '02', note: '没有预约' },
  { url: '/pages-logistics/warehouse/appointment/keeper', as: '07' },
]

/**
 * Resolved once, when the module loads, because the label contains a date relative to today.
 */
const PEARS = resolveDates('CD{-69}502 · 皇冠梨·单果6两 · 30000斤', new Date())
/**
 * Entries in `WRITES` spread these defaults first, so that they can replace `look`, as the one for
 * cancelling does.
 */
const MERCHANT_PAGE = { url: '/pages-logistics/warehouse/appointment/index', look: newAppointments } as const
const KEEPER_PAGE = { url: '/pages-logistics/warehouse/appointment/keeper', as: '07', look: openStatuses } as const

export const WRITES: Write[] = [
  {
    ...MERCHANT_PAGE,
    as: '06',
    open: '＋ 预约入库',
    fill: { 目标仓库: ['4号监管库（平台仓）'], 期望到货: ['明天'], '预计重量(吨)': '3.5' },
    tap: ['提交预约'],
    result: [[1, 3.5]],
  },
  {
    ...MERCHANT_PAGE,
    as: '06',
    open: '＋ 预约出库',
    fill: { 提取仓单: [PEARS], 提取数量: '2000', '销地（货发到哪里）': '市场自提', 期望提货日期: ['今天'] },
    tap: ['提交预约'],
    result: [[APPOINTMENT_PICK_UP, 2000]],
  },
  { ...MERCHANT_PAGE, as: '25', open: '取消预约', tap: ['确定取消'], look: openStatuses, result: [4, 2] },
  { ...KEEPER_PAGE, tap: ['受理'], result: [2, 2] },
  { ...KEEPER_PAGE, open: '驳回', secrets: { 驳回预约: '库位已满' }, tap: ['确认驳回'], result: [4, 2] },
  { ...KEEPER_PAGE, tap: ['待到货', '核销到货', '确定'], result: [1, 3] },
]

/**
 * For the tests in `WRITES`: type and quantity of the appointments that users have made. Deliveries are in tonnes,
 * pick-ups in 斤.
 */
function newAppointments(market: Market) {
  // The sample appointments have the ids 6601 to 6604. The limit leaves them out and relies on
  // `nextId` giving larger numbers.
  return records(market)
    .filter(({ appointmentId }) => appointmentId > 100_000)
    .map(({ appointmentType, quantity, expectWeightTon }) => [appointmentType, quantity ?? expectWeightTon])
}

/** For the tests in `WRITES`: the statuses of the two sample appointments that are open when the back end starts. */
function openStatuses(market: Market) {
  // The order of the ids is the order in the expected results: [4, 2] means that 6603 was
  // cancelled or rejected while 6604 is still accepted.
  return [6603, 6604].map((id) => records(market).find(({ appointmentId }) => appointmentId === id)!.status)
}

/**
 * Stored oldest first: new appointments are added at the end, and `appointments` reverses the
 * list. The two open samples, 6603 and 6604, must not lie before today, or the first one could
 * expire before a test uses it.
 */
export const records = perMarket((): Appointment[] => [
  {
    appointmentId: 6601,
    appointmentNo: 'YY{-9}601',
    tenantCode: '100103',
    appointmentType: 1,
    status: 4,
    whId: 6004,
    expectArriveTime: '-8d 00:00',
    expectWeightTon: 12,
    vehicleNo: '冀F8K216',
    rejectReason: '当天库位已满，请改约',
  },
  {
    appointmentId: 6602,
    appointmentNo: 'YY{-3}602',
    tenantCode: '100103',
    appointmentType: 1,
    status: 5,
    whId: 6004,
    expectArriveTime: '-2d 00:00',
    expectWeightTon: 3.5,
  },
  {
    appointmentId: 6603,
    appointmentNo: 'YY{-1}603',
    tenantCode: '100108',
    appointmentType: 1,
    status: 1,
    whId: 6004,
    expectArriveTime: '+1d 00:00',
    expectWeightTon: 20,
    vehicleNo: '冀F5D603',
    remark: '商都土豆',
  },
  {
    appointmentId: 6604,
    appointmentNo: 'YY{-1}604',
    tenantCode: '100104',
    appointmentType: 1,
    status: 2,
    whId: 6004,
    expectArriveTime: '+0d 00:00',
    expectWeightTon: 8,
    vehicleNo: '鲁H3A851',
    remark: '金乡白蒜',
  },
])

/**
 * All appointments, latest first. An appointment expires after its day, or one day later if the keeper has accepted it.
 */
export function appointments(market: Market): Appointment[] {
  // the oldest day that is still valid, for the statuses 1 (waits for the keeper) and 2 (accepted)
  const firstDays = [dayText(), dayAfter(-1)]
  for (const appointment of records(market)) {
    // Status 1 takes the first entry (today), status 2 the second (yesterday). For 3, 4 and 5
    // there is no entry, so finished appointments never expire. A time on the first valid day
    // starts with that day's text and therefore doesn't sort before it.
    const firstDay = firstDays[appointment.status - 1]
    if (firstDay && appointment.expectArriveTime < firstDay) appointment.status = 5
  }
  // Copied first, since `reverse` works in place and would turn the stored list around on every
  // call.
  return [...records(market)].reverse()
}

/** How much of a batch is booked for pick-up, in 斤. */
export function bookedOf(market: Market, { stockId }: Pick<Batch, 'stockId'>): number {
  // Reads through `appointments` rather than `records`, so that outdated bookings expire first and
  // no longer block the batch. Only the statuses 1 and 2 count.
  const open = appointments(market).filter((one) => one.stockId === stockId && one.status <= 2)
  return sumQuantities(open.map(({ quantity }) => quantity))
}

function rowOf(market: Market, { tenantCode, ...appointment }: Appointment): WarehouseAppointment {
  const { appointmentId, appointmentNo, appointmentType, status, expectArriveTime, expectWeightTon } = appointment
  // Deliveries have no `stockId`, so they find no batch and their row has no items.
  const batch = market.batches.find(({ stockId }) => stockId === appointment.stockId)
  const company = companyOf(market, tenantCode)
  return {
    appointmentId,
    appointmentNo,
    appointmentType,
    status,
    expectArriveTime,
    expectWeightTon,
    items: batch && [{ cargoName: batch.cargoName, expectQuantity: appointment.quantity, unitName: '斤' }],
    whName: warehouseOf(market, appointment.whId)?.whName,
    vehicleNo: appointment.vehicleNo,
    contactName: company?.tenantName ?? company?.contactUserName,
    contactPhone: company?.contactPhone,
    ownerTenantCode: tenantCode,
    rejectReason: appointment.rejectReason,
  }
}

/**
 * Completes an appointment when the truck has come. Goods that are picked up leave the stock at once. Goods that are
 * delivered get an inbound document, which still has to be confirmed.
 */
function writeOff(market: Market, appointment: Appointment): void {
  const { tenantCode, whId, appointmentType, stockId, quantity = 0, receiveAddr, remark } = appointment
  // The batch is checked before a document is created, so a refusal here leaves no unconfirmed
  // document behind.
  if (appointmentType === APPOINTMENT_PICK_UP) {
    const batch = findBatch(market, stockId!)
    checkFree(batch, quantity) // the batch may have been pledged meanwhile
    const { cargoName, specText, batchNo, locationId } = batch
    const goods = { stockId, cargoName, specText, batchNo, locationId, quantity, unitName: '斤', ratio: 1 }
    const doc = createDocument(market, { type: 'outbound', tenantCode, whId, receiveAddr, remark, lines: [goods] })
    confirmDocument(market, doc)
  } else {
    const warehouse = warehouseOf(market, whId)!
    // Goods in the market's own warehouse are received by the market, elsewhere by the merchant.
    // `confirmDocument` later checks the place against the same company.
    const user = isMarketsOwn(warehouse) ? MARKET : tenantCode
    const place = placesOf(market, user).find((one) => one.warehouse === warehouse) ?? refuse('商户在这个仓库没有库房')
    // The first slot of the room, or the room itself if it has no slots.
    const { locationId } = place.room.slots[0] ?? place.room
    // The document keeps tonnes and the ratio: 3.5 吨 become 7000 斤 when it is confirmed.
    const goods = {
      cargoName: expectedCargo(market, appointment)!,
      quantity: appointment.expectWeightTon!,
      unitName: '吨',
      ratio: 2000,
    }
    const doc = createDocument(market, { type: 'inbound', tenantCode, whId, lines: [{ ...goods, locationId }] })
    // `createDocument` starts with status 1. The stock stays unchanged until someone confirms the
    // document.
    doc.status = 2
  }
  // Comes last, so that an appointment stays accepted if anything above refuses, and the keeper
  // can try again.
  appointment.status = 3
}

/** The name of the goods that a truck brings: the appointment's remark, or else a variety that the merchant sells. */
function expectedCargo(
  { listings, varieties }: Market,
  { tenantCode, remark }: { tenantCode: string; remark?: string | null },
) {
  const sold = listings.find((listing) => listing.tenantCode === tenantCode)
  // `||` instead of `??`, so that an empty remark also falls back to the variety. The result is
  // undefined if the merchant has no listing either.
  return remark || varieties.find(({ categoryId }) => categoryId === sold?.categoryId)?.name
}

function notifyOwner(market: Market, appointment: Appointment, title: string, more = '') {
  const { tenantCode, appointmentId, appointmentNo } = appointment
  notify(market, {
    ...news(appointment, title, more),
    to: staffOf(market, tenantCode),
    businessType: 'WAREHOUSE_APPOINTMENT',
    businessId: appointmentId,
    businessNo: appointmentNo,
  })
}

function news({ appointmentNo }: Appointment, title: string, more = '') {
  // Without additional text, the filter drops the second line, so the message doesn't end in a
  // line break.
  const content = [`预约单号：${appointmentNo}`, more].filter(Boolean).join('\n')
  return { title: `【仓储】${title}`, content, sourceModule: 'warehouse' }
}

// ---- listing, booking and cancelling

export const routes = new Hono<Demo>()

routes.get('/app/warehouse/appointment/page', (c) => {
  const { market } = c.var
  const { tenantCode } = signedIn(c)
  const { scope, status } = c.req.query()
  // Asking for all appointments has an effect only for the market itself. Other companies still
  // get just their own.
  const isKeeper = scope === 'all' && tenantCode === MARKET
  const found = appointments(market).filter(
    (one) => (isKeeper || one.tenantCode === tenantCode) && (!status || isSameId(one.status, status)),
  )
  return okRows(c, found, (appointment) => rowOf(market, appointment))
})

routes.post('/app/warehouse/appointment/add', async (c) => {
  const { market } = c.var
  const { tenantCode } = signedIn(c)
  const body = await c.req.json<(NewArrival | NewPickUp) & { requestId: string }>()
  return ok(
    c,
    await doOnce(c, body, () => {
      // Only the day counts, so a time earlier today is accepted.
      if (body.expectArriveTime.slice(0, 10) < dayText()) refuse('请选择今天或以后的日期')
      // Only pick-ups have `items`, which tells the two kinds of request apart. Either function
      // refuses unsuitable input before anything is stored.
      const about = 'items' in body ? pickUpOf(market, tenantCode, body) : arrivalOf(market, tenantCode, body)
      const appointmentId = market.nextId()
      const appointmentNo = datedNumber('YY', appointmentId)
      const { expectArriveTime, remark } = body
      const { whId } = warehouseOf(market, body.whId) ?? refuse('仓库不存在')
      const common = { whId, expectArriveTime, remark: remark ?? undefined }
      const appointment = { ...common, ...about, appointmentId, appointmentNo, tenantCode, status: 1 }
      records(market).push(appointment)
      const title = about.appointmentType === APPOINTMENT_PICK_UP ? '有新的出库预约' : '有新的入库预约'
      notify(market, { ...news(appointment, title), to: withRole(market, 'warehouse_keeper') })
      return appointmentId
    }),
  )
})

function arrivalOf(market: Market, tenantCode: string, { expectWeightTon, vehicleNo, remark }: NewArrival) {
  // Written as a negation so that a missing weight or NaN is refused as well.
  if (!(expectWeightTon > 0)) refuse('请填写预计重量')
  // The inbound document will need a name for the goods, so this is settled at booking and not
  // when the truck arrives.
  if (!expectedCargo(market, { tenantCode, remark })) refuse('请在备注里写明是什么货')
  return { appointmentType: 1, expectWeightTon, vehicleNo: vehicleNo ?? undefined }
}

function pickUpOf(market: Market, tenantCode: string, { items, receiveAddr }: NewPickUp) {
  // The default is evaluated only if the list is empty, and then refuses. Only the first item is
  // used.
  const [{ stockId, expectQuantity: quantity } = refuse('请选择要提的仓单')] = items
  const batch = findBatch(market, stockId)
  if (batch.tenantCode !== tenantCode || !isPickable(market, batch)) refuse('这张仓单现在不能提货')
  checkFree(batch, quantity)
  // Bookings don't reduce the batch's own quantities, so they are subtracted here. With 5000 斤
  // available and 2000 booked, 3000 are left, and a request for 3500 is refused.
  const free = batch.availQuantity - bookedOf(market, batch)
  if (quantity > free) refuse(`「${batch.cargoName}」已有提货预约，只剩 ${free} 斤可约`)
  return { appointmentType: APPOINTMENT_PICK_UP, receiveAddr, stockId: batch.stockId, quantity }
}

routes.post('/app/warehouse/appointment/cancel', async (c) => {
  const { id } = await c.req.json<{ id: Id }>()
  // Only appointments that still wait for the keeper can be cancelled.
  const appointment = findAppointment(c, id, 1)
  if (appointment.tenantCode !== signedIn(c).tenantCode) refuse('只能取消自己的预约')
  appointment.status = 4
  return ok(c, null)
})

/**
 * Finds an appointment and requires it to have the given status. As `appointments` updates the
 * statuses first, an expired one is refused too, and so is a second attempt at the same step.
 */
function findAppointment(c: Context<Demo>, id: unknown, status: number): Appointment {
  const found =
    appointments(c.var.market).find(({ appointmentId }) => isSameId(appointmentId, id)) ?? refuse('预约不存在')
  if (found.status !== status) refuse('预约状态已变化')
  return found
}

// ---- for warehouse keepers

function appointmentForKeeper(c: Context<Demo>, status: number): Appointment {
  // Checked before the lookup, so other companies get the same answer whether or not the
  // appointment exists.
  if (signedIn(c).tenantCode !== MARKET) refuse('只有仓库管理员能处理预约')
  return findAppointment(c, c.req.param('id'), status)
}

routes.put('/app/warehouse/appointment/:id/confirm', (c) => {
  const appointment = appointmentForKeeper(c, 1)
  appointment.status = 2
  notifyOwner(c.var.market, appointment, '仓库已受理您的预约')
  return ok(c, null)
})

routes.put('/app/warehouse/appointment/:id/reject', async (c) => {
  const { reason } = await c.req.json<{ reason: string }>()
  const appointment = appointmentForKeeper(c, 1)
  // The new values are evaluated before `assign` runs. Without a reason, the refusal therefore
  // leaves the status at 1.
  Object.assign(appointment, { status: 4, rejectReason: reason || refuse('请填写驳回原因') })
  notifyOwner(c.var.market, appointment, '仓库驳回了您的预约', `原因：${reason}`)
  return ok(c, null)
})

routes.put('/app/warehouse/appointment/:id/write-off', (c) => {
  const appointment = appointmentForKeeper(c, 2)
  // Runs before the notification, so the owner hears nothing if the goods can't be booked in or
  // out.
  writeOff(c.var.market, appointment)
  notifyOwner(
    c.var.market,
    appointment,
    appointment.appointmentType === APPOINTMENT_PICK_UP ? '货物已提走' : '货物已到仓',
  )
  return ok(c, null)
})
