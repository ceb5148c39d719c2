import type { Page, Paging } from '@/core/data/use-paged-list'
import type { Id } from '@/core/format/id'
import type { Numeric } from '@/core/format/numbers'
import type { Errand } from '@/core/request/errand'
import { post, put } from '@/core/request/request'
import { getPage } from './lists'

/** A merchant's appointment with a warehouse, to bring goods or to pick them up. */
export interface WarehouseAppointment {
  appointmentId: Id
  appointmentNo?: string | null
  /** `APPOINTMENT_PICK_UP`: the merchant picks up goods. All other values: goods will arrive. */
  appointmentType?: Numeric
  /** A code of `APPOINTMENT_STATUS`. */
  status?: Numeric
  whName?: string | null
  expectArriveTime?: string | null
  expectWeightTon?: Numeric
  /** The goods to pick up. */
  items?: readonly { cargoName?: string | null; expectQuantity?: Numeric; unitName?: string | null }[] | null
  vehicleNo?: string | null
  contactName?: string | null
  contactPhone?: string | null
  ownerTenantCode?: string | null
  rejectReason?: string | null
}

/** The user's appointments. With `scope` "all", those of all merchants, for the warehouse keeper. */
export function listAppointments({
  page,
  ...query
}: Paging & { status?: number; scope?: 'all' }): Promise<Page<WarehouseAppointment>> {
  return getPage('app/warehouse/appointment/page', { pageNum: page, ...query }, { unwrap: false })
}

interface NewAppointment {
  whId: Id
  /** "third": a warehouse that the market runs. */
  sourceModule: 'self' | 'third'
  /** A day, followed by " 00:00:00". */
  expectArriveTime: string
  remark: string | null
}

export interface NewArrival extends NewAppointment {
  vehicleNo: string | null
  expectWeightTon: number
}

export interface NewPickUp extends NewAppointment {
  appointmentType: 2
  sourceModule: 'third'
  whName: string | null
  receiveAddr: string
  /** Always a single item. */
  items: readonly { stockId: Id; expectQuantity: number; sort: 1; remark: string | null }[]
}

export function addWarehouseAppointment(appointment: NewArrival | NewPickUp, errand: Errand): Promise<unknown> {
  const requestId = `app_${errand.begun}_${errand.id.slice(-6)}`
  return post('app/warehouse/appointment/add', { ...appointment, requestId }, { errand })
}

export function cancelAppointment(id: Id, reason: string, errand: Errand): Promise<unknown> {
  return post('app/warehouse/appointment/cancel', { id, reason }, { errand })
}

// ---- for the warehouse keeper

export function acceptAppointment(id: Id, errand: Errand): Promise<unknown> {
  return put(`app/warehouse/appointment/${id}/confirm`, undefined, { errand })
}

export function rejectAppointment(id: Id, reason: string, errand: Errand): Promise<unknown> {
  return put(`app/warehouse/appointment/${id}/reject`, { reason }, { errand })
}

/** Completes an appointment: the goods have arrived, or were picked up. */
export function writeOffAppointment(id: Id, errand: Errand): Promise<unknown> {
  return put(`app/warehouse/appointment/${id}/write-off`, undefined, { errand })
}
