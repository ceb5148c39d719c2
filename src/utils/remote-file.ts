import { sessionHeaders } from '@/core/request/request'
import { hideLoading, loading, toast } from '@/core/ui/feedback'
import { openDocument } from '@/platform/documents'
import { download } from '@/platform/transfers'

/**
 * Downloads a file and returns its path. Requests to the back end carry the user's session. Shows a message and returns
 * '' after a failure.
 */
export async function fetchFile(
  url: string,
  { loadingText = '加载中', refusedText = '下载失败，请稍后重试' } = {},
): Promise<string> {
  loading(loadingText)
  const answer = await download({ url, header: sessionHeaders(url) })
    .catch(() => null)
    .finally(hideLoading)
  // If the answer is JSON, it is an error from the back end.
  const isFile = answer?.statusCode === 200 && !answer.header['content-type']?.includes('json')
  if (isFile) return answer.tempFilePath
  toast(answer ? refusedText : '下载失败')
  return ''
}

/** Opens a downloaded file in the phone's viewer. Shows a message if that fails. */
export function openFile(path: string, type: string): Promise<void> {
  return openDocument(path, type).catch(() => toast('打开失败，请重试'))
}
