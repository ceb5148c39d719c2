import { dayText } from '@/core/format/days'

/**
 * The field `code` of all answers, and its main values. 200, 401 and 403 mean the same as SUCCESS, UNAUTH and FORBIDDEN.
 * `ERR` lists more error codes.
 */
export const CODE = { FIELD: 'code', SUCCESS: 1, FAIL: 0, UNAUTH: -1, FORBIDDEN: -2 } as const

export function isWriteMethod(method?: string): boolean {
  return /^(post|put|delete|patch)$/i.test(method ?? '')
}

/** Whether a retry may help: the network failed, and the message names no client error (4xx). */
export function shouldRetry(failure?: { errMsg?: string }): boolean {
  if (!failure) return true
  const text = failure.errMsg ?? ''
  return /timeout|fail|network|abort/i.test(text) && !/(^|\D)4\d\d(\D|$)/.test(text)
}

/** Fields that are texts although they consist of digits, such as phone numbers and codes. */
const TEXTS_OF_DIGITS = /([pP]hone|[nN]umber|Code|No|^content)$/

/** Fields that hold a time. `serverTime` stays a number, since the app calculates with it. */
const TIMES = /^(?!serverTime$).*([tT]ime|Date|At|Until|Deadline|[sS]tart|[eE]nd|From|To)$/

/**
 * Gives all answers the same format. Phone numbers and codes that come as numbers become texts. Times in milliseconds
 * become texts such as "2026-12-31 04:30:00". null is removed from lists of records.
 */
export function normalizeResponse<T>(answer: T): T {
  if (!answer || typeof answer !== 'object') return answer
  if (Array.isArray(answer)) {
    // Lists of texts or numbers keep their null values, because indexes matter there: `urls[1]` may belong to `ids[1]`.
    const holdsRecords = answer.every((row) => typeof row === 'object')
    return (holdsRecords ? answer.filter((row) => row !== null) : answer).map(normalizeResponse) as T
  }
  const fields = Object.entries(answer).map(([name, value]) => [
    name,
    typeof value === 'number' ? normalizeNumber(name, value) : normalizeResponse(value),
  ])
  return Object.fromEntries(fields) as T
}

function normalizeNumber(name: string, value: number): number | string {
  if (TEXTS_OF_DIGITS.test(name)) return String(value)
  return value > 1e12 && TIMES.test(name) ? timeText(new Date(value)) : value
}

/** 2026-12-31 04:30:00; just 2026-12-31 for midnight, which stands for a whole day. */
function timeText(date: Date): string {
  return `${dayText(date)} ${date.toTimeString().slice(0, 8)}`.replace(' 00:00:00', '')
}
