import type { AgreementContract } from '@/api/contracts'
import { needsSigning } from '@/components/trade/contract-sections'

const NUMERALS = '零一二三四五六七八九十'

/** The number of a clause as the contract writes it: 3 is 三, 12 is 十二, and 20 stays 20. */
export function clauseNumeral(no: number): string {
  if (no <= 10) return NUMERALS[no] ?? String(no)
  return no < 20 ? `十${NUMERALS[no - 10]}` : String(no)
}

/** The text of the disabled button: why the user can't sign now. */
export function signingText(contract: AgreementContract): string {
  if (!needsSigning(contract)) return '免签：成交/定稿即生效'
  if (contract.contractStatus === 2) return '已生效'
  return contract.mySigned ? '您已签署，等待对方' : '等待对方签署'
}
