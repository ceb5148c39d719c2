import type { Id } from '@/core/format/id'
import { upload, type UploadOptions } from '@/core/request/upload'
import { unnested } from './unnested'

/** A file as the object store has kept it. */
export interface UploadResult {
  ossId?: Id | null
  url?: string | null
  fileName?: string | null
}

/** An uploaded file in a form: the identifier is what the form sends, the address what the page shows. */
export interface Attachment {
  ossId: Id
  url: string
  name: string
  /** Of documents, in bytes. */
  size?: number
}

export function uploadToObjectStorage(filePath: string, options?: UploadOptions): Promise<UploadResult | null> {
  return unnested<UploadResult>(upload('app/common/oss/upload', filePath, options))
}
