/*
 * Converts a farmer's qualification between the back-end record, the form, a stored draft and the
 * request body. formFrom and formFromDraft supply form values, the rules check them, and
 * qualificationBody turns them into the request. Amounts stay strings while they are edited and
 * become numbers only in the body.
 */
import type { FarmerQualification, QualificationInput } from '@/api/tillpay-qualifications'
import type { Attachment } from '@/api/uploads'
import { attachmentsOf } from '@/components/tillpay/attachments'
import { isRequired, type ValidationRules } from '@/core/form/validators'
import { toNumberOrNull } from '@/core/format/numbers'

/**
 * QualificationForm is derived from this object, so the casts matter: without them certType would
 * accept nothing but null.
 */
export const NO_QUALIFICATION = {
  certType: null as number | null,
  files: [] as readonly Attachment[],
  productCategory: '',
  province: '',
  city: '',
  district: '',
  detailAddress: '',
  landArea: '',
  landType: null as number | null,
  yieldPerMu: '',
  outputPerMu: '',
  remark: '',
}

export type QualificationForm = typeof NO_QUALIFICATION

export function formFrom(record: FarmerQualification | null): QualificationForm {
  // Hands out the shared constant itself, so changing the result in place would change every later
  // empty form.
  if (!record) return NO_QUALIFICATION
  return {
    certType: record.certType ?? null,
    files: attachmentsOf(record.files),
    productCategory: record.productCategory ?? '',
    province: record.province ?? '',
    city: record.city ?? '',
    district: record.district ?? '',
    detailAddress: record.detailAddress ?? '',
    landArea: String(record.landArea ?? ''),
    landType: record.landType ?? null,
    yieldPerMu: String(record.yieldPerMu ?? ''),
    outputPerMu: String(record.outputPerMu ?? ''),
    remark: record.remark ?? '',
  }
}

/** Earlier versions of the app stored the fields in `form`, and the attachments beside it. */
export type QualificationDraft = Partial<QualificationForm> & { form?: Partial<QualificationForm> }

export function formFromDraft({ form, ...draft }: QualificationDraft): Partial<QualificationForm> {
  // The attachments are on the outer level in both formats. Fields that the draft lacks stay
  // absent here, so the caller has to supply their defaults.
  return { ...(form ?? draft), files: draft.files ?? [] }
}

export const QUALIFICATION_RULES: ValidationRules<QualificationForm> = {
  certType: [{ test: Boolean, msg: '请选择证明类型' }],
  files: [{ test: ({ length }) => length, msg: '请至少上传一个证明材料' }],
  productCategory: [{ test: isRequired, msg: '请输入商品类别' }],
  district: [{ test: (district, { province, city }) => province && city && district, msg: '请选择省市和地区' }],
  detailAddress: [{ test: isRequired, msg: '请输入详细地址' }],
}

/** The body of the request. The form must have passed its rules. */
export function qualificationBody(form: QualificationForm): QualificationInput {
  const { certType, files, province, city, district, landType } = form
  // The assertion on certType hides a null from the compiler. An empty amount is left undefined,
  // but '0' is sent as 0, because ?? replaces only null and undefined.
  return {
    certType: certType!,
    productCategory: form.productCategory.trim(),
    attachmentUrls: files.map(({ url }) => url),
    province,
    city,
    district,
    detailAddress: form.detailAddress.trim(),
    landArea: toNumberOrNull(form.landArea) ?? undefined,
    landType: landType ?? undefined,
    yieldPerMu: toNumberOrNull(form.yieldPerMu) ?? undefined,
    outputPerMu: toNumberOrNull(form.outputPerMu) ?? undefined,
    remark: form.remark.trim() || undefined,
  }
}
