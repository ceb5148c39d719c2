import type { Id } from '@/core/format/id'
import { upload, type UploadOptions } from '@/core/request/upload'
import { unnested } from './unnested'

/** A file in the object store. */
export interface UploadResult {
  ossId?: Id | null
  url?: string | null
  fileName?: string | null
}

/** An uploaded file in a form. Most forms send its `ossId`, some its `url`. */
export interface Attachment {
  ossId: Id
  url: string
  name: string
  /** In bytes. Missing if unknown. */
  size?: number
}

export function uploadToObjectStorage(filePath: string, options?: UploadOptions): Promise<UploadResult | null> {
  return unnested<UploadResult>(upload('app/common/oss/upload', filePath, options))
}
