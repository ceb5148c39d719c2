import type { Page, Paging } from '@/core/data/use-paged-list'
import type { Id } from '@/core/format/id'
import type { Numeric } from '@/core/format/numbers'
import type { Errand } from '@/core/request/errand'
import { get, post } from '@/core/request/request'
import { withQuery } from '@/platform/query'
import { getList, getPage } from './lists'
import type { SignSubmission } from './signing'

/** A room that the user's company rents. */
export interface LeasedSite {
  locationId: Id
  locationNo?: string | null
  whId?: Id | null
  whName?: string | null
  /** "primary": rented from the market. All other values: rented from another merchant; such a room can't be sublet. */
  source?: string | null
  leaseId?: Id | null
  leaseNo?: string | null
  leaseStart?: string | null
  leaseEnd?: string | null
  /** Negative once the lease has ended. */
  daysLeft?: Numeric

  // the sublease, if the company lets the room to another merchant
  /** The sublease is in force. */
  occupied?: boolean | null
  /** The sublease has yet to be signed. */
  subleasePending?: boolean | null
  subleaseLeaseId?: Id | null
  subleaseEnd?: string | null
  subleaseDaysLeft?: Numeric
  sublesseeName?: string | null
  sublesseePhone?: string | null
}

/** Whether the user's company rents any room. */
export async function hasWarehouse(): Promise<boolean> {
  return isYes(await get('app/warehouse/has-warehouse'))
}

/** The answer is true or false, or an object with that value in `data`. */
function isYes(answer: unknown): boolean {
  return typeof answer === 'boolean' ? answer : Boolean((answer as { data?: unknown } | null)?.data)
}

export async function listMyLeasedSites(): Promise<LeasedSite[]> {
  const sites = await getList<LeasedSite>('app/warehouse/lease/demand/my/warehouses')
  return sites.filter(({ locationId }) => locationId)
}

// ---- lease demands: a company looks for a room, from the market or from any merchant who has one to sublet

export interface LeaseDemand {
  demandId: Id
  demandNo?: string | null
  /** One of `LEASE_CHANNEL`. */
  channel?: Numeric
  status?: Numeric
  /** The preferred warehouse. */
  whId?: Id | null
  whName?: string | null
  tempType?: Numeric
  cargoCategory?: string | null
  expectQty?: Numeric
  qtyUnit?: string | null
  expectStart?: string | null
  expectEnd?: string | null
  expectRent?: Numeric
  rentUnit?: Numeric
  contactName?: string | null
  contactPhone?: string | null
  remark?: string | null
  createTime?: string | null

  // what the demand has led to: an answer, and perhaps a lease
  acceptWhName?: string | null
  acceptLocationId?: Id | null
  acceptLocationNo?: string | null
  handleRemark?: string | null
  leaseId?: Id | null
  leaseNo?: string | null
  /** 1: to be signed, 2: in force. */
  leaseStatus?: Numeric
}

export interface NewLeaseDemand {
  channel: 1 | 2
  whId: Id | null
  whName: string | null
  tempType: number | null
  cargoCategoryId: Id | null
  cargoCategory: string | null
  expectQty: number | null
  qtyUnit: string | null
  expectStart: string
  expectEnd: string
  expectRent: number | null
  rentUnit: number
  contactName: string
  contactPhone: string
  remark: string
  requestId: string
}

export function addLeaseDemand(demand: NewLeaseDemand, errand: Errand): Promise<unknown> {
  return post('app/warehouse/lease/demand/add', demand, { errand })
}

export function listMyLeaseDemands({ page, pageSize }: Paging): Promise<Page<LeaseDemand>> {
  return getPage('app/warehouse/lease/demand/mine', { pageNum: page, pageSize }, { unwrap: false })
}

/** The demands of other companies that the user's company has accepted. */
export function listAcceptedLeaseDemands({ page, pageSize }: Paging): Promise<Page<LeaseDemand>> {
  return getPage('app/warehouse/lease/demand/accepted', { pageNum: page, pageSize }, { unwrap: false })
}

