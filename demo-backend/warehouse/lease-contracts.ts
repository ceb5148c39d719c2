/*
 * Shows a lease contract, lets its two parties change, sign or cancel it, and prints it as a PDF.
 * Reads go through `findLease` and writes through `leaseToChange`, which also checks the party and
 * the status. Each write route then adds the checks of its own step and leaves the change to
 * `changeTerms`, `signLease` or `cancelLease`, which alter the shared lease object in place. A
 * change of terms empties the signatures, so both parties have to sign after the last change.
 */
import { Hono, type Context } from 'hono'
import type { SignSubmission } from '@/api/signing'
import type { LeaseContract } from '@/api/warehouse-leases'
import type { Id } from '@/core/format/id'
import { PAY_CYCLE, RENT_UNIT } from '@/domain/warehouse-const'
import { checkSignature } from '../accounts/signing'
import type { Tour, Write } from '../app'
import { daysUntil } from '../dates'
import { ok, refuse } from '../envelope'
import { companyOf, isSameId, type Market } from '../market'
import { pdfOf } from '../pdf'
import { signedIn, type Demo } from '../session'
import { cancelLease, changeTerms, demandOf, type Lease, leases, roleOf, signLease } from './leases'
import { batchesAt } from './ledger'
import { findPlace } from './places'

export const TOUR: Tour[] = [
  { url: '/pages-logistics/warehouse/lease/sign?leaseId=6705', as: '06', note: '已生效' },
  { url: '/pages-logistics/warehouse/lease/sign?leaseId=6710', as: '22', note: '等对方签署' },
  { url: '/pages-logistics/warehouse/lease/sign?leaseId=6710', as: '26', note: '待签署' },
  { url: '/pages-logistics/warehouse/lease/sign?leaseId=6710', as: '02', note: '不是签约方' },
  { url: '/pages-logistics/warehouse/lease/sign', as: '06', note: '合同不存在' },
]

const CONTRACT_PAGE = { url: '/pages-logistics/warehouse/lease/sign?leaseId=6710', look: stateOf } as const

/**
 * Each result counts from the seeded lease, not from the entry before it: rent 5000, signed by A
 * alone. That is why the second entry expects 5000 again after the first has written 5200.
 * Changing the terms leaves 0 signatures, signing as B makes it 2, and cancelling keeps the 1 that
 * was there.
 */
export const WRITES: Write[] = [
  { ...CONTRACT_PAGE, as: '22', open: '修改金额', fill: { 租金: '5200' }, tap: ['确定'], result: [1, 5200, false, 0] },
  {
    ...CONTRACT_PAGE,
    as: '22',
    open: '修改租期',
    fill: { 起始日: ['今天'] },
    tap: ['确定'],
    result: [1, 5000, true, 0],
  },
  {
    ...CONTRACT_PAGE,
    as: '26',
    open: '签署合同',
    secrets: { 身份核验: 'fyw123456' },
    tap: ['确认签署'],
    result: [2, 5000, false, 2],
  },
  { ...CONTRACT_PAGE, as: '26', tap: ['取消本次租赁', '取消租赁'], result: [3, 5000, false, 1] },
]

/**
 * For the tests in `WRITES`: the status of lease 6710, its rent, whether it begins today, and the number of signatures.
 */
function stateOf(market: Market) {
  const { status, rentAmount, startDate, signatures } = leases(market).find(({ leaseId }) => leaseId === 6710)!
  return [status, rentAmount, !daysUntil(startDate), signatures.length]
}

/** Finds a lease, and the user's role in it. The role is undefined if the user isn't a party to it. */
function findLease(c: Context<Demo>, id: unknown) {
  const { market } = c.var
  const found = leases(market).find(({ leaseId }) => isSameId(leaseId, id)) ?? refuse('合同不存在')
  return { market, found, role: roleOf(found, signedIn(c).tenantCode) }
}

/** Finds a lease for a write. Refuses if the user isn't a party to it, or if it is in force or cancelled. */
function leaseToChange(c: Context<Demo>, id: unknown) {
  const { market, found, role } = findLease(c, id)
  if (!role) return refuse('你不是签约方')
  // The bare call relies on `refuse` not returning; otherwise a lease in force or cancelled would
  // be handed out for changes.
  if (found.status !== 1) refuse('合同状态已变化')
  return { market, found, role }
}

function contractOf(market: Market, found: Lease, role?: 'A' | 'B'): LeaseContract {
  const { leaseId, leaseNo, startDate, endDate, rentAmount, rentUnit, depositAmount, payCycle, signatures } = found
  const { warehouse, room } = findPlace(market, found.locationId)!
  // Without a role this is false, as the signatures carry "A" or "B".
  const hasSigned = signatures.some(({ partyRole }) => partyRole === role)
  const isOpen = found.status === 1
  const { cargoCategory, expectQty, qtyUnit, demandNo } = demandOf(market, found)
  const terms = { warehouse: warehouse.whName, location: room.locationNo, cargoCategory, expectQty, qtyUnit, demandNo }
  // A cancelled lease has `contractStatus` 1, the same as an open one, so only `leaseStatus` 3
  // tells them apart. `heldStart` and `heldEnd` are the lessor's own term for the room, the limits
  // that the period route enforces. For lease 6710, `canSign` is true for B but false for A, who
  // has signed already.
  return {
    leaseId,
    leaseNo,
    contractNo: leaseNo.replace('ZZ', 'ZLHT'),
    contractName: '冷库租赁合同',
    partyA: companyOf(market, found.lessorTenantCode)?.companyName,
    partyB: companyOf(market, found.lesseeTenantCode)?.companyName,
    effectiveDate: startDate,
    expireDate: endDate,
    heldStart: room.leaseStart,
    heldEnd: room.leaseEnd,
    rentAmount,
    rentUnit,
    depositAmount,
    payCycle,
    terms: JSON.stringify(terms),
    signedParties: signatures,
    contractStatus: found.status === 2 ? 2 : 1,
    leaseStatus: found.status,
    myRole: role,
    iSigned: hasSigned,
    canSign: isOpen && Boolean(role) && !hasSigned && Boolean(rentAmount),
    // Only the lessor can change the terms.
    canEditFee: isOpen && role === 'A',
    canEditPeriod: isOpen && role === 'A',
  }
}

