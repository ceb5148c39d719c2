/*
 * Turns a contract from the back end into the texts that are shown for it. `sidesOf` joins each
 * party with its signature record, and its result goes on to `missingSignatureText`. The functions
 * share no state and accept a contract with missing fields.
 */
import type { ContractParty, ContractSection, ContractSignRecord, OrderContract } from '@/api/contracts'
import { needsSigning, SIGNING_BLOCK } from '@/components/trade/contract-sections'
import { formatYuanGrouped } from '@/core/format/numbers'

/** One side of a contract, and how it has signed. */
export interface ContractSide extends ContractParty {
  roleLabel: string
  isMine: boolean
  signature?: ContractSignRecord
  isSigned: boolean
}

const SIDES = [
  { party: 'buyer', code: 'A', role: '甲方（需方 / 买受人）' },
  { party: 'seller', code: 'B', role: '乙方（供方 / 出卖人）' },
] as const

/** Both sides of a contract, the buyer first. */
export function sidesOf(contract: OrderContract): ContractSide[] {
  // Any role but 'sell' counts as the buyer, also a missing one.
  const own = contract.myRole === 'sell' ? 'seller' : 'buyer'
  return SIDES.map(({ party, code, role }) => {
    const signature = contract.signRecords?.find(({ partyRole }) => partyRole === code)
    // The party is spread first, so that the fields below win. Spreading null or undefined adds
    // nothing, so a missing party still yields a side with its default role.
    return {
      ...contract[party],
      roleLabel: contract[party]?.roleLabel || role,
      isMine: party === own,
      signature,
      isSigned: Number(signature?.signStatus) === 1,
    }
  })
}

export function headRows(contract: OrderContract): [string, string | null | undefined][] {
  return [
    ['合同编号', contract.contractNo || '—'],
    ['订单编号', contract.orderNo || '—'],
    ['合同金额', formatYuanGrouped(contract.contractAmount) || '—'],
    ['生效日期', contract.effectiveDateText || '—'],
    ['电子签署', contract.esignStatusText],
    ['签署方式', contract.signRequiredText || '—'],
    ['签署完成', contract.signedTimeText],
  ]
}

export function contactText({ contact, phone }: ContractParty): string {
  // Empty parts are dropped before joining, so no separator is left over.
  return [contact && `联系人：${contact}`, phone && `电话：${phone}`].filter(Boolean).join('\u3000')
}

export function signatureText({ signerName, signSourceText, signTime, ipMask }: ContractSignRecord): string {
  return [signerName, signSourceText, signTime, ipMask && `IP ${ipMask}`].filter(Boolean).join(' · ')
}

/** The text to show if there is no picture of the signature. */
export function missingSignatureText(contract: OrderContract, { isSigned }: ContractSide): string {
  if (isSigned) return '已签署（本次未附手写签名图样）'
  return needsSigning(contract) ? '尚未签署' : '免签模式，无需签字'
}

export function signingBlockOf({ sections }: OrderContract): ContractSection | undefined {
  // `no` can be a string. A missing one becomes NaN, which equals nothing.
  return sections?.find(({ no }) => Number(no) === SIGNING_BLOCK)
}

export function isInForce({ statusText }: OrderContract): boolean {
  // Matches anywhere in the text, so '合同已完成' counts too.
  return /已生效|已完成/.test(statusText ?? '')
}

/** What happens next. Shown beside the button. */
export function nextStepText(contract: OrderContract): string {
  // `canSign` goes before `mySigned`: a user who can still sign is not told to wait. If neither
  // applies, the text about the PDF is used although the contract is not in force, for instance if
  // no signature is required.
  if (!isInForce(contract)) {
    if (contract.canSign) return '双方均签署后合同生效'
    if (contract.mySigned && needsSigning(contract)) return '您已签署，等待对方签署'
  }
  return contract.pdfReady ? '可下载带电子签章的 PDF' : 'PDF 下载即将开放'
}
