import { sessionHeaders } from '@/core/request'
import { hideLoading, loading, toast } from '@/core/ui'
import { config } from '@/env/config'
import { openDocument } from '@/platform/documents'
import { download } from '@/platform/transfers'

/**
 * Downloads a PDF that only the signed-in user may read and opens it. The path begins with "/app/". Settles when it
 * is open; reports every failure itself.
 */
export async function openAuthorizedPdf(path: string, refusedText = '下载失败，请稍后重试'): Promise<void> {
  const url = config.app_url + path
  loading('生成中…')
  const answer = await download({ url, header: sessionHeaders(url) })
    .catch(() => null)
    .finally(hideLoading)

  if (!answer) return toast('下载失败')
  const isPdf = answer.statusCode === 200 && !answer.header['content-type']?.includes('json') // else an error's envelope
  if (!isPdf) return toast(refusedText)
  await openDocument(answer.tempFilePath, 'pdf').catch(() => toast('打开失败，请重试'))
}
