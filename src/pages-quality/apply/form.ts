import type { AccountProfile } from '@/api/account'
import type { EntryLookupRow } from '@/api/entry-batches'
import { type InspectionRequest, requestInspection } from '@/api/quality'
import type { OrgEntry } from '@/api/tenants'
import { clearAutofilled } from '@/core/form/autofill'
import { type LineError, lineRule } from '@/core/form/line-errors'
import { isPhone, isPositive, isRequired, type ValidationRules } from '@/core/form/validators'
import { clockText } from '@/core/format/calendar'
import { dayText } from '@/core/format/days'
import type { Id } from '@/core/format/id'
import type { Errand } from '@/core/request/errand'
import { normalizePlate } from '@/domain/plate'

/** The user who requests a test, and the companies for which they can do so. */
export interface Applicant {
  companies: readonly OrgEntry[]
  profile: NonNullable<AccountProfile['user']>
}

export type InspectionForm = ReturnType<typeof newInspection>
export type InspectionVehicle = ReturnType<typeof newVehicle>

export function newInspection(applicant: Applicant) {
  const { companies } = applicant
  const company =
    companies.find(({ current }) => current) ?? companies.find(({ lastSelected }) => lastSelected) ?? companies[0]
  return {
    tenantCode: company?.tenantCode ?? '',
    /** `traderName` and `contactPhone`: the broker who has brought the goods. */
    ...brokerOf(applicant, company),
    /** The stall where the goods are, or another place that the user has typed. */
    zoneKeeper: '',
    vehicles: [newVehicle()],
    /**
     * Quantities of the varieties from the linked batches, in 斤. The key is the name without spaces: a variety that
     * several trucks bring has only one quantity.
     */
    quantities: {} as Record<string, string>,
    /** Varieties that the user adds, besides those from the batches. */
    samples: [newSample()],
  }
}

export function newVehicle() {
  return {
    plateNo: '',
    driverPhone: '',
    /** The linked batch: the goods that the truck has brought through the gate. null if there is none. */
    entryId: null as Id | null,
    entryNo: '',
    /**
     * The plate and the driver's phone number that came with the batch. If the user enters the plate of another truck,
     * `driverPhone` is cleared, unless the user has changed it.
     */
    entryPlate: '',
    entryPhone: '',
    /** The varieties in the batch, without those that the user has removed. */
    varieties: [] as string[],
    saleProvinceCode: '',
    saleCityCode: '',
    salePlace: '',
    saleAddress: '',
  }
}

type Sample = ReturnType<typeof newSample>

export function newSample() {
  return { name: '', baseQty: '' }
}

// ---- company and batch

type Broker = Record<'traderName' | 'contactPhone', string>

/**
 * Name and phone number of the broker. Each comes from the company's contact person, or else from `former`, or else
 * from the user's own profile.
 */
function brokerOf({ profile }: Applicant, company?: OrgEntry, former?: Broker): Broker {
  const pick = (...texts: (string | null | undefined)[]) => texts.find(isRequired)?.trim() ?? ''
  return {
    traderName: pick(company?.contactUserName, former?.traderName, profile.nickName),
    contactPhone: pick(company?.contactPhone, former?.contactPhone, profile.phonenumber),
  }
}

export function patchForCompany(
  form: InspectionForm,
  company: OrgEntry,
  applicant: Applicant,
): Partial<InspectionForm> {
  const tenantCode = company.tenantCode ?? ''
  const { traderName, contactPhone } = form
  const broker = { traderName, contactPhone }
  const typed = { ...broker, ...clearAutofilled(broker, brokerOf(applicant, companyOf(form, applicant))) }
  return {
    tenantCode,
    ...brokerOf(applicant, company, typed),
    ...(tenantCode !== form.tenantCode && { zoneKeeper: '' }),
  }
}

function companyOf({ tenantCode }: InspectionForm, { companies }: Applicant): OrgEntry | undefined {
  return companies.find((company) => (company.tenantCode ?? '') === tenantCode)
}

/** The filter for today's batches: the broker's phone number, and their name or else the company's. */
export function traderOf(form: InspectionForm, applicant: Applicant) {
  return {
    phone: form.contactPhone.trim() || undefined,
    traderName: form.traderName.trim() || companyOf(form, applicant)?.name || undefined,
  }
}

export function linkBatch(vehicle: InspectionVehicle, batch: EntryLookupRow): Partial<InspectionVehicle> {
  const names = (batch.items ?? []).map(({ varietyName }) => varietyName?.trim() ?? '')
  const plateNo = batch.plateNo || vehicle.plateNo
  const entryPhone = batch.driverPhone ?? ''
  const { driverPhone } = { ...vehicle, ...withoutDriver(vehicle) }
  return {
    entryId: batch.entryId,
    entryNo: String(batch.batchNo || batch.entryNo || ''),
    entryPlate: plateNo,
    entryPhone,
    plateNo,
    driverPhone: entryPhone || driverPhone,
    varieties: names.filter(Boolean),
  }
}

/** Removes the batch and its varieties. The plate and the driver's phone number stay. */
export function unlinkBatch(): Partial<InspectionVehicle> {
  return { entryId: null, entryNo: '', varieties: [] }
}

