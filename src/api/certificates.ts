import type { Errand } from '@/core/request/errand'
import type { Id } from '@/core/format/id'
import type { Option } from '@/core/format/options'
import { del, post, put, type RequestOptions } from '@/core/request/request'
import { getList } from './lists'
import { withNumbers } from './numbers'

/** A licence or permit of the company that the user acts for. */
export interface MerchantCert {
  certId: Id
  certType?: number | null
  certName?: string | null
  certNo?: string | null
  /** The last day, perhaps with a time behind it. */
  validEnd?: string | null
  issuer?: string | null
  /** 1 approved, 2 rejected; all others wait for their review. */
  auditStatus?: number | null
  auditRemark?: string | null
  fileId?: Id | null
  certUrl?: string | null
  /** The same address where the other is missing. */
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

/** Reviewers of an application look at the certificates, so they can be added meanwhile. */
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
