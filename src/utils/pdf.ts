import { config } from '@/env/config'
import { fetchFile, openFile } from './remote-file'

/**
 * Downloads a PDF that only the signed-in user may read, and opens it. `path` begins with "/app/". Resolves when the
 * PDF is open. Shows a message after a failure.
 */
export async function openAuthorizedPdf(path: string, refusedText?: string): Promise<void> {
  const file = await fetchFile(config.app_url + path, { loadingText: '生成中…', refusedText })
  if (file) await openFile(file, 'pdf')
}
