import type { Errand } from '@/core/request/errand'
import type { Id } from '@/core/format/id'
import { del, get, post, put } from '@/core/request/request'
import { getList } from './lists'
import { type TillpayStatus, TILLPAY_NUMBERS } from './tillpay'
import { withNumbers } from './numbers'

// What a farmer of the farmer payment service may sell, and where it grows.

export interface QualificationFile {
  id: Id
  fileUrl?: string | null
  fileName?: string | null
  fileSize?: number | null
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
  landArea?: number | null
  /** Of `LAND_TYPE_OPTIONS`. */
  landType?: number | null
  /** In kilograms. */
  yieldPerMu?: number | null
  /** In yuan. */
  outputPerMu?: number | null
  remark?: string | null
}

export interface FarmerQualification extends Partial<QualificationFacts> {
  id: Id
  certTypeLabel?: string | null
  files?: QualificationFile[] | null
  /** 1 accepted by the tax office, 2 refused, anything else still on its way. */
  syncStatus?: number | null
  failReason?: string | null
}

export interface QualificationInput extends QualificationFacts {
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

/** The first one, with which a farmer registers; null before. */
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
