import type { CertType } from '@/api/catalogue'
import { isRequired, type ValidationRules } from '@/core/form/validators'
import { dayAfter, dayText } from '@/core/format/days'
import { labelOf, type Option } from '@/core/format/options'
import type { CertRow } from '../cert-row'

export const CERT_RULES: ValidationRules<CertRow> = {
  certType: [{ test: isRequired, msg: '请选择材料类型' }],
  certName: [{ test: isRequired, msg: '请填写名称' }],
  fileList: [{ test: (files) => files.length, msg: '请上传材料图片' }],
}

export function certTypeOptions(types: readonly CertType[]): Option<number>[] {
  return types.map(({ dictValue, dictLabel }) => ({ value: Number(dictValue), label: dictLabel }))
}

/**
 * Patterns for the type that is preselected in a new certificate, in order of preference. The last one matches any
 * type.
 */
const PREFERRED_TYPES = [/^外部质检报告$/, /^内部质检报告$/, /检测|质检/, /^/]

const EMPTY: CertRow = {
  certType: '',
  certName: '',
  certNo: '',
  issuer: '',
  validStart: '',
  validEnd: '',
  fileList: [],
}

export function newCert(types: readonly Option<number>[]): CertRow {
  const [type] = PREFERRED_TYPES.flatMap((name) => types.find(({ label }) => name.test(label)) ?? [])
  const typed = type && { certType: type.value, certName: type.label }
  return { ...EMPTY, ...typed, validStart: dayText(), validEnd: dayAfter(7) }
}

/** The name of a certificate after its type has changed. It follows the type, unless the user has typed a name. */
export function nameFor(
  type: number | null,
  { certType, certName }: CertRow,
  types: readonly Option<number>[],
): string {
  const isOwnName = certName && certName !== labelOf(types, Number(certType))
  return isOwnName ? certName : labelOf(types, type)
}

/** Reads the certificate that the form has passed in the address of the page. */
export function readCert(text = 'null'): CertRow | null {
  try {
    const cert = JSON.parse(text) as Partial<CertRow> | null
    if (!cert || typeof cert !== 'object') return null
    return { ...EMPTY, ...cert, fileList: Array.isArray(cert.fileList) ? cert.fileList : [] }
  } catch {
    return null
  }
}
