import type { ContractSection } from '@/api/contracts'

/** The number of the section that names both sides. */
export const SIGNING_BLOCK = 99

/** The clauses of a contract, without the section that names both sides. */
export function clausesOf({ sections }: { sections?: ContractSection[] | null }): ContractSection[] {
  return (sections ?? []).filter(({ no }) => Number(no) > 0 && Number(no) < SIGNING_BLOCK)
}

/** false: the contract is in force without signatures. */
export function needsSigning({ signRequired }: { signRequired?: number | null }): boolean {
  return signRequired === 1
}
