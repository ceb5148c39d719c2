import { onScopeDispose, reactive } from 'vue'
import type { ResponseEnvelope } from '@/core/request'
import { createRequestTicket } from '@/core/ticket'

export interface LoadedRecord<T> {
  /** Stays on screen while it is asked for anew, and when that fails. */
  readonly value: T | null
  /** "there" without a value: the back end knows no such record. */
  readonly state: 'loading' | 'failed' | 'there'
  /** What the back end said when it refused; '' when it could not be reached. */
  readonly refusal: string
  load(): Promise<void>
}

/**
 * What a detail page is about. The newest load wins, and none rejects: what went wrong stands in `state`.
 * `known` is there at once, until the first answer has come.
 */
export function useRecord<T>(fetchRecord: () => Promise<T | null>, known: T | null = null): LoadedRecord<T> {
  const record = reactive({ value: known, state: 'loading', refusal: '', load }) as LoadedRecord<T>
  const loads = createRequestTicket()
  onScopeDispose(loads.invalidate)

  async function load() {
    const ticket = loads.begin()
    Object.assign(record, { state: 'loading' })
    const outcome = await fetchRecord().then((value) => ({ value, state: 'there' }), failureOf)
    if (loads.isCurrent(ticket)) Object.assign(record, outcome)
  }

  return record
}

function failureOf(error: Partial<ResponseEnvelope>) {
  console.warn('[record] 加载失败：', error)
  return { state: 'failed', refusal: error.msg ?? '' }
}
