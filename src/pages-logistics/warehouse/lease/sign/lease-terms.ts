import type { LeaseContract, LeaseSignature } from '@/api/warehouse-leases'
import { periodText } from '@/components/warehouse/lease-texts'
import { type Numeric, isEmptyValue, toNumberOrNull } from '@/core/format/numbers'
import { parseTimeMs } from '@/core/format/server-clock'
import { shortTimeText } from '@/core/format/text'
import { PAY_CYCLE, RENT_UNIT } from '@/domain/warehouse-const'

const UNKNOWN = '未填'

function rentText(rent: Numeric, unit: Numeric): string {
  return [toNumberOrNull(rent) ?? rent, RENT_UNIT[String(unit)]].filter((part) => !isEmptyValue(part)).join(' ')
}

function depositText(deposit: Numeric): string {
  if (isEmptyValue(deposit)) return UNKNOWN
  return Number(deposit) === 0 ? '不收押金' : `${toNumberOrNull(deposit) ?? deposit} 元`
}

/** The rent, the deposit and how often to pay, as texts by label. */
export function moneyTerms({ rentAmount, rentUnit, depositAmount, payCycle }: LeaseContract) {
  return {
    租金: isEmptyValue(rentAmount) ? UNKNOWN : rentText(rentAmount, rentUnit),
    押金: depositText(depositAmount),
    付款方式: PAY_CYCLE[String(payCycle)] ?? UNKNOWN,
  }
}

/** The terms that may still change before the contract is signed, for `createChangeCheck`. */
export function leaseFacts(contract: LeaseContract): Record<string, string> {
  return { ...moneyTerms(contract), 租期: periodText(contract.effectiveDate, contract.expireDate) }
}

/** Whether a term is missing or 0. The page highlights these, so that users think about them before they sign. */
export function isOpenTerm(name: string, { rentAmount, depositAmount, payCycle }: LeaseContract): boolean {
  const value = { 租金: rentAmount, 押金: depositAmount, 付款方式: PAY_CYCLE[String(payCycle)] && payCycle }[name]
  return Number(value ?? 0) === 0
}

/** The terms that were agreed on in the rental hall, from the JSON in `terms`. The value is '' for missing terms. */
export function termRows({ terms }: Pick<LeaseContract, 'terms'>): [label: string, value: string][] {
  const parsed = parseTerms(terms)
  const has = (name: string) => !isEmptyValue(parsed[name]) && Number(parsed[name]) !== 0
  const expected = [toNumberOrNull(parsed.expectQty) ?? parsed.expectQty, parsed.qtyUnit]
  return [
    ['库房', has('warehouse') && parsed.warehouse],
    ['库位', has('location') && parsed.location],
    ['租金', has('rent') && rentText(parsed.rent, parsed.rentUnit)],
    ['存储品类', has('cargoCategory') && parsed.cargoCategory],
    ['预计数量', has('expectQty') && expected.filter(Boolean).join(' ')],
    ['需求单号', has('demandNo') && parsed.demandNo],
  ].map(([label, value]) => [String(label), String(value || '')])
}

function parseTerms(terms: string | null | undefined): Readonly<Record<string, Numeric>> {
  try {
    return JSON.parse(terms || '{}') ?? {}
  } catch {
    return {}
  }
}

/** 秦家旺 · 12-31 04:30 */
export function signatureText({ signerName, signTime }: LeaseSignature): string {
  const time = Number.isNaN(parseTimeMs(signTime)) ? signTime : shortTimeText(signTime)
  return [signerName, time].filter(Boolean).join(' · ')
}

export function stateText({ contractStatus, leaseStatus, iSigned }: LeaseContract): string {
  if (isInForce({ contractStatus })) return '合同已生效'
  if (!isBeingSigned({ leaseStatus })) return '合同不在签署中'
  return iSigned ? '你已签署，等对方签署' : '待双方签署'
}

export function isInForce({ contractStatus }: Pick<LeaseContract, 'contractStatus'>): boolean {
  return Number(contractStatus) === 2
}

/** Whether the lease is waiting for signatures. True if its status is missing. */
function isBeingSigned({ leaseStatus }: Pick<LeaseContract, 'leaseStatus'>): boolean {
  return Number(leaseStatus ?? 1) === 1
}

/** Why the user cannot sign. */
export function signingText({ leaseStatus, iSigned, myRole, rentAmount }: LeaseContract): string {
  if (!myRole) return '你不是签约方'
  if (!isBeingSigned({ leaseStatus })) return '现在不能签署'
  if (iSigned) return '等对方签署'
  return Number(rentAmount) ? '现在不能签署' : '等出租方填写租金'
}
