import type { Id } from '@/core/format/id'
import type { Option } from '@/core/format/options'
import type { Errand } from '@/core/request/errand'
import { del, post, put, type RequestOptions } from '@/core/request/request'
import { getList } from './lists'
import { withNumbers } from './numbers'

/** A licence or permit of the user's current company, or of the user as long as they have no company. */
export interface MerchantCert {
  certId: Id
  certType?: number | null
  certName?: string | null
  certNo?: string | null
  /** The last day on which the certificate is valid. May include a time. */
  validEnd?: string | null
  issuer?: string | null
  /** 1: approved, 2: rejected. All other values: waiting for review. */
  auditStatus?: number | null
  auditRemark?: string | null
  fileId?: Id | null
  certUrl?: string | null
  /** The same URL, for answers without `certUrl`. */
  fileUrl?: string | null
}

export type CertTypeOption = Option<number>

export interface CertBody {
  certType: number
  certName: string
  certNo?: string
  validEnd?: string
  fileId?: Id
}

/**
 * Lets merchants change their certificates while the company's application is under review. Most other writes are
 * blocked during that time.
 */
const DURING_REVIEW: RequestOptions = { skipAuditCheck: true }

export async function fetchMerchantCertTypes(): Promise<CertTypeOption[]> {
  const types = await getList<{ dictValue: string; dictLabel: string }>('app/trade/merchant-cert/types')
  return types.map(({ dictValue, dictLabel }) => ({ value: Number(dictValue), label: dictLabel }))
}

export function fetchMerchantCerts(): Promise<MerchantCert[]> {
  return withNumbers(getList('app/trade/merchant-cert/list'), { certType: true, auditStatus: true })
}

export function createMerchantCert(cert: CertBody, errand: Errand): Promise<unknown> {
  return post('app/trade/merchant-cert', cert, { ...DURING_REVIEW, errand })
}

export function updateMerchantCert(cert: CertBody & { certId: Id }, errand: Errand): Promise<unknown> {
  return put('app/trade/merchant-cert', cert, { ...DURING_REVIEW, errand })
}

export function deleteMerchantCert(certId: Id, errand: Errand): Promise<unknown> {
  return del(`app/trade/merchant-cert/${certId}`, {}, { ...DURING_REVIEW, errand })
}
