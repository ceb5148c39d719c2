import { isRecord } from './dates'

/** The error message for a record that doesn't exist. */
export const UNKNOWN_RECORD = '记录不存在'

/**
 * Makes an answer as incomplete and irregular as a real back end may send it. The same request always gets the same
 * answer.
 *
 * - Empty values are null, and each list of records ends with an extra null.
 * - Every other record of a list has its numbers as text. The others have phone numbers and codes as numbers.
 * - About half of the lists come without their total.
 * - A request for a record that doesn't exist is refused.
 */
export async function sparseAnswer({ method, url }: Request, response: Response): Promise<Response> {
  if (!response.headers.get('Content-Type')?.includes('json')) return response
  const envelope = await response.clone().json()
  if (envelope.code !== 200) return response
  const { pathname, search, searchParams } = new URL(url)
  const isOneRecord = searchParams.has('id') || /\/\d+$/.test(pathname)
  if (method === 'GET' && envelope.data === null && isOneRecord) {
    return Response.json({ code: 500, msg: UNKNOWN_RECORD })
  }
  const wantsTotal = searchParams.get('pageSize') === '1'
  if (isOdd(pathname) && !wantsTotal) {
    for (const holder of [envelope, envelope.data]) if (holder?.list || holder?.rows) delete holder.total
  }
  return Response.json({ ...(sparse(envelope, isOdd(pathname + search)) as object), code: 200 })
}

function sparse(value: unknown, asText: boolean, name = ''): unknown {
  if (typeof value === 'number') return asText ? String(value) : value
  if (Array.isArray(value)) {
    const rows = value.map((one, index) => sparse(one, isRecord(one) ? index % 2 === 1 : asText))
    if (isRecord(value[0])) rows.push(null)
    return value.length ? rows : null
  }
  if (typeof value === 'string') return !asText && isNumber(value, name) ? Number(value) : value || null
  if (!isRecord(value)) return value
  return Object.fromEntries(Object.entries(value).map(([field, own]) => [field, sparse(own, asText, field)]))
}

function isNumber(text: string, name: string): boolean {
  return /phone|code|no$/i.test(name) && /^[1-9]\d{0,14}$/.test(text)
}

/** True for about half of all URLs, and always for the same ones. */
function isOdd(address: string): boolean {
  return [...address].reduce((sum, letter) => sum + letter.charCodeAt(0), 0) % 2 === 1
}
