import { computed, onScopeDispose, reactive, shallowRef, watch } from 'vue'
import { markTopPage } from '@/core/page/top-page'
import { failureOf, inlineErrorText } from '@/core/request/request'
import { createRequestTicket } from '@/core/request/request-ticket'
import { fetchFresh, writeCount } from '@/core/request/write-tracker'
import { dataEpoch } from '@/core/session/data-epoch'
import { onPageReturn } from '@/platform/pages'

export interface LoadedRecord<T, Preview = never> {
  /** The record as last loaded. It stays while it is loaded again, even if that fails. After a refusal it is null. */
  readonly value: T | null
  /** The last value that was not null. Open sheets use it, so that typed values stay when the record is gone. */
  readonly lastValue: T | null
  /** What is known before the record has loaded, such as the tapped row. null after the first answer. */
  readonly preview: Preview | null
  /** If this is 'loaded' and `value` is null, the back end has no such record. */
  readonly state: 'loading' | 'failed' | 'loaded'
  /** The back end refused to show the record. */
  readonly isRefused: boolean
  /**
   * The back end's error message after a failure; '' if none came. Show it on the page, since calling this suppresses
   * the toast with the same message.
   */
  errorText(): string
  load(): Promise<void>
}

/**
 * A record of the back end, such as the order on a detail page. `load` fetches it. The newest call wins. No call
 * rejects: after a failure, `state` is 'failed'.
 */
export function useRecord<T, Preview = never>(
  fetchRecord: () => Promise<T | null>,
  preview: Preview | null = null,
): LoadedRecord<T, Preview> {
  const failure = shallowRef<unknown>()
  const record = reactive({
    value: null,
    lastValue: null,
    preview,
    state: 'loading',
    isRefused: computed(() => failureOf(failure.value).isRefusal),
    errorText: () => inlineErrorText(failure.value),
    load,
  }) as LoadedRecord<T, Preview>
  const loads = createRequestTicket()
  onScopeDispose(loads.invalidate)

  /** Calls in the same tick share one request, such as those of a picker and the list beside it. */
  let currentLoad: Promise<void> | undefined

  function load() {
    if (!currentLoad) queueMicrotask(() => (currentLoad = undefined))
    return (currentLoad ??= fetchNow())
  }

  async function fetchNow() {
    const ticket = loads.begin()
    const isHere = markTopPage()
    const isWanted = () => loads.isCurrent(ticket) && isHere()
    Object.assign(record, { state: 'loading' })
    try {
      const value = await (record.value ? fetchFresh(fetchRecord, isWanted) : fetchRecord())
      if (!loads.isCurrent(ticket)) return
      failure.value = undefined
      Object.assign(record, { value, lastValue: value ?? record.lastValue, preview: null, state: 'loaded' })
    } catch (error) {
      console.warn('[record] 加载失败：', error)
      if (!loads.isCurrent(ticket)) return
      failure.value = error
      Object.assign(record, { state: 'failed', ...(record.isRefused && { value: null, preview: null }) })
    }
  }

  return record
}

/**
 * A `useRecord` that loads again each time the user comes back to the page, because others may have changed the record.
 *
 * If the first load is still running at that moment, it continues, unless something was written meanwhile. If it then
 * fails, it is tried once more: phones cut the connections of apps in the background.
 */
export function usePageRecord<T, Preview = never>(
  fetchRecord: () => Promise<T | null>,
  preview: Preview | null = null,
): LoadedRecord<T, Preview> {
  let writes = NaN
  let answer: Promise<T | null>
  const record = useRecord(() => {
    writes = writeCount()
    return (answer = fetchRecord())
  }, preview)
  const retryIfFailed = () => void (record.state === 'failed' && record.load())
  onPageReturn(() => {
    const isComing = !record.value && record.state === 'loading' && writes === writeCount()
    if (isComing) answer.catch(retryIfFailed)
    else void record.load()
  })
  return record
}

/**
 * For a `usePageRecord` that contains something about the user: calls `load` when the user or the company has changed.
 * On a covered page it does nothing, since such a record loads again when the user comes back.
 */
export function onNewSession(load: () => unknown): void {
  const isHere = markTopPage()
  watch(dataEpoch, () => isHere() && load())
}
