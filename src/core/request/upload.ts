/*
 * Sends one file to the back end and returns the `data` of its answer. It shares the review check,
 * the headers and the envelope check with `request`, but ignores the HTTP status, never retries
 * and has no option to silence its error messages.
 */
import { markSession, readStoredToken } from '@/core/session/current-user'
import { isBlockedByReview } from '@/core/session/onboarding-status'
import { config } from '@/env/config'
import type { PlatformFailure } from '@/platform/failure'
import type { HttpResponse } from '@/platform/http'
import { showProgress } from '@/platform/messages'
import { upload as sendFile } from '@/platform/transfers'
import { apiUrl, identityHeaders, refuseWhilePending, type ResponseEnvelope, whileLoading } from './request'
import { checkEnvelope, showErrorToast, showNetworkError } from './request-failures'

export interface UploadOptions {
  /** The name of the form field that holds the file. Default: 'file'. */
  name?: string
  formData?: Record<string, string>
  /**
   * Default: true. false also turns off the progress reports.
   */
  loading?: boolean
  skipAuditCheck?: boolean
}

export async function upload<T>(
  path: string,
  filePath: string,
  { name = 'file', formData, loading = true, skipAuditCheck = false }: UploadOptions = {},
): Promise<T> {
  // Throws while the review lasts; if the new check finds it over, the upload goes on.
  if (!skipAuditCheck && isBlockedByReview(path)) await refuseWhilePending(true)

  // Must be read before the transfer, since the user may change while it runs.
  const token = readStoredToken()
  const isSameSession = markSession()
  let answer: HttpResponse
  try {
    answer = await whileLoading(loading && '上传中', () =>
      sendFile({
        url: apiUrl(path),
        filePath,
        name,
        formData,
        header: identityHeaders(),
        timeout: config.uploadTimeout,
        onProgress: loading ? showProgress : undefined,
      }),
    )
  } catch (error) {
    showNetworkError(error as PlatformFailure, '上传超时，请检查网络后重试', '上传失败，请检查网络后重试')
    throw error
  }

  // Thrown whole, so `isAnswerLost` is true for it.
  if (typeof answer.data === 'string') {
    showErrorToast('上传响应异常')
    throw answer
  }
  const envelope = answer.data as ResponseEnvelope<T>
  if (checkEnvelope(envelope, { token, isSameSession, showError: true, isWrite: true })) throw envelope
  return envelope.data as T
}
