import { onScopeDispose, reactive } from 'vue'
import { isUnauthorized, refusalText, showingRefusal } from '@/core/request'
import { isRefusal } from '@/core/request-rules'
import { createRequestTicket } from '@/core/ticket'
import type { HttpAnswer } from '@/platform/http'
import { onPageReturn } from '@/platform/pages'

export interface LoadedRecord<T, Known = never> {
  /** The newest answer. It stays while it is asked for anew, and when that fails; a refusal ends it. */
  readonly value: T | null
  /** What was there last, for a sheet that is still open when the record is gone: it holds what was typed. */
  readonly last: T | null
  /** What the user has seen of it before, such as a row of a list. Gone with the first answer. */
  readonly known: Known | null
  /** "there" without a value: the back end knows no such record. */
  readonly state: 'loading' | 'failed' | 'there'
  /** Why the back end does not show it; '' when it could not be reached, or was busy. */
  readonly refusal: string
  load(): Promise<void>
  /** For what shows a refusal in the place of the record: loads it, and from then on no message tells that besides. */
  show(): Promise<void>
}

/** What a detail page is about. The newest load wins, and none rejects: what went wrong stands in `state`. */
export function useRecord<T, Known = never>(
  fetchRecord: () => Promise<T | null>,
  known: Known | null = null,
): LoadedRecord<T, Known> {
  const record = reactive({
    value: null,
    last: null,
    known,
    state: 'loading',
    refusal: '',
    load,
    show,
  }) as LoadedRecord<T, Known>
  const loads = createRequestTicket()
  onScopeDispose(loads.invalidate)

  /** Those who ask in one breath, such as a picker and the list beside it, share one request. */
  let justBegun: Promise<void> | undefined

  function load() {
    if (!justBegun) queueMicrotask(() => (justBegun = undefined))
    return (justBegun ??= loadAnew())
  }

  let isShown = false

  function show() {
    isShown = true
    return load()
  }

  async function loadAnew() {
    const ticket = loads.begin()
    Object.assign(record, { state: 'loading' })
    const outcome = await showingRefusal(isShown, fetchRecord).then(
      (value) => ({ value, last: value ?? record.last, known: null, state: 'there', refusal: '' }),
      failureOf,
    )
    if (loads.isCurrent(ticket)) Object.assign(record, outcome)
  }

  return record
}

/** For what a page tells: others may have changed it when its reader comes back. */
export function usePageRecord<T, Known = never>(
  fetchRecord: () => Promise<T | null>,
  known: Known | null = null,
): LoadedRecord<T, Known> {
  const record = useRecord(fetchRecord, known)
  onPageReturn(record.load)
  return record
}

function failureOf(error: unknown) {
  console.warn('[record] 加载失败：', error)
  const { statusCode = 0 } = error as Partial<HttpAnswer>
  const refusal = isUnauthorized(error) || statusCode >= 500 ? '' : refusalText(error, '')
  return isRefusal(refusal) ? { state: 'failed', refusal, value: null, known: null } : { state: 'failed', refusal: '' }
}
