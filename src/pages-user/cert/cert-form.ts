/*
 * Converts a certificate to form values and back, and holds the rules for sending it. A stored
 * picture becomes an attachment like a newly uploaded one, so validation and `certBody` need not
 * tell them apart.
 */
import type { CertBody, CertTypeOption, MerchantCert } from '@/api/certificates'
import type { Attachment } from '@/api/uploads'
import { isRequired, type ValidationRules } from '@/core/form/validators'
import { dayOf } from '@/core/format/days'

export type CertForm = ReturnType<typeof formFrom>

export const CERT_RULES: ValidationRules<CertForm> = {
  certType: [{ test: isRequired, msg: '请选择资质类型' }],
  certName: [{ test: isRequired, msg: '请填写资质名称' }],
  files: [{ test: (files) => files.length, msg: '请上传证照照片' }],
}

export function formFrom(cert: Partial<MerchantCert> = {}) {
  const { certType, certName, certNo, validEnd, fileId } = cert
  // A picture may be known by its address alone. It still counts as an attachment, so the user
  // need not upload it again to pass the rule for `files`.
  const url = cert.certUrl || cert.fileUrl || ''
  const picture = { ossId: fileId ?? '', url, name: certName ?? '' }
  return {
    certType: certType ?? null,
    certName: certName ?? '',
    certNo: certNo ?? '',
    validEnd: dayOf(validEnd),
    files: (fileId || url ? [picture] : []) as readonly Attachment[],
  }
}

/**
 * The name to fill in when the user taps a type: its label. If this type was chosen already, a typed name stays.
 */
export function nameFor(type: CertTypeOption, { certType, certName }: CertForm): string {
  return type.value === certType && certName ? certName : type.label
}

/**
 * Call it after `CERT_RULES` has passed, because `certType` may be null before. An untouched
 * number "" is left out, while "  " is sent as "". Of the files, just the first is sent, and one
 * without an `ossId` leaves `fileId` undefined.
 */
export function certBody({ certType, certName, certNo, validEnd, files }: CertForm): CertBody {
  return {
    certType: certType!,
    certName: certName.trim(),
    certNo: certNo ? certNo.trim() : undefined,
    validEnd: validEnd || undefined,
    fileId: files[0]?.ossId || undefined,
  }
}
