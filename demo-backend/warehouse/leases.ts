import type { LeaseSignature } from '@/api/warehouse-leases'
import { dayText } from '@/core/format/days'
import { datedNumber, timeText } from '../dates'
import { companyOf, perMarket, type Market } from '../market'
import { staffOf, notify } from '../messages/news'
import { batchesAt } from './ledger'
import type { Room } from './places'

/** A sublease: a company that rents a room from the market lets it to another company. */
export interface Lease {
  leaseId: number
  leaseNo: string
  locationId: number
  lessorTenantCode: string
  lesseeTenantCode: string
  startDate: string
  endDate: string
  /** 1: to be signed, 2: in force, 3: cancelled. */
  status: number
  demandId: number
  rentAmount?: number
  rentUnit?: number
  depositAmount?: number
  payCycle?: number
  signatures: LeaseSignature[]
}

/** A demand: a company is looking for a room to rent. */
export interface Demand {
  demandId: number
  demandNo: string
  tenantCode: string
  /** One of `LEASE_CHANNEL`. */
  channel: number
  /** `leaseDemandStatusText` has the texts of the codes. */
  status: number
  whId?: number
  whName?: string
  tempType?: number
  cargoCategory?: string
  expectQty?: number
  qtyUnit?: string
  expectStart: string
  expectEnd: string
  expectRent?: number
  rentUnit?: number
  contactName: string
  contactPhone: string
  remark?: string
  createTime: string
  handleRemark?: string
  leaseId?: number
}

export const leases = perMarket((market): Lease[] => [
  {
    leaseId: 6705,
    leaseNo: 'ZZ{-30}05',
    locationId: 6106,
    lessorTenantCode: '100103',
    lesseeTenantCode: '100107',
    startDate: '-30d',
    endDate: '+60d',
    status: 2,
    demandId: 6751,
    rentAmount: 5200,
    rentUnit: 1,
    depositAmount: 5000,
    payCycle: 1,
    signatures: [
      { partyRole: 'A', signerName: companyOf(market, '100103')?.contactUserName, signTime: '-31d 15:10' },
      { partyRole: 'B', signerName: companyOf(market, '100107')?.contactUserName, signTime: '-31d 16:25' },
    ],
  },
  {
    leaseId: 6710,
    leaseNo: 'ZZ{-1}10',
    locationId: 6109,
    lessorTenantCode: '100105',
    lesseeTenantCode: '100202',
    startDate: '+2d',
    endDate: '+92d',
    status: 1,
    demandId: 6752,
    rentAmount: 5000,
    rentUnit: 1,
    depositAmount: 0,
    payCycle: 2,
    signatures: [{ partyRole: 'A', signerName: companyOf(market, '100105')?.contactUserName, signTime: '-1d 16:40' }],
  },
])

export const demands = perMarket((market): Demand[] => {
  const by = (tenantCode: string) => {
    const { contactUserName: contactName = '', contactPhone = '' } = companyOf(market, tenantCode) ?? {}
    return { tenantCode, contactName, contactPhone }
  }
  return [
    {
      ...by('100107'),
      demandId: 6751,
      demandNo: 'QZ{-32}751',
      channel: 2,
      status: 6,
      tempType: 2,
      cargoCategory: '脐橙',
      expectQty: 10,
      qtyUnit: '吨',
      expectStart: '-30d',
      expectEnd: '+60d',
      createTime: '-32d 09:20',
      leaseId: 6705,
    },
    {
      ...by('100202'),
      demandId: 6752,
      demandNo: 'QZ{-2}752',
      channel: 2,
      status: 2,
      tempType: 2,
      cargoCategory: '西兰花',
      expectQty: 6,
      qtyUnit: '吨',
      expectStart: '+2d',
      expectEnd: '+92d',
      expectRent: 5000,
      rentUnit: 1,
      createTime: '-2d 10:05',
      leaseId: 6710,
    },
    {
      ...by('100105'),
      demandId: 6753,
      demandNo: 'QZ{-1}753',
      channel: 2,
      status: 1,
      tempType: 2,
      cargoCategory: '豇豆',
      expectQty: 4.5,
      qtyUnit: '吨',
      expectStart: '+5d',
      expectEnd: '+65d',
      expectRent: 120,
      rentUnit: 4,
      remark: '每天凌晨进货，需要离装货口近一些',
      createTime: '-1d 14:30',
    },
    {
      ...by('100104'),
      demandId: 6754,
      demandNo: 'QZ{-3}754',
      channel: 2,
      status: 1,
      tempType: 1,
      cargoCategory: '大蒜',
      expectQty: 30,
      qtyUnit: '吨',
      expectStart: '+3d',
      expectEnd: '+183d',
      createTime: '-3d 08:50',
    },
    {
      ...by('100201'),
      demandId: 6755,
      demandNo: 'QZ{-6}755',
      channel: 1,
      status: 3,
      whId: 6001,
      whName: '1号冷藏库',
      expectStart: '+10d',
      expectEnd: '+190d',
      remark: '主要存放配送前的蔬菜',
      createTime: '-6d 11:15',
      handleRemark: '已安排招商部与您联系',
    },
    {
      ...by('100201'),
      demandId: 6756,
      demandNo: 'QZ{-20}756',
      channel: 2,
      status: 4,
      tempType: 2,
      cargoCategory: '菠菜',
      expectQty: 2,
      qtyUnit: '吨',
      expectStart: '-15d',
      expectEnd: '+15d',
      createTime: '-20d 16:00',
    },
  ]
})

