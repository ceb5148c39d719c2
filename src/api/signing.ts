import type { Errand } from '@/core/request/errand'
import type { Id } from '@/core/format/id'
import { del, get, post } from '@/core/request/request'
import { upload } from '@/core/request/upload'
import { getList } from './lists'
import type { UploadResult } from './uploads'
import { withNumbers } from './numbers'

/** A seal or signature that contracts are signed with. */
export interface SignatureRecord {
  signatureId: Id
  signName?: string | null
  /** 1: drawn by hand, 2: the picture of a signature, 3: a company's seal. */
  signType?: number | null
  signTypeText?: string | null
  imageUrl?: string | null
  /** 1: the user's usual one. */
  isDefault?: number | string | null
  /** 2: may not be used. */
  status?: number | string | null
  useCount?: number | null
  lastUsedTime?: string | null
}

/** An uploaded picture. Some back ends tell only its address. */
export interface SealPicture {
  imageUrl: string
  fileId: Id | null
}

export interface NewSignature extends SealPicture {
  signName: string
  signType: number
  /** That the market keeps the seal and lets its owner use it again. */
  agreeAuth: true
}

/** The gesture that can stand in for the password. */
export interface SignPatternState {
  configured?: boolean | null
  /** After failed attempts. */
  locked?: boolean | null
  lockUntil?: string | null
  /** How many dots it joins. */
  patternLen?: number | null
  setTime?: string | null
}

/** What a contract is signed with. Of password and gesture the one that was not used is ''. */
export interface SignSubmission {
  password: string
  pattern: string
  signatureId: Id
}

// ---- seals

export function fetchSignatureList(): Promise<SignatureRecord[]> {
  return withNumbers(getList('app/trade/signature/list'), { signType: true, useCount: true })
}

export function isUsualSeal({ isDefault }: SignatureRecord): boolean {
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

// ---- the gesture: its dots are numbered 0 to 8 and joined by commas

const FEWEST_DOTS = 4

export function hasFewDots(pattern: string): boolean {
  return pattern.split(',').length < FEWEST_DOTS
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