export const routes = new Hono<Demo>()

routes.get('/app/warehouse/lease/sign/detail', (c) => {
  const { market, found, role } = findLease(c, c.req.query('leaseId'))
  return ok(c, contractOf(market, found, role))
})

routes.post('/app/warehouse/lease/sign/fee', async (c) => {
  const { leaseId, ...fee } = await c.req.json<{ leaseId: Id; rentAmount: number; payCycle: number | null }>()
  const { market, found, role } = leaseToChange(c, leaseId)
  if (role !== 'A') refuse('租金由出租方填写')
  // Written as a negation so that a missing rent is refused too, along with zero and negative
  // numbers.
  if (!(fee.rentAmount > 0)) refuse('请填写租金')
  // A `payCycle` of null becomes undefined, which still overwrites the old value, so the contract
  // then has no payment cycle.
  const needResign = changeTerms(market, found, { ...fee, payCycle: fee.payCycle ?? undefined })
  return ok(c, { needResign })
})

routes.post('/app/warehouse/lease/sign/period', async (c) => {
  const { leaseId, startDate, endDate } = await c.req.json<{ leaseId: Id; startDate: string; endDate: string }>()
  const { market, found, role } = leaseToChange(c, leaseId)
  const { room } = findPlace(market, found.locationId)!
  if (role !== 'A') refuse('租期由出租方修改')
  // The dates are compared as text, so they all need the same format with the year first. The term
  // may begin and end on the very days of the lessor's own term, but it can't begin and end on the
  // same day.
  if (endDate <= startDate || startDate < room.leaseStart! || endDate > room.leaseEnd!) refuse('租期超出了您的承租期')
  return ok(c, { needResign: changeTerms(market, found, { startDate, endDate }) })
})

routes.post('/app/warehouse/lease/sign', async (c) => {
  const { leaseId, ...submission } = await c.req.json<SignSubmission & { leaseId: Id }>()
  const { market, found, role } = leaseToChange(c, leaseId)
  // `signLease` only counts signatures, so one party signing twice would put the lease in force
  // without the other.
  if (found.signatures.some(({ partyRole }) => partyRole === role)) refuse('您已签署过这份合同')
  // A lease fresh from `createLease` has no rent until the lessor enters it through the fee route.
  if (!found.rentAmount) refuse('租金还没有填写，暂不能签署')
  // Goods in the room block both parties, whoever signs first; the role only decides the wording.
  if (batchesAt(market, findPlace(market, found.locationId)!.room).length) {
    refuse(role === 'A' ? '这间仓里还有货，请先出库再签署' : '出租方还有货在这间仓里，暂不能签署')
  }
  // `checkSignature` runs before `signLease` is entered, so if it fails, no signature is stored.
  return ok(c, { allSigned: signLease(market, found, { partyRole: role, ...checkSignature(c, submission) }) })
})

routes.post('/app/warehouse/lease/sign/cancel', async (c) => {
  const { leaseId } = await c.req.json<{ leaseId: Id }>()
  const { market, found, role } = leaseToChange(c, leaseId)
  // This also closes the demand behind the lease and tells the other party.
  cancelLease(market, found, role)
  return ok(c, null)
})

routes.get('/app/warehouse/lease/sign/pdf', (c) => {
  const { market, found, role } = findLease(c, c.req.query('leaseId'))
  const { contractName, contractNo, partyA, partyB, rentAmount, depositAmount } = contractOf(market, found, role)
  const { warehouse, room } = findPlace(market, found.locationId)!
  // A missing code becomes the key "undefined", which falls through to the text after `??`. A
  // deposit of 0 and a missing one both print as no deposit.
  const lines = [
    contractName,
    `合同编号 ${contractNo}`,
    `出租方（甲方）：${partyA}`,
    `承租方（乙方）：${partyB}`,
    `库房：${warehouse.whName} ${room.locationNo}`,
    `租期：${found.startDate} 至 ${found.endDate}`,
    `租金：${rentAmount ?? '未填'} ${RENT_UNIT[String(found.rentUnit)] ?? ''}`,
    `押金：${depositAmount ? `${depositAmount} 元` : '不收押金'}`,
    `付款方式：${PAY_CYCLE[String(found.payCycle)] ?? '未填'}`,
  ]
  return c.body(pdfOf(lines.map(String)), 200, { 'Content-Type': 'application/pdf' })
})
