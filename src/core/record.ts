import { onScopeDispose, reactive } from 'vue'
import { refusalText } from '@/core/request'
import { createRequestTicket } from '@/core/ticket'

export interface LoadedRecord<T, Known = never> {
  /** The newest answer. It stays while it is asked for anew, and when that fails. */
  readonly value: T | null
  /** What the user has seen of it before, such as a row of a list. Gone with the first answer. */
  readonly known: Known | null
  /** "there" without a value: the back end knows no such record. */
  readonly state: 'loading' | 'failed' | 'there'
  /** What the back end said when it refused; '' when it could not be reached. */
  readonly refusal: string
  load(): Promise<void>
}

/** What a detail page is about. The newest load wins, and none rejects: what went wrong stands in `state`. */
export function useRecord<T, Known = never>(
  fetchRecord: () => Promise<T | null>,
  known: Known | null = null,
): LoadedRecord<T, Known> {
  const record = reactive({ value: null, known, state: 'loading', refusal: '', load }) as LoadedRecord<T, Known>
  const loads = createRequestTicket()
  onScopeDispose(loads.invalidate)

  /** Those who ask in one breath, such as a picker and the list beside it, share one request. */
  let justBegun: Promise<void> | undefined

  function load() {
    if (!justBegun) queueMicrotask(() => (justBegun = undefined))
    return (justBegun ??= loadAnew())
  }

  async function loadAnew() {
    const ticket = loads.begin()
    Object.assign(record, { state: 'loading' })
    const outcome = await fetchRecord().then((value) => ({ value, known: null, state: 'there' }), failureOf)
    if (loads.isCurrent(ticket)) Object.assign(record, outcome)
  }

  return record
}

function failureOf(error: unknown) {
  console.warn('[record] 加载失败：', error)
  return { state: 'failed', refusal: refusalText(error, '') }
}
