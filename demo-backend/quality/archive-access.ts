import type { Context } from 'hono'
import { sumQuantities } from '@/domain/warehouse'
import { refuse } from '../envelope'
import { companyOf, type Company, type Market, same } from '../market'
import { signedIn, type Demo, type Session } from '../session'
import { batches, type Booking, bookings, latest, tonsOf, visitOf, type Weighing, weighings } from './gate'
import { type Test, tests } from './tests'

/** Quality staff read all archives, others that of their own company. */
export function isStaff({ person }: Session): boolean {
  return Boolean(person.capabilities?.includes('test'))
}

export function mayReadAll({ tenantCode }: Company, session: Session): boolean {
  return isStaff(session) || session.person.tenants.includes(tenantCode)
}

/** Of the merchant that the path names. */
export function archivedMerchant(c: Context<Demo>): Company {
  const company = companyOf(c.var.market, c.req.param('tenantCode')) ?? refuse('没有这个商户的档案')
  return mayReadAll(company, signedIn(c)) ? company : refuse('没有查看这份档案的权限')
}

// ---- vehicles go by their code, or their plate

export interface Vehicle {
  plate: string
  plateCode?: string
  modelId?: unknown
}

const codeOf = (vehicleId: unknown) => `CL${vehicleId}`

/** Each one that has a plate and was booked or weighed, or belongs to a driver of the market. */
export function archivedVehicles(market: Market): Vehicle[] {
  const found = new Map<string, Vehicle>()
  for (const { plateNo, vehicleId, modelId } of market.vehicles) {
    if (plateNo) found.set(plateNo, { plate: plateNo, plateCode: codeOf(vehicleId), modelId })
  }
  for (const visit of [...bookings(market), ...batches(market)].map((one) => visitOf(market, one))) {
    const { plateNo, modelId } = visit
    if (plateNo && !found.has(plateNo)) found.set(plateNo, { plate: plateNo, modelId })
  }
  return [...found.values()]
}

/** Drivers read about their own. */
export function archivedVehicle(c: Context<Demo>): Vehicle {
  const { market } = c.var
  const session = signedIn(c)
  const code = c.req.param('code')
  const vehicle =
    archivedVehicles(market).find(({ plate, plateCode }) => plate === code || plateCode === code) ??
    refuse('没有这辆车的档案')
  const owner = market.vehicles.find(({ plateNo }) => plateNo === vehicle.plate)?.driverUserId
  return isStaff(session) || same(owner, session.person.userId) ? vehicle : refuse('没有查看这份档案的权限')
}

// ---- whose records

/** Tells which records belong to the archive that the path names. */
export type Belongs = (visit: Pick<Weighing['visit'], 'tenantCode' | 'plateNo'>) => boolean

export function ofMerchant({ tenantCode }: Company): Belongs {
  return (visit) => visit.tenantCode === tenantCode
}

export function ofVehicle({ plate }: Vehicle): Belongs {
  return ({ plateNo }) => plateNo === plate
}

export function weighingsOf(market: Market, belongs: Belongs): Weighing[] {
  return weighings(market).filter(({ visit }) => belongs(visit))
}

/** The latest first. */
export function bookingsOf(market: Market, belongs: Belongs): Booking[] {
  return latest(bookings(market), ({ createTime }) => createTime).filter((booking) => belongs(visitOf(market, booking)))
}

/** Tests with a report, the latest first: before that, merchants would read here what they are not told yet. */
export function reportedTests(market: Market, belongs: Belongs): Test[] {
  return latest(tests(market), ({ sampleTime }) => sampleTime).filter(
    (test) => test.issued && belongs(visitOf(market, test)),
  )
}

export function plannedTons({ items }: Booking): number {
  return sumQuantities(items.map(tonsOf))
}

export function goodsNames({ items }: Booking): string {
  return items.map(({ categoryName }) => categoryName).join('、')
}

/** Yuan for each ton that goes over the scales. */
export const GATE_FEE = 6
