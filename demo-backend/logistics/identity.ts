/*
 * Tells the logistics pages who the user is and in which role they act, and gives drivers their
 * figures. The identity route sends the common fields and adds one set that depends on the role:
 * company and stall, vehicle and unfinished waybill, or title and permissions. `statOf` feeds both
 * the statistics route and the completed count in the identity, so the two agree.
 */
import { Hono } from 'hono'
import type { Banner, DriverStat, LogisticsIdentity, LogisticsRole } from '@/api/logistics'
import { LOGISTICS_PERMISSIONS } from '@/domain/logistics-const'
import { sumMoney } from '@/domain/money'
import { waybillEnds } from '@/domain/waybill'
import { ok } from '../envelope'
import { companyOf, type Market, type Person } from '../market'
import { signedIn, type Demo, type Session } from '../session'
import { modelOf, vehiclesOf } from './vehicles'
import { isAdmin, isDriver, ownWaybills, stallOf, unfinishedOf } from './waybills'

export const routes = new Hono<Demo>()

routes.get('/app/logistics/identity', (c) => {
  const session = signedIn(c)
  const defaultRole = roleOf(session.person)
  const requested = c.req.query('role')
  // A missing or unknown role falls back to the default one.
  const role = requested === 'driver' || requested === 'admin' || requested === 'merchant' ? requested : defaultRole
  const { userId, nickName: name, phonenumber: phone } = session.person
  // Spreading `false` adds nothing, so at most one set of extra fields is sent. The administrator
  // fields need the right as well as the role: other users who ask for 'admin' get neither title
  // nor permissions.
  return ok<LogisticsIdentity>(c, {
    role,
    defaultRole,
    userId,
    name,
    phone,
    ...(role === 'merchant' && shipperFields(c.var.market, session)),
    ...(role === 'driver' && driverFields(c.var.market, session.person)),
    ...(role === 'admin' && isAdmin(session.person) && administratorFields),
  })
})

/**
 * The order matters for a person who is both: the driver role wins.
 */
function roleOf(person: Person): LogisticsRole {
  if (isDriver(person)) return 'driver'
  return isAdmin(person) ? 'admin' : 'merchant'
}

/** The company that the user acts for, and its stall. */
function shipperFields(market: Market, { tenantCode }: Session): LogisticsIdentity {
  const { zone, number } = stallOf(market, tenantCode)
  const company = companyOf(market, tenantCode)
  return { stallName: company?.tenantName, stallNumber: number, marketZone: zone }
}

function driverFields(market: Market, person: Person): LogisticsIdentity {
  // The first enabled vehicle stands for the driver. If all are switched off, model, plate and
  // load are undefined and `vehicleMaintained` is false, even though the driver has vehicles.
  const enabled = vehiclesOf(market, person).filter((vehicle) => vehicle.enabled)
  const model = modelOf(market, enabled[0]?.modelId)
  const unfinished = unfinishedOf(market, person)
  // Without an unfinished waybill, the empty array leaves both ends undefined.
  const [from, to] = unfinished ? waybillEnds(unfinished) : []
  return {
    driverType: person.driverType,
    vehicleType: model?.modelName,
    plateNumber: enabled[0]?.plateNo,
    maxLoadTon: model?.maxLoadTon,
    rating: 4.9,
    completedCount: statOf(market, person).completed,
    vehicleMaintained: enabled.length > 0,
    unfinishedOrderId: unfinished?.id,
    unfinishedOrderFrom: from,
    unfinishedOrderTo: to,
  }
}

/**
 * The same for each administrator: every known permission is listed, whatever the person's own
 * `perms` say.
 */
export const administratorFields: LogisticsIdentity = {
  adminTitle: '系统管理员/运营调度',
  permissions: LOGISTICS_PERMISSIONS.map(({ key }) => key),
}

routes.get('/app/logistics/mine/stat', (c) => ok<DriverStat>(c, statOf(c.var.market, signedIn(c).person)))

/**
 * Delivered waybills count in `orderTotal` but have no figure of their own, so the three others
 * can add up to less. Income takes the recorded amount before the agreed freight: with a freight
 * of 1600 and 1580 recorded, 1580 counts. Because of `??`, a recorded 0 counts as 0.
 */
function statOf(market: Market, person: Person) {
  const own = ownWaybills(market, person, 'driver')
  const withStatus = (status: string) => own.filter((waybill) => waybill.status === status)
  return {
    orderTotal: own.length,
    pending: withStatus('ACCEPTED').length,
    inTransit: withStatus('PICKED_UP').length,
    completed: withStatus('COMPLETED').length,
    incomeAmount: sumMoney(withStatus('COMPLETED').map(({ actualAmount, freight }) => actualAmount ?? freight)),
  }
}

/** The market has designed no banners, so the app shows its built-in ones. */
routes.get('/app/banner/list', (c) => ok<Banner[]>(c, []))
