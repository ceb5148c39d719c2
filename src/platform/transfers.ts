import { fileAt, keepFile } from './files'
import { headOf, type HttpResponse, readResponse, send, type Transfer } from './http'
import { decode } from './query'
import { platform } from './shell'

export interface DownloadResponse {
  statusCode: number
  tempFilePath: string
  header: Record<string, string>
}

/** Uploads a file as `multipart/form-data`. `filePath` is a path from `keepFile`. */
export async function upload(options: {
  url: string
  filePath: string
  /** The form field of the file. */
  name: string
  formData?: Record<string, string>
  header?: Record<string, string>
  timeout?: number
  /** Called with the percentage that has been sent. The native shells don't report it. */
  onProgress?: (percent: number) => void
}): Promise<HttpResponse> {
  const body = new FormData()
  for (const [name, value] of Object.entries(options.formData ?? {})) body.append(name, value)
  const file = fileAt(options.filePath)
  body.append(options.name, file, platform === 'android' ? byteByByte(file.name) : file.name)
  const init = { method: 'POST', headers: options.header, body }
  const transfer = options.onProgress && progressTransfer(options.onProgress)
  return send('upload', options.url, init, options.timeout, readResponse, transfer)
}

/**
 * Android's shell sends only the low byte of each character of a file's name, which ruins Chinese names. So each byte
 * becomes a character of its own.
 */
function byteByByte(name: string): string {
  return String.fromCharCode(...new TextEncoder().encode(name))
}

/** Downloads a file and holds it in memory until the page on top closes, see `keepFile`. */
export function download(options: {
  url: string
  header?: Record<string, string>
  timeout?: number
}): Promise<DownloadResponse> {
  const [encoded = 'download'] = /[^/?#]+(?=[?#]|$)/.exec(options.url) ?? []
  const name = decode(encoded).replaceAll('/', '-') // a slash would lead to another folder of the phone
  return send('download', options.url, { headers: options.header }, options.timeout, async (response) => ({
    ...headOf(response),
    tempFilePath: keepFile(await response.blob(), name),
  }))
}

/** Does what `fetch` does for an upload, and also reports the progress, which `fetch` can't. */
function progressTransfer(onProgress: (percent: number) => void): Transfer {
  return (url, { headers, body, signal }) =>
    new Promise((resolve, reject) => {
      const transfer = new XMLHttpRequest()
      transfer.open('POST', url)
      new Headers(headers).forEach((value, name) => transfer.setRequestHeader(name, value))
      transfer.upload.onprogress = ({ loaded, total }) => onProgress(Math.floor((loaded / total) * 100))
      transfer.onload = () => {
        const lines = transfer.getAllResponseHeaders().matchAll(/^(.+?): (.*)$/gm)
        const header = [...lines].map(([, name, value]) => [name, value] as [string, string])
        resolve(new Response(transfer.responseText || null, { status: transfer.status, headers: header }))
      }
      transfer.onerror = reject
      signal?.addEventListener('abort', () => transfer.abort())
      transfer.send(body as FormData)
    })
}