/** The open demands of other companies, for merchants who have a room to sublet. */
export function listLeaseHallDemands(query: Paging & { tempType?: number }): Promise<Page<LeaseDemand>> {
  return getPage('app/warehouse/lease/demand/hall', query, { unwrap: false })
}

export function closeLeaseDemand(demandId: Id, errand: Errand): Promise<unknown> {
  return post('app/warehouse/lease/demand/close', { demandId, reason: '发布方主动关闭' }, { errand })
}

// ---- accepting a demand

/**
 * Whether the user's company rents a room that it may sublet. The room may be in use now: `listLessorLocations` returns
 * only the free ones.
 */
export async function fetchLessorFlag(): Promise<boolean> {
  return isYes(await get('app/warehouse/lease/demand/lessor/flag'))
}

export interface LessorLocation {
  locationId: Id
  whId?: Id | null
  locationNo?: string | null
  tempType?: Numeric
}

export function listLessorLocations(): Promise<LessorLocation[]> {
  return getList('app/warehouse/lease/demand/lessor/locations')
}

/** Resolves to the id of the new lease, which both sides have to sign. */
export function acceptLeaseDemand(demandId: Id, locationId: Id, errand: Errand): Promise<Id | null> {
  return post('app/warehouse/lease/demand/accept', { demandId, locationId }, { errand })
}

// ---- the contract

export interface LeaseSignature {
  /** "A": the lessor, "B": the lessee. */
  partyRole?: string | null
  signerName?: string | null
  signTime?: string | null
  signImageUrl?: string | null
}

export interface LeaseContract {
  leaseId: Id
  leaseNo?: string | null
  contractNo?: string | null
  contractName?: string | null
  partyA?: string | null
  partyB?: string | null
  effectiveDate?: string | null
  expireDate?: string | null
  /** The first and the last day of the lessor's own lease. The sublease can't go beyond them. */
  heldStart?: string | null
  heldEnd?: string | null
  rentAmount?: Numeric
  rentUnit?: Numeric
  /** 0: no deposit. */
  depositAmount?: Numeric
  payCycle?: Numeric
  /** Further terms, as JSON. */
  terms?: string | null
  signedParties?: LeaseSignature[] | null
  /** 2: in force. */
  contractStatus?: Numeric
  /** 1: still to be signed. Only such a lease can be cancelled. */
  leaseStatus?: Numeric
  /** "A" or "B", as in `partyRole`. Empty if the user's company is neither lessor nor lessee. */
  myRole?: string | null
  iSigned?: boolean | null
  canSign?: boolean | null
  canEditFee?: boolean | null
  canEditPeriod?: boolean | null
}

export function fetchLeaseContract(leaseId: Id): Promise<LeaseContract | null> {
  return get('app/warehouse/lease/sign/detail', { leaseId })
}

/** `needResign`: the change has removed existing signatures, so both sides have to sign again. */
type TermsAnswer = { needResign?: boolean | null } | null

export function saveLeaseFee(
  fee: {
    leaseId: Id
    rentAmount: number
    rentUnit: number
    depositAmount: number
    payCycle: number | null
  },
  errand: Errand,
): Promise<TermsAnswer> {
  return post('app/warehouse/lease/sign/fee', fee, { errand })
}

export function saveLeasePeriod(
  period: { leaseId: Id; startDate: string; endDate: string },
  errand: Errand,
): Promise<TermsAnswer> {
  return post('app/warehouse/lease/sign/period', period, { errand })
}

export function signLease(
  leaseId: Id,
  { password, pattern, signatureId }: SignSubmission,
  errand: Errand,
): Promise<{ allSigned?: boolean | null } | null> {
  return post('app/warehouse/lease/sign', { leaseId, password, pattern, signatureId: signatureId || null }, { errand })
}

export function cancelLease(leaseId: Id, errand: Errand): Promise<unknown> {
  return post('app/warehouse/lease/sign/cancel', { leaseId, reason: '双方未完成签署，租约取消' }, { errand })
}

/** The path of the PDF, for `openAuthorizedPdf`. */
export function leaseContractPdf(leaseId: Id): string {
  return withQuery('/app/warehouse/lease/sign/pdf', { leaseId })
}
