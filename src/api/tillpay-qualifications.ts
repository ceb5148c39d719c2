import type { Id } from '@/core/format/id'
import type { Errand } from '@/core/request/errand'
import { del, get, post, put } from '@/core/request/request'
import { getList } from './lists'
import { withNumbers } from './numbers'
import { type TillpayStatus, TILLPAY_NUMBERS } from './tillpay'

// Qualifications of farmers in the farmer payment service: what they may sell, and where it grows.

export interface QualificationFile {
  id: Id
  fileUrl?: string | null
  fileName?: string | null
  fileSize?: number | null
}

interface QualificationFields {
  /** One of `CERT_TYPE_OPTIONS`. */
  certType: number
  productCategory: string
  province: string
  city: string
  district: string
  detailAddress: string
  /** In mu (亩). */
  landArea?: number | null
  /** One of `LAND_TYPE_OPTIONS`. */
  landType?: number | null
  /** In kilograms per mu. */
  yieldPerMu?: number | null
  /** In yuan per mu. */
  outputPerMu?: number | null
  remark?: string | null
}

export interface FarmerQualification extends Partial<QualificationFields> {
  id: Id
  certTypeLabel?: string | null
  files?: QualificationFile[] | null
  /** 1: synchronised (已同步), 2: failed. All other values: waiting. */
  syncStatus?: number | null
  failReason?: string | null
}

export interface QualificationInput extends QualificationFields {
  attachmentUrls: string[]
}

export function listQualifications(): Promise<FarmerQualification[]> {
  return withNumbers(getList('app/tillpay/qualifications'), TILLPAY_NUMBERS)
}

export function fetchQualification(id: Id): Promise<FarmerQualification | null> {
  return withNumbers(get(`app/tillpay/qualifications/${id}`), TILLPAY_NUMBERS)
}

export function createQualification(qualification: QualificationInput, errand: Errand): Promise<unknown> {
  return post('app/tillpay/qualifications', qualification, { loading: '正在保存资质', errand })
}

export function updateQualification(id: Id, qualification: QualificationInput, errand: Errand): Promise<unknown> {
  return put(`app/tillpay/qualifications/${id}`, qualification, { loading: '正在保存资质', errand })
}

export function deleteQualification(id: Id, errand: Errand): Promise<unknown> {
  return del(`app/tillpay/qualifications/${id}`, {}, { loading: '正在删除资质', errand })
}

/** The qualification with which the farmer registers. null if there is none yet. */
export function fetchOnboardingQualification(): Promise<FarmerQualification | null> {
  return withNumbers(get('app/tillpay/qualification', {}, { showError: false }), TILLPAY_NUMBERS)
}

export function submitOnboardingQualification(
  qualification: QualificationInput,
  errand: Errand,
): Promise<TillpayStatus | null> {
  return withNumbers(
    post('app/tillpay/qualification', qualification, { loading: '正在提交资质', errand }),
    TILLPAY_NUMBERS,
  )
}
