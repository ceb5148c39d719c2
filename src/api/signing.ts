import type { Id } from '@/core/id'
import { get } from '@/core/request'

/** A seal or signature that contracts are signed with. */
export interface SignatureRecord {
  signatureId: Id
  signName?: string
  imageUrl?: string
  /** 1: the user's usual one. */
  isDefault?: number | string
  /** 2: may not be used. */
  status?: number | string
}

/** The gesture that can stand in for the password. */
export interface SignPatternState {
  configured?: boolean
  /** After failed attempts. */
  locked?: boolean
  /** How many dots it joins. */
  patternLen?: number
  setTime?: string
}

/** What a contract is signed with. Of password and gesture the one that was not used is ''. */
export interface SignSubmission {
  password: string
  pattern: string
  signatureId: Id
}

export function fetchSignatureList(): Promise<SignatureRecord[] | null> {
  return get('app/trade/signature/list')
}

export function fetchMySignPattern(): Promise<SignPatternState | null> {
  return get('app/trade/sign/pattern/mine')
}
