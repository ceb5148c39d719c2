import type { Context } from 'hono'
import type { LogisticsRole } from '@/api/logistics'
import type { Waybill, WaybillEvent } from '@/api/waybills'
import { dayAfter } from '@/core/format/days'
import type { Id } from '@/core/format/id'
import { formatYuan } from '@/core/format/numbers'
import { maskPhone } from '@/core/format/text'
import type { WaybillListTab, WaybillStatus } from '@/domain/logistics-const'
import { formatPlateNumber } from '@/domain/plate'
import { waybillCan, type WaybillStep } from '@/domain/waybill'
import { fileAddress } from '../common/uploads'
import { timeText } from '../dates'
import { refuse } from '../envelope'
import { companyOf, type Market, nameOf, type Person, isSameId } from '../market'
import { type WaybillMoment, waybillMomentNews } from '../messages/news'
import { signedIn, type Demo } from '../session'
import { tenantCodeOf } from '../trade/orders'
import { notifyAboutWaybill } from './messages'
import { traffic } from './traffic'
import { modelOf } from './vehicles'

/** A waybill as the market stores it. */
export type DemoWaybill = Market['waybills'][number]

/** All waybills, latest first. Lists, bills and statistics are based on them. */
export function waybillsOf(market: Market): DemoWaybill[] {
  const isEarlier = (a: DemoWaybill, b: DemoWaybill) =>
    a.createdAt < b.createdAt || (a.createdAt === b.createdAt && a.id < b.id)
  return [...market.waybills, ...traffic(market)].sort((a, b) => (isEarlier(a, b) ? 1 : -1))
}

export function findWaybill(market: Market, id: unknown): DemoWaybill {
  const isIt = (waybill: DemoWaybill) => isSameId(waybill.id, id)
  return market.waybills.find(isIt) ?? traffic(market).find(isIt) ?? refuse('运单不存在')
}

// ---- access

export function isDriver({ driverType }: Person): boolean {
  return Boolean(driverType)
}

export function isAdmin({ perms }: Person): boolean {
  return ['*:*:*', 'logistics:admin:view'].some((perm) => perms.includes(perm))
}

/** Whether a person can see the waybill in this role. All drivers can see waybills that still wait for a driver. */
function canSeeAs(waybill: DemoWaybill, person: Person, role: LogisticsRole): boolean {
  const { tenantCode, driverUserId, status } = waybill
  if (role === 'merchant') return person.tenants.includes(tenantCode)
  if (role === 'admin') return isAdmin(person)
  return driverUserId === person.userId || (status === 'PENDING_ACCEPT' && isDriver(person))
}

const ROLES: readonly LogisticsRole[] = ['driver', 'merchant', 'admin']

/**
 * The role in which a person sees the waybill: `preferred` if they can see it in that role, otherwise another one. The
 * buyer and the seller of its order see it as merchants. undefined: no access.
 */
export function roleIn(
  market: Market,
  waybill: DemoWaybill,
  person: Person,
  preferred: string,
): LogisticsRole | undefined {
  const own = ROLES.filter((role) => canSeeAs(waybill, person, role))
  const order = market.orders.find(({ id }) => id === waybill.orderId)
  const isParty = order && [order.buyerTenantCode, order.sellerTenantCode].some((code) => person.tenants.includes(code))
  return own.find((role) => role === preferred) ?? own[0] ?? (isParty ? 'merchant' : undefined)
}

/** The waybills that a driver has accepted, or that a merchant's companies have published. */
export function ownWaybills(market: Market, person: Person, role: LogisticsRole): DemoWaybill[] {
  return waybillsOf(market).filter((waybill) =>
    role === 'driver' ? waybill.driverUserId === person.userId : canSeeAs(waybill, person, role),
  )
}

// ---- who may do what, and when

/** The waybill that a driver still has to deliver, before they can accept another one. */
export function unfinishedOf({ waybills }: Market, { userId }: Person): DemoWaybill | undefined {
  return waybills.find(
    (waybill) => waybill.driverUserId === userId && ['ACCEPTED', 'PICKED_UP'].includes(waybill.status),
  )
}

