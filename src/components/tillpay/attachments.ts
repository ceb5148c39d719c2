import type { QualificationFile } from '@/api/tillpay-qualifications'
import type { Attachment } from '@/api/uploads'

/** The files of a record or order, as `tillpay-file-picker` takes them. */
export function attachmentsOf(files: readonly QualificationFile[] | null | undefined): readonly Attachment[] {
  return (files ?? []).map(({ id, fileUrl, fileName, fileSize }) => {
    return { ossId: String(id), url: fileUrl ?? '', name: fileName ?? '', size: fileSize ?? undefined }
  })
}
