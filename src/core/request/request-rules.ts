import { dayText } from '@/core/format/days'

/** What an envelope's `code` says. */
export const CODE = { FIELD: 'code', SUCCESS: 1, FAIL: 0, UNAUTH: -1, FORBIDDEN: -2 } as const

export function isWriteMethod(method?: string): boolean {
  return /^(post|put|delete|patch)$/i.test(method ?? '')
}

/** Whether another try may help: the network failed, and no client error (4xx) is named. */
export function shouldRetry(failure?: { errMsg?: string }): boolean {
  if (!failure) return true
  const text = failure.errMsg ?? ''
  return /timeout|fail|network|abort/i.test(text) && !/(^|\D)4\d\d(\D|$)/.test(text)
}

/** What is told by digits, but is nothing to reckon with. */
const TEXTS_OF_DIGITS = /([pP]hone|[nN]umber|Code|No|^content)$/

/** What tells a time, but for that of the back end's clock: with this one the app reckons. */
const TIMES = /^(?!serverTime$).*([tT]ime|Date|At|Until|Deadline|[sS]tart|[eE]nd|From|To)$/

/**
 * Phone numbers and codes may come as numbers, times in milliseconds, and records with holes between them: here they
 * become what all expect.
 */
export function normalized<T>(answer: T): T {
  if (!answer || typeof answer !== 'object') return answer
  if (Array.isArray(answer)) {
    const holdsRecords = answer.every((row) => typeof row === 'object') // else a place may belong to that of another list
    return (holdsRecords ? answer.filter((row) => row !== null) : answer).map(normalized) as T
  }
  const fields = Object.entries(answer).map(([name, value]) => [
    name,
    typeof value === 'number' ? normalNumber(name, value) : normalized(value),
  ])
  return Object.fromEntries(fields) as T
}

function normalNumber(name: string, value: number): number | string {
  if (TEXTS_OF_DIGITS.test(name)) return String(value)
  return value > 1e12 && TIMES.test(name) ? timeText(new Date(value)) : value
}

/** 2026-12-31 04:30:00, or 2026-12-31 for a day */
function timeText(date: Date): string {
  return `${dayText(date)} ${date.toTimeString().slice(0, 8)}`.replace(' 00:00:00', '')
}