const STEPS: Readonly<Record<LogisticsRole, readonly WaybillStep[]>> = {
  merchant: ['choosePayment', 'confirmDeliver', 'editFreight', 'cancel'],
  driver: ['grab', 'pickup', 'deliver', 'receipt'],
  admin: [],
}

export function allowedActions(
  waybill: DemoWaybill,
  person: Person,
  role: LogisticsRole,
): Record<WaybillStep, boolean> {
  const isVisible = canSeeAs(waybill, person, role)
  const steps = Object.values(STEPS).flat()
  const may = Object.fromEntries(
    steps.map((step) => [step, isVisible && STEPS[role].includes(step) && waybillCan(waybill, step)]),
  ) as Record<WaybillStep, boolean>
  return { ...may, editFreight: may.editFreight && !waybill.freightId } // `freightId` means that the freight is paid
}

/**
 * Finds a waybill for a write. Refuses if the user may not take this step, or if the waybill's status doesn't allow it.
 */
export function waybillToChange(c: Context<Demo>, id: Id, step: WaybillStep) {
  const { market } = c.var
  const { person } = signedIn(c)
  const waybill = findWaybill(market, id)
  if (!ROLES.some((role) => allowedActions(waybill, person, role)[step])) refuse('运单状态已变化')
  return { market, waybill, person }
}

// ---- events

const STATUS_AFTER: Readonly<Record<WaybillMoment, WaybillStatus>> = {
  acceptedAt: 'ACCEPTED',
  pickedUpAt: 'PICKED_UP',
  deliveredAt: 'DELIVERED',
  completedAt: 'COMPLETED',
  cancelledAt: 'CANCELLED',
}

/** Takes a step: makes the `change`, sets the status and the time of the `moment`, and notifies the other side. */
export function applyStep(
  market: Market,
  waybill: DemoWaybill,
  moment: WaybillMoment,
  change: Partial<DemoWaybill> = {},
) {
  Object.assign(waybill, change, { status: STATUS_AFTER[moment], [moment]: timeText() })
  notifyAboutWaybill(market, waybillMomentNews(market, waybill, moment))
}

function timelineOf(market: Market, waybill: DemoWaybill): WaybillEvent[] {
  const { createdAt, acceptedAt, pickedUpAt, deliveredAt, completedAt, cancelledAt, receiptAt } = waybill
  const { driverName, driverPlate } = carrierOf(market, waybill)
  const { paymentMethod, freightId, actualAmount, freight } = waybill
  const cash = paymentMethod === 'OFFLINE' && freightId ? `运费已现结 ${formatYuan(actualAmount ?? freight)}` : ''
  const events: { text: string; desc?: string; time?: string }[] = [
    { text: '已发布运输需求', time: createdAt },
    {
      text: '司机已接单',
      desc: [driverName, formatPlateNumber(driverPlate)].filter(Boolean).join(' '),
      time: acceptedAt,
    },
    { text: '司机已取货', time: pickedUpAt },
    { text: '货物已送达', desc: waybill.destDetail, time: deliveredAt },
    { text: '运单已完结', desc: cash, time: completedAt },
    { text: '运单已取消', desc: [waybill.cancelReason, cash].filter(Boolean).join(' · '), time: cancelledAt },
    { text: '回单已登记', desc: waybill.receiptRemark, time: receiptAt },
  ]
  return events.filter(({ time }) => time).sort((a, b) => a.time!.localeCompare(b.time!))
}

// ---- responses

/** The stall of a company, and the zone of the market that it is in. */
export function stallOf(market: Market, tenantCode: string) {
  const zone = market.stalls.find(({ stalls }) => stalls.some((stall) => stall.tenantCode === tenantCode))
  const stall = zone?.stalls.find((one) => one.tenantCode === tenantCode)
  return { zone: zone?.regionName, number: stall && `${stall.resourceCode}档口`, name: stall?.resourceName }
}

