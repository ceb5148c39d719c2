import { computed, onScopeDispose, reactive, shallowRef, watch } from 'vue'
import { failureOf, reasonInPlace } from '@/core/request/request'
import { dataEpoch } from '@/core/session/session'
import { whileOnTop } from '@/core/page/top-page'
import { createRequestTicket } from '@/core/request/request-ticket'
import { askAcrossWrites, writeCount } from '@/core/request/write-tracker'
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
  /** The back end does not show it. */
  readonly isRefused: boolean
  /** After a failure, what the back end has said; '' when it could not be reached. Whoever asks shows it. */
  reason(): string
  load(): Promise<void>
}

/** What a detail page is about. The newest load wins, and none rejects: what went wrong stands in `state`. */
export function useRecord<T, Known = never>(
  fetchRecord: () => Promise<T | null>,
  known: Known | null = null,
): LoadedRecord<T, Known> {
  const failure = shallowRef<unknown>()
  const record = reactive({
    value: null,
    last: null,
    known,
    state: 'loading',
    isRefused: computed(() => failureOf(failure.value).isRefusal),
    reason: () => reasonInPlace(failure.value),
    load,
  }) as LoadedRecord<T, Known>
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
    const isHere = whileOnTop()
    const isWanted = () => loads.isCurrent(ticket) && isHere()
    Object.assign(record, { state: 'loading' })
    try {
      const value = await (record.value ? askAcrossWrites(fetchRecord, isWanted) : fetchRecord())
      if (!loads.isCurrent(ticket)) return
      failure.value = undefined
      Object.assign(record, { value, last: value ?? record.last, known: null, state: 'there' })
    } catch (error) {
      console.warn('[record] 加载失败：', error)
      if (!loads.isCurrent(ticket)) return
      failure.value = error
      Object.assign(record, { state: 'failed', ...(record.isRefused && { value: null, known: null }) })
    }
  }

  return record
}

/**
 * For what a page tells: others may have changed it when its reader comes back. While he has seen nothing yet, he goes on
 * waiting for the first answer, unless something was written since it was asked for. Where that one is lost, as with an
 * app that was out of sight, it is asked for again.
 */
export function usePageRecord<T, Known = never>(
  fetchRecord: () => Promise<T | null>,
  known: Known | null = null,
): LoadedRecord<T, Known> {
  let writes = NaN
  let answer: Promise<T | null>
  const record = useRecord(() => {
    writes = writeCount()
    return (answer = fetchRecord())
  }, known)
  const loadLost = () => void (record.state === 'failed' && record.load())
  onPageReturn(() => {
    const isComing = !record.value && record.state === 'loading' && writes === writeCount()
    if (isComing) answer.catch(loadLost)
    else void record.load()
  })
  return record
}

/** For a page record that tells something of its reader. Below another page it waits until he comes back. */
export function onNewSession(load: () => unknown): void {
  const isHere = whileOnTop()
  watch(dataEpoch, () => isHere() && load())
}
