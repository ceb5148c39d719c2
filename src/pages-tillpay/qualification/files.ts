/*
 * Decides how an attachment opens: a file whose address is among the collected pictures goes to
 * the image preview, any other to openAttachment.
 */
import type { FarmerQualification, QualificationFile } from '@/api/tillpay-qualifications'
import { safeImageUrl } from '@/core/format/safe-urls'
import { previewImages } from '@/platform/media'
import { attachmentType, isPicture, openAttachment } from '@/utils/attachment'

/** Opens a file. From a picture, the user can swipe to all other pictures of these qualifications. */
export async function openFile(file: QualificationFile, qualifications: readonly FarmerQualification[]): Promise<void> {
  const { fileUrl, fileName } = file
  if (!fileUrl) return
  const pictures = picturesOf(qualifications)
  // The list holds the addresses that safeImageUrl returned, so a picture is previewed only if its
  // own address came through unchanged.
  if (pictures.includes(fileUrl)) await previewImages(pictures, fileUrl)
  else await openAttachment(fileUrl, fileName ?? '')
}

function picturesOf(qualifications: readonly FarmerQualification[]): string[] {
  return qualifications
    .flatMap(({ files }) => files ?? [])
    .filter(({ fileUrl, fileName }) => isPicture(attachmentType(fileUrl ?? '', fileName ?? '')))
    .map(({ fileUrl }) => safeImageUrl(fileUrl))
    .filter(Boolean)
}
