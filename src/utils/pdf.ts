import { config } from '@/env/config'
import { fetchFile, openFile } from './remote-file'

/**
 * Downloads a PDF that only the signed-in user may read and opens it. The path begins with "/app/". Settles when it
 * is open; reports every failure itself.
 */
export async function openAuthorizedPdf(path: string, refusedText?: string): Promise<void> {
  const file = await fetchFile(config.app_url + path, { loadingText: '生成中…', refusedText })
  if (file) await openFile(file, 'pdf')
}
