import type { Id } from '@/core/id'
import { del, get, post, put } from '@/core/request'
import { getList } from './lists'
import type { TillpayStatus } from './tillpay'

// What a farmer of the farmer payment service may sell, and where it grows.

export interface QualificationFile {
  id: Id
  fileUrl?: string
  fileName?: string
  fileSize?: number
}

interface QualificationFacts {
  /** Of `CERT_TYPE_OPTIONS`. */
  certType: number
  productCategory: string
  province: string
  city: string
  district: string
  detailAddress: string
  /** In mu. */
  landArea?: number
  /** Of `LAND_TYPE_OPTIONS`. */
  landType?: number
  /** In kilograms. */
  yieldPerMu?: number
  /** In yuan. */
  outputPerMu?: number
  remark?: string
}

export interface FarmerQualification extends Partial<QualificationFacts> {
  id: Id
  certTypeLabel?: string
  files?: QualificationFile[]
  /** 1 accepted by the tax office, 2 refused, anything else still on its way. */
  syncStatus?: number
  failReason?: string
}

export interface QualificationInput extends QualificationFacts {
  attachmentUrls: string[]
}

export function listQualifications(): Promise<FarmerQualification[]> {
  return getList('app/tillpay/qualifications')
}

export function fetchQualification(id: Id): Promise<FarmerQualification | null> {
  return get(`app/tillpay/qualifications/${id}`)
}

export function createQualification(qualification: QualificationInput): Promise<unknown> {
  return post('app/tillpay/qualifications', qualification, { loading: '正在保存资质' })
}

export function updateQualification(id: Id, qualification: QualificationInput): Promise<unknown> {
  return put(`app/tillpay/qualifications/${id}`, qualification, { loading: '正在保存资质' })
}

export function deleteQualification(id: Id): Promise<unknown> {
  return del(`app/tillpay/qualifications/${id}`, {}, { loading: '正在删除资质' })
}

/** The first one, with which a farmer registers; null before. */
export function fetchOnboardingQualification(): Promise<FarmerQualification | null> {
  return get('app/tillpay/qualification', {}, { showError: false })
}

export function submitOnboardingQualification(qualification: QualificationInput): Promise<TillpayStatus | null> {
  return post('app/tillpay/qualification', qualification, { loading: '正在提交资质' })
}
