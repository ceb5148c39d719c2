import type { TransportDemand } from '@/api/waybills'
import { isRequired, type ValidationRules } from '@/core/form/validators'
import { clockText } from '@/core/format/calendar'
import { dayAfter, dayText } from '@/core/format/days'
import { toNumberOrNull, trimNumberText } from '@/core/format/numbers'
import {
  CARGO_NAME_SUGGESTIONS,
  DEFAULT_ORIGIN_CITY,
  PACKAGE_UNITS,
  PICKUP_TIME_PRESETS,
  TRANSPORT_IN_MARKET,
  TRANSPORT_LONG_HAUL,
  VEHICLE_OPTIONS,
  VEHICLE_OPTIONS_IN_MARKET,
} from '@/domain/logistics-const'
import { isLongHaul } from '@/domain/waybill'
import type { PageQuery } from '@/platform/pages'
import { type BookPlace, cityOf } from './places'

export type DemandForm = ReturnType<typeof newDemand>

/** A new form. For the goods of an order, `query` contains what the order says about the transport. */
export function newDemand({ scene, ...query }: PageQuery) {
  const {
    orderNo,
    originAddr = '',
    originContact = '',
    originPhone = '',
    destAddr = '',
    cargoName = '',
    weightTon,
    packageCount,
  }: PageQuery = query.orderId ? query : {}
  return {
    transportType: !query.orderId && Number(scene) === 1 ? TRANSPORT_LONG_HAUL : TRANSPORT_IN_MARKET,
    originZone: '',
    originDetail: originAddr,
    /**
     * What an entry of the address book has filled in. null if there is none, or once the user has typed another
     * address.
     */
    originBook: null as BookPlace | null,
    originContact,
    originPhone,
    destZone: '',
    destDetail: destAddr,
    destBook: null as BookPlace | null,
    destContact: '',
    destPhone: '',
    cargoName,
    weightTon: trimNumberText(weightTon),
    packageCount: trimNumberText(packageCount),
    packageUnit: PACKAGE_UNITS[0] as string,
    vehicleRequirement: '',
    temperatureReq: '常温',
    /** '': as soon as possible. */
    pickupTime: '',
    freight: '',
    remark: orderNo ? `来源订单 ${orderNo}` : '',
    // only for long hauls
    loadMode: 'FULL',
    needReceipt: false,
  }
}

/** The vehicles to choose from until the back end's list has loaded, or if it has none. */
export function builtInVehicles(isFar: boolean) {
  return isFar ? VEHICLE_OPTIONS : VEHICLE_OPTIONS_IN_MARKET
}

/**
 * The fields that change with the kind of transport. The chosen vehicle only stays if it is one of the `builtInVehicles`
 * of the new kind.
 */
export function patchForTransportType({ vehicleRequirement }: DemandForm, transportType: string): Partial<DemandForm> {
  const isFar = isLongHaul({ transportType })
  const isOffered = builtInVehicles(isFar).some(({ value }) => value === vehicleRequirement)
  return {
    transportType,
    vehicleRequirement: isOffered ? vehicleRequirement : '',
    ...(!isFar && { loadMode: 'FULL', needReceipt: false }),
  }
}

/** The default unit for packages, out of those that the user can choose. */
export function defaultUnitOf(names: readonly string[]): string | undefined {
  return ['箱', '件', '袋', '筐'].find((name) => names.includes(name)) ?? names[0]
}

const MAX_SUGGESTIONS = 8

/** Names of goods that contain the typed text. */
export function suggestedCargo(typed: string): string[] {
  const word = typed.trim().toLowerCase()
  return CARGO_NAME_SUGGESTIONS.filter((name) => name.toLowerCase().includes(word)).slice(0, MAX_SUGGESTIONS)
}

// ---- pickup time

export function momentText(time: Date): string {
  return `${dayText(time)} ${clockText(time)}`
}

/** The options that set the pickup time with one tap. */
export function pickupPresets(now: Date) {
  const times = { asap: '', today: `${dayText(now)} 15:30`, tomorrow: `${dayAfter(1, now)} 08:00` }
  return PICKUP_TIME_PRESETS.map(({ key, text }) => ({ value: times[key], label: text }))
}

/** Whether the pickup time is more than a minute ago. The minute leaves time to send the form. */
export function isPast(pickupTime: string, now = new Date()): boolean {
  return new Date(pickupTime.replace(' ', 'T')).getTime() < now.getTime() - 60_000
}

// ---- validation and request body

const required = { test: isRequired, msg: '请完善发货信息' }
const requiredNumber = { ...required, test: (text: string) => (toNumberOrNull(text) ?? -1) >= 0 }

export const DEMAND_RULES: ValidationRules<DemandForm> = {
  originDetail: [required],
  originContact: [required],
  originPhone: [required],
  destDetail: [required],
  destContact: [required],
  destPhone: [required],
  cargoName: [required],
  weightTon: [requiredNumber],
  vehicleRequirement: [required],
  freight: [requiredNumber],
  pickupTime: [{ test: (time) => !isPast(time), msg: '取货时间已过期，请重新选择' }],
}

/** Converts the form into a request. `now` becomes the pickup time if the user wants it as soon as possible. */
export function demandBody(form: DemandForm, now: Date): Omit<TransportDemand, 'requestId'> {
  const { originBook: _, destBook, ...same } = form
  const destCity = cityOf(form.destDetail) || cityOf(destBook?.region ?? '')
  return {
    ...same,
    ...(isLongHaul(form)
      ? { originCity: DEFAULT_ORIGIN_CITY, destCity, destZone: destCity }
      : { originCity: '', destCity: '', loadMode: '', needReceipt: false }),
    cargoCategory: '',
    weightTon: Number(form.weightTon),
    packageCount: Number(form.packageCount),
    pickupTime: form.pickupTime || momentText(now),
    freight: Number(form.freight),
  }
}