/**
 * The sublease of a room that is in force or still to be signed, if there is one. If the subtenant still has goods in
 * the room after the last day, the sublease goes on until the room is cleared.
 */
export function subleaseOf(market: Market, room: Room): Lease | undefined {
  const today = dayText()
  const isStoring = (tenantCode: string) => batchesAt(market, room).some((batch) => batch.tenantCode === tenantCode)
  return leases(market)
    .filter(({ locationId, status }) => locationId === room.locationId && status < 3)
    .reverse()
    .find(({ endDate, lesseeTenantCode }) => endDate >= today || isStoring(lesseeTenantCode))
}

export function demandOf(market: Market, { demandId }: Lease): Demand {
  return demands(market).find((demand) => demand.demandId === demandId)!
}

/** The role of a company in a lease. "A": lessor, "B": lessee, undefined: not a party. */
export function roleOf({ lessorTenantCode, lesseeTenantCode }: Lease, tenantCode: string): 'A' | 'B' | undefined {
  if (tenantCode === '') return undefined
  return tenantCode === lessorTenantCode ? 'A' : tenantCode === lesseeTenantCode ? 'B' : undefined
}

// ---- creating, signing and cancelling

/** Creates a lease when a company accepts a demand and offers one of its rooms. Both sides then have to sign it. */
export function createLease(market: Market, demand: Demand, room: Room): Lease {
  const leaseId = market.nextId()
  const held = { start: room.leaseStart!, end: room.leaseEnd! }
  const made: Lease = {
    leaseId,
    leaseNo: datedNumber('ZZ', leaseId),
    locationId: room.locationId,
    lessorTenantCode: room.tenantCode!,
    lesseeTenantCode: demand.tenantCode,
    startDate: demand.expectStart > held.start ? demand.expectStart : held.start,
    endDate: demand.expectEnd < held.end ? demand.expectEnd : held.end,
    status: 1,
    demandId: demand.demandId,
    // Keep the unit of the rent that the demand names, so that 300 a day doesn't become 300 a month.
    rentUnit: demand.expectRent ? demand.rentUnit : undefined,
    signatures: [],
  }
  leases(market).push(made)
  Object.assign(demand, { status: 2, leaseId })
  notifyAboutLease(market, made, 'B', '【仓储】有商户接了您的求租需求', '请核对租金和租期，然后签署合同。')
  return made
}

/** Changes the terms, and removes all signatures. Returns true if somebody had signed and has to do so again. */
export function changeTerms(market: Market, changed: Lease, terms: Partial<Lease>): boolean {
  const needResign = changed.signatures.length > 0
  Object.assign(changed, terms, { signatures: [] })
  notifyAboutLease(market, changed, 'B', '【仓储】租赁合同内容已变更', '请重新核对并签署。')
  return needResign
}

/** Adds a signature. Returns whether both sides have signed, which puts the lease in force. */
export function signLease(market: Market, signed: Lease, signature: LeaseSignature): boolean {
  signed.signatures.push({ ...signature, signTime: timeText() })
  const isInForce = signed.signatures.length === 2
  if (isInForce) {
    signed.status = 2
    demandOf(market, signed).status = 6
  }
  const title = isInForce ? '【仓储】租赁合同已生效' : '【仓储】对方已签署租赁合同'
  notifyAboutLease(market, signed, signature.partyRole === 'A' ? 'B' : 'A', title, isInForce ? '' : '请核对后签署。')
  return isInForce
}

export function cancelLease(market: Market, cancelled: Lease, by: 'A' | 'B'): void {
  cancelled.status = 3
  demandOf(market, cancelled).status = 4
  notifyAboutLease(market, cancelled, by === 'A' ? 'B' : 'A', '【仓储】租赁已取消', '')
}

function notifyAboutLease(market: Market, about: Lease, to: 'A' | 'B', title: string, content: string): void {
  notify(market, {
    to: staffOf(market, to === 'A' ? about.lessorTenantCode : about.lesseeTenantCode),
    title,
    content: [`租约号：${about.leaseNo}`, content].filter(Boolean).join('\n'),
    sourceModule: 'warehouse',
  })
}
