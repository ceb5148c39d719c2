import type { Context } from 'hono'
import { sumQuantities } from '@/domain/warehouse'
import { refuse } from '../envelope'
import { companyOf, type Company, type Market, isSameId } from '../market'
import { signedIn, type Demo, type Session } from '../session'
import { batches, type Booking, bookings, latest, tonsOf, visitOf, type Weighing, weighings } from './gate'
import { type Test, qualityTests } from './tests'

/** Whether the user has the rights of an inspector, who can read all archives. */
export function isInspector({ person }: Session): boolean {
  return Boolean(person.capabilities?.includes('test'))
}

/** Whether the user can read the whole archive of a merchant. Everybody else only sees the profile. */
export function mayReadWholeArchive({ tenantCode }: Company, session: Session): boolean {
  return isInspector(session) || session.person.tenants.includes(tenantCode)
}

/** The merchant in the path of the request. Refuses if the user may not read this archive. */
export function archivedMerchant(c: Context<Demo>): Company {
  const company = companyOf(c.var.market, c.req.param('tenantCode')) ?? refuse('没有这个商户的档案')
  return mayReadWholeArchive(company, signedIn(c)) ? company : refuse('没有查看这份档案的权限')
}

// ---- vehicles, found by their code or plate number

export interface Vehicle {
  plate: string
  plateCode?: string
  modelId?: unknown
}

const codeOf = (vehicleId: unknown) => `CL${vehicleId}`

/** All known vehicles with a plate number: those of drivers, and those that were booked or weighed. */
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

/** The vehicle in the path of the request. Refuses if it isn't the user's own, unless they are an inspector. */
export function archivedVehicle(c: Context<Demo>): Vehicle {
  const { market } = c.var
  const session = signedIn(c)
  const code = c.req.param('code')
  const vehicle =
    archivedVehicles(market).find(({ plate, plateCode }) => plate === code || plateCode === code) ??
    refuse('没有这辆车的档案')
  const owner = market.vehicles.find(({ plateNo }) => plateNo === vehicle.plate)?.driverUserId
  return isInspector(session) || isSameId(owner, session.person.userId) ? vehicle : refuse('没有查看这份档案的权限')
}

// ---- the records in an archive

/** Returns whether a record belongs to the archive of a certain merchant or vehicle. */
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

/** Latest first. */
export function bookingsOf(market: Market, belongs: Belongs): Booking[] {
  return latest(bookings(market), ({ createTime }) => createTime).filter((booking) => belongs(visitOf(market, booking)))
}

/** The tests whose report is issued, latest first. Merchants must not see any results before that. */
export function reportedTests(market: Market, belongs: Belongs): Test[] {
  return latest(qualityTests(market), ({ sampleTime }) => sampleTime).filter(
    (test) => test.issued && belongs(visitOf(market, test)),
  )
}

export function plannedTons({ items }: Booking): number {
  return sumQuantities(items.map(tonsOf))
}

export function goodsNames({ items }: Booking): string {
  return items.map(({ categoryName }) => categoryName).join('、')
}

/** What merchants pay for goods that are weighed at the gate, in yuan per tonne. */
export const GATE_FEE = 6
