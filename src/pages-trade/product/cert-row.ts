import type { Attachment } from '@/api/uploads'
import type { Id } from '@/core/format/id'

/** A certificate while it is being edited. */
export interface CertRow {
  certType: Id | ''
  certName: string
  certNo: string
  issuer: string
  /** Both days are texts such as 2026-12-31; '' if unknown. */
  validStart: string
  validEnd: string
  fileList: Attachment[]
}