/** Sets the plate. If it belongs to another truck, also removes the batch, and the phone number that came with it. */
export function patchForPlate(vehicle: InspectionVehicle, plateNo: string): Partial<InspectionVehicle> {
  const { entryPlate } = vehicle
  if (!entryPlate || normalizePlate(entryPlate) === normalizePlate(plateNo)) return { plateNo }
  return { ...unlinkBatch(), ...withoutDriver(vehicle), entryPlate: '', entryPhone: '', plateNo }
}

function withoutDriver({ driverPhone, entryPhone }: InspectionVehicle): Partial<InspectionVehicle> {
  return clearAutofilled({ driverPhone }, { driverPhone: entryPhone })
}

// ---- the varieties

/** For comparing names: 菠 菜 and 菠菜 are the same variety. */
export function withoutSpaces(text: string): string {
  return text.replace(/\s/g, '')
}

export function batchSamples({ vehicles, quantities }: InspectionForm): Sample[] {
  const names = vehicles.flatMap(({ varieties }) => varieties)
  return uniqueByName(names.map((name) => ({ name, baseQty: quantities[withoutSpaces(name)] ?? '' })))
}

export function removeVariety(vehicles: readonly InspectionVehicle[], name: string): void {
  const isOther = (variety: string) => withoutSpaces(variety) !== withoutSpaces(name)
  for (const vehicle of vehicles) vehicle.varieties = vehicle.varieties.filter(isOther)
}

/**
 * All varieties to test, each once: first those from the batches, then those that the user has added. `row` is the
 * variety's index on the page.
 */
export function samplesOf(form: InspectionForm) {
  const rows = [...batchSamples(form), ...form.samples]
  return uniqueByName(
    rows.map(({ name, baseQty }, row) => ({ name: name.trim(), baseQty, row })).filter(({ name }) => name),
  )
}

/** Keeps the first sample of each name. Spaces in names don't count. */
function uniqueByName<T extends Sample>(all: readonly T[]): T[] {
  const keys = all.map(({ name }) => withoutSpaces(name))
  return all.filter((_, index) => keys.indexOf(keys[index]!) === index)
}

// ---- validation

export function vehicleError(
  vehicle: InspectionVehicle,
  index: number,
  vehicles: readonly InspectionVehicle[],
): LineError<InspectionVehicle> | undefined {
  const number = index + 1
  const plate = normalizePlate(vehicle.plateNo)
  if (!plate) return ['plateNo', `请填写第 ${number} 辆车的车牌号`]
  const former = vehicles.findIndex(({ plateNo }) => normalizePlate(plateNo) === plate)
  if (former < index) return ['plateNo', `第${number}辆车牌与第${former + 1}辆重复`]
  if (!isRequired(vehicle.driverPhone)) return ['driverPhone', `请填写第 ${number} 辆车的司机电话`]
  if (!isPhone(vehicle.driverPhone)) {
    return ['driverPhone', `第 ${number} 辆车的司机电话格式不正确（11 位手机号）`]
  }
  if (!isRequired(vehicle.salePlace)) return ['salePlace', `请选择第 ${number} 辆车的销售地（省和市都要选）`]
}

export function samplesError(form: InspectionForm): { row: number; message: string } | undefined {
  const samples = samplesOf(form)
  if (!samples.length) return { row: 0, message: '请至少填写或选择一个品种' }
  for (const [index, { baseQty, row }] of samples.entries()) {
    if (!isRequired(baseQty)) return { row, message: `请填写第 ${index + 1} 个样品的抽样基数（斤）` }
    if (!isPositive(baseQty)) return { row, message: `第 ${index + 1} 个样品的基数请填正数（斤）` }
  }
}

export const INSPECTION_RULES: ValidationRules<InspectionForm> = {
  vehicles: [lineRule(vehicleError)],
  contactPhone: [
    { test: isRequired, msg: '请填写经纪人电话' },
    { test: isPhone, msg: '经纪人电话格式不正确（11 位手机号）' },
  ],
  zoneKeeper: [{ test: isRequired, msg: '请选择货位，或填写区号/货位' }],
  samples: [{ test: (_, form) => !samplesError(form), msg: (form) => samplesError(form)?.message ?? '' }],
}

// ---- the request

export function inspectionBody(form: InspectionForm, requestId: string, sampleTime: string): InspectionRequest {
  const vehicles = form.vehicles.map((vehicle) => ({
    plateNo: normalizePlate(vehicle.plateNo),
    driverPhone: vehicle.driverPhone.trim(),
    entryId: vehicle.entryId ?? undefined,
    salePlace: vehicle.salePlace.trim(),
    saleAddress: vehicle.saleAddress.trim() || undefined,
  }))
  const { plateNo, driverPhone, entryId, salePlace } = vehicles[0]!
  return {
    requestId,
    sourceType: '1',
    samples: samplesOf(form).map(({ name, baseQty }) => ({
      sampleName: name,
      sampleBaseQty: Number(baseQty),
      sampleBaseUnit: '2',
      salePlace,
    })),
    contactPhone: form.contactPhone.trim(),
    plateNo,
    driverPhone,
    vehicles,
    zoneKeeper: form.zoneKeeper.trim(),
    traderName: form.traderName.trim() || undefined,
    sampleTime,
    entryId,
  }
}

export async function sendInspection(form: InspectionForm, errand: Errand) {
  const requestId = `idem-${errand.id}`
  const sampleTime = `${dayText()} ${clockText()}:00`
  const testId = await requestInspection(inspectionBody(form, requestId, sampleTime), form.tenantCode, errand)
  return { testId, requestId }
}
