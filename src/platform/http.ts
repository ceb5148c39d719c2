import { failure } from './failure'
import { fileAt, keepFile } from './files'
import { withQuery } from './query'

export interface HttpRequest {
  url: string
  method: 'GET' | 'POST' | 'PUT' | 'DELETE' | 'PATCH'
  /** GET: becomes the query. Else the JSON body, as given. */
  data?: object
  header?: Record<string, string>
  timeout?: number
}

export interface HttpAnswer {
  statusCode: number
  /** The body, parsed when it is JSON, else its text. */
  data: unknown
  /** Names in lower case. */
  header: Record<string, string>
}

export interface DownloadAnswer {
  statusCode: number
  tempFilePath: string
  header: Record<string, string>
}

const DEFAULT_TIMEOUT = 60_000

/** Resolves for every HTTP answer, whatever its status. */
export function request({ url, method, data, header, timeout }: HttpRequest): Promise<HttpAnswer> {
  return method === 'GET'
    ? send('request', withQuery(url, data ?? {}), { method, headers: header }, timeout, readAnswer)
    : send('request', url, { method, headers: header, body: JSON.stringify(data) }, timeout, readAnswer)
}

/** Sends a file that the app has chosen, drawn or downloaded, as a form. */
export async function upload(options: {
  url: string
  filePath: string
  /** The form field of the file. */
  name: string
  formData?: Record<string, string>
  header?: Record<string, string>
  timeout?: number
  /** Told the percent that has left the phone. The native shells don't say it. */
  onProgress?: (percent: number) => void
}): Promise<HttpAnswer> {
  const body = new FormData()
  for (const [name, value] of Object.entries(options.formData ?? {})) body.append(name, value)
  body.append(options.name, fileAt(options.filePath))
  const init = { method: 'POST', headers: options.header, body }
  const transfer = options.onProgress && fetchTelling(options.onProgress)
  return send('upload', options.url, init, options.timeout, readAnswer, transfer)
}

/** The path of the file can be shown, opened and uploaded during this run. */
export function download(options: {
  url: string
  header?: Record<string, string>
  timeout?: number
  /** Told each whole percent, when the server names the length. */
  onProgress?: (percent: number) => void
}): Promise<DownloadAnswer> {
  const [name = 'download'] = /[^/?#]+(?=[?#]|$)/.exec(options.url) ?? []
  return send('download', options.url, { headers: options.header }, options.timeout, async (response) => ({
    ...headOf(response),
    tempFilePath: keepFile(await readContent(response, options.onProgress), name),
  }))
}

type Transfer = (url: string, init: RequestInit) => Promise<Response>

const FAILURE_WORDS: Record<string, string> = { TimeoutError: 'timeout', AbortError: 'abort' }

async function send<T>(
  action: string,
  url: string,
  init: RequestInit,
  timeout = DEFAULT_TIMEOUT,
  read: (response: Response) => Promise<T>,
  transfer: Transfer = fetch,
): Promise<T> {
  const controller = new AbortController()
  let timer: ReturnType<typeof setTimeout> | undefined
  // The native shells' fetch does not listen to the signal: the time-out must end the wait by itself.
  const late = new Promise<never>((_, reject) => {
    timer = setTimeout(() => {
      reject(new DOMException('', 'TimeoutError'))
      controller.abort()
    }, timeout)
  })
  try {
    const answer = transfer(url, { ...init, credentials: 'omit', signal: controller.signal }).then(read)
    return await Promise.race([answer, late])
  } catch (error) {
    throw failure(action, FAILURE_WORDS[(error as Error).name])
  } finally {
    clearTimeout(timer)
  }
}

/** Does for an upload what `fetch` does, and tells how much of it has left, which `fetch` cannot. */
function fetchTelling(onProgress: (percent: number) => void): Transfer {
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

const headOf = (response: Response) => ({
  statusCode: response.status,
  header: Object.fromEntries(response.headers),
})

async function readAnswer(response: Response): Promise<HttpAnswer> {
  const text = await response.text()
  return { ...headOf(response), data: parsed(text) }
}

function parsed(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}

function readContent(response: Response, onProgress?: (percent: number) => void): Promise<Blob> {
  const length = Number(response.headers.get('content-length'))
  if (!onProgress || !length || !response.body) return response.blob()

  let received = 0
  let told = -1
  const counter = new TransformStream<Uint8Array, Uint8Array>({
    transform(chunk, next) {
      received += chunk.length
      const percent = Math.min(100, Math.floor((received / length) * 100)) // a packed answer unpacks to more
      if (percent > told) onProgress((told = percent))
      next.enqueue(chunk)
    },
  })
  return new Response(response.body.pipeThrough(counter), { headers: response.headers }).blob()
}