function carrierOf(market: Market, { driverUserId, vehicleId }: DemoWaybill) {
  const vehicle = market.vehicles.find((one) => one.vehicleId === vehicleId)
  const driver = market.people.find(({ userId }) => userId === driverUserId)
  return {
    driverName: driver?.nickName ?? vehicle?.driverName,
    driverPhone: driver?.phonenumber ?? vehicle?.driverPhone,
    driverVehicle: vehicle && modelOf(market, vehicle.modelId)?.modelName,
    driverPlate: vehicle?.plateNo,
  }
}

/** The buyer of the waybill's order, if it has one. */
function receiverOf(market: Market, { orderId }: DemoWaybill) {
  const order = market.orders.find(({ id }) => id === orderId)
  return order && companyOf(market, tenantCodeOf(order, 'buy'))
}

export function waybillRow(market: Market, waybill: DemoWaybill, url: string): Waybill {
  const company = companyOf(market, waybill.tenantCode)
  const stall = stallOf(market, waybill.tenantCode)
  const receiver = receiverOf(market, waybill)
  const { tenantCode: _, driverUserId: _user, vehicleId: _vehicle, ...fields } = waybill
  return {
    ...fields,
    originZone: waybill.originZone ?? stall.zone,
    originDetail: waybill.originDetail ?? stall.number,
    originContact: waybill.originContact ?? company?.contactUserName,
    originPhone: waybill.originPhone ?? company?.contactPhone,
    destZone: waybill.destZone ?? waybill.destCity,
    destContact: waybill.destContact ?? receiver?.contactUserName,
    destPhone: waybill.destPhone ?? receiver?.contactPhone,
    merchantName: nameOf(company),
    merchantStall: stall.name,
    receiptPhotos: waybill.receiptPhotos?.map((photo) => fileAddress(market, photo, url)),
    ...carrierOf(market, waybill),
  }
}

/** A waybill with all details. For drivers, its phone numbers are masked until it is accepted. */
export function waybillDetail(
  market: Market,
  waybill: DemoWaybill,
  person: Person,
  role: LogisticsRole,
  url: string,
): Waybill {
  const row = waybillRow(market, waybill, url)
  const isOffer = role === 'driver' && waybill.status === 'PENDING_ACCEPT'
  return {
    ...row,
    ...(isOffer && { originPhone: maskPhone(row.originPhone), destPhone: maskPhone(row.destPhone) }),
    viewRole: role,
    can: allowedActions(waybill, person, role),
    pickupPhotos: [],
    proofPhotos: [],
    timeline: timelineOf(market, waybill),
  }
}

// ---- tabs, searches, periods and months

export function isInTab({ statuses, onlyMonthly, excludeMonthly }: WaybillListTab, waybill: DemoWaybill): boolean {
  const isMonthly = waybill.paymentMethod === 'MONTHLY'
  if ((onlyMonthly && !isMonthly) || (excludeMonthly && isMonthly)) return false
  return !statuses.length || statuses.some((status) => status === waybill.status)
}

export function matchesKeyword(row: Waybill, keyword = ''): boolean {
  const { cargoName, orderNo, originCity, originZone, originDetail, destCity, destZone, destDetail } = row
  const places = [originCity, originZone, originDetail, destCity, destZone, destDetail]
  const texts = [cargoName, orderNo, ...places, row.driverName, row.merchantName, row.merchantStall]
  return texts.join(' ').includes(keyword.trim())
}

/** A period of `days` days. Its last day was `ago` days ago, where 0 is today. */
export interface Period {
  days: number
  ago: number
}

/** "7": the last seven days, "0": today, "-1": yesterday. */
export function periodOf(value: unknown): Period {
  const days = Number(value)
  return days > 0 ? { days, ago: 0 } : { days: 1, ago: -days }
}

export function waybillsWithin(market: Market, { days, ago }: Period): DemoWaybill[] {
  const [first, end] = [dayAfter(1 - days - ago), dayAfter(1 - ago)]
  return waybillsOf(market).filter(({ createdAt }) => createdAt >= first && createdAt < end)
}

/** The month whose bill contains the waybill, such as "2026-12". */
export function monthOf({ createdAt }: DemoWaybill): string {
  return createdAt.slice(0, 7)
}
