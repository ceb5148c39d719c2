import type { Id } from '@/core/format/id'
import type { Errand } from '@/core/request/errand'
import { del, get, post } from '@/core/request/request'
import { upload } from '@/core/request/upload'
import { getList } from './lists'
import { withNumbers } from './numbers'
import type { UploadResult } from './uploads'

/** A seal or signature with which the user can sign contracts. */
export interface SignatureRecord {
  signatureId: Id
  signName?: string | null
  /** 1: drawn by hand, 2: the picture of a signature, 3: a company's seal. */
  signType?: number | null
  signTypeText?: string | null
  imageUrl?: string | null
  /** 1: the default one. */
  isDefault?: number | string | null
  /** 2: disabled. */
  status?: number | string | null
  useCount?: number | null
  lastUsedTime?: string | null
}

/** The uploaded picture of a seal. `fileId` is null if the back end has only sent the URL. */
export interface SealPicture {
  imageUrl: string
  fileId: Id | null
}

export interface NewSignature extends SealPicture {
  signName: string
  signType: number
  /** The user agrees that the market stores the seal, so that they can use it again. */
  agreeAuth: true
}

/** The gesture that the user can draw to sign a contract, instead of typing the password. */
export interface SignPatternState {
  configured?: boolean | null
  /** Locked after failed attempts. */
  locked?: boolean | null
  lockUntil?: string | null
  /** The number of dots in the gesture. */
  patternLen?: number | null
  setTime?: string | null
}

/**
 * What the back end needs to sign a contract. The user gives either the password or the gesture; the other one is ''.
 */
export interface SignSubmission {
  password: string
  pattern: string
  signatureId: Id
}

// ---- seals and signatures

export function fetchSignatureList(): Promise<SignatureRecord[]> {
  return withNumbers(getList('app/trade/signature/list'), { signType: true, useCount: true })
}

export function isDefaultSeal({ isDefault }: SignatureRecord): boolean {
  return String(isDefault) === '1'
}

export function isDisabledSeal({ status }: SignatureRecord): boolean {
  return String(status) === '2'
}

export async function uploadSignatureImage(filePath: string): Promise<SealPicture> {
  const answer = await upload<UploadResult | string | null>('app/trade/signature/image', filePath)
  if (typeof answer === 'string') return { imageUrl: answer, fileId: null }
  return { imageUrl: answer?.url ?? '', fileId: answer?.ossId ?? null }
}

export function addSignature(signature: NewSignature, errand: Errand): Promise<unknown> {
  return post('app/trade/signature', signature, { errand })
}

export function renameSignature(
  { signatureId, signType }: SignatureRecord,
  signName: string,
  errand: Errand,
): Promise<unknown> {
  return post(`app/trade/signature/${signatureId}`, { signName, signType: signType || 1 }, { errand })
}

export function setDefaultSignature(signatureId: Id): Promise<unknown> {
  return post(`app/trade/signature/${signatureId}/default`, undefined, { errand: null })
}

export function deleteSignature(signatureId: Id, errand: Errand): Promise<unknown> {
  return del(`app/trade/signature/${signatureId}`, undefined, { errand })
}

// ---- the gesture. `pattern` contains the numbers of its dots, such as "0,1,2,5,8"

const MIN_DOTS = 4

export function hasTooFewDots(pattern: string): boolean {
  return pattern.split(',').length < MIN_DOTS
}

export function fetchMySignPattern(): Promise<SignPatternState | null> {
  return withNumbers(get('app/trade/sign/pattern/mine'), { patternLen: true })
}

export function saveSignPattern(pattern: string, password: string, errand: Errand): Promise<unknown> {
  return post('app/trade/sign/pattern', { pattern, password }, { errand })
}

export function clearSignPattern(password: string, errand: Errand): Promise<unknown> {
  return post('app/trade/sign/pattern/clear', { password }, { errand })
}
