/*
 * Drives `useRecord` and `usePageRecord` with a fetch function whose promises are settled by hand,
 * so that each test decides the order of answers, writes and returns to the page. `open` builds
 * the record and collects one entry in `answers` per request: the length counts the requests sent,
 * and `answers[1]` settles the second.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { createApp, effectScope } from 'vue'
import { trackWrite } from '@/core/request/write-tracker'
import { createFrame, pageFrameKey, emitPageEvent } from '@/platform/pages/frame'
import { usePageRecord, useRecord } from './use-record'

vi.spyOn(console, 'warn').mockReturnValue()

function open(preview: string, use = useRecord<string, string>) {
  const answers: { resolve(value: string | null): void; reject(error: object): void }[] = []
  const fetchRecord = () => new Promise<string | null>((resolve, reject) => answers.push({ resolve, reject }))
  const page = createFrame('/pages/index/index')
  const app = createApp({}).provide(pageFrameKey, page)
  // `runWithContext` makes the provided frame available to `inject` without a component. The
  // effect scope gives the `onScopeDispose` in `useRecord` something to register with.
  const record = app.runWithContext(() => effectScope().run(() => use(fetchRecord, preview))!)
  return { answers, record, show: () => emitPageEvent(page, 'show') }
}

it('takes the newest answer, whichever comes last', async () => {
  const { answers, record } = open('row')
  const loads = [record.load(), record.load()]
  // Lets the queued microtask clear `currentLoad`. Without this, the third call would share the
  // first request, too, and `answers[1]` would not exist.
  await Promise.resolve()
  loads.push(record.load())
  expect(answers).toHaveLength(2) // calls in the same tick share a request
  expect(record).toMatchObject({ preview: 'row', value: null, state: 'loading' })
  answers[1]!.resolve('new')
  answers[0]!.resolve('old')
  await Promise.all(loads)
  expect(record).toMatchObject({ preview: null, value: 'new', state: 'loaded' })
})

// The first two errors share code 500 and differ only in `msg`, so the code alone doesn't make a
// refusal. The third has no `msg`, hence the '' from `errorText`.
it.each([
  { error: { code: 500, msg: '订单已删除' }, isRefused: true },
  { error: { code: 500, msg: '系统繁忙，请稍后再试' }, isRefused: false },
  { error: { errMsg: 'request:fail' }, isRefused: false },
])('removes the record only after a refusal: $error', async ({ error, isRefused }) => {
  const { answers, record } = open('row')
  const failing = record.load()
  answers[0]!.reject(error)
  await failing
  expect(record).toMatchObject({ preview: isRefused ? null : 'row', state: 'failed', isRefused })
  expect(record.errorText()).toBe(error.msg ?? '')

  const loading = record.load()
  answers[1]!.resolve('order')
  await loading
  const failingLater = record.load()
  answers[2]!.reject(error)
  await failingLater
  expect(record).toMatchObject({ value: isRefused ? null : 'order', lastValue: 'order', preview: null, isRefused })
})

it('is empty if the back end has no such record', async () => {
  const { answers, record } = open('row')
  const loading = record.load()
  answers[0]!.resolve(null)
  await loading
  expect(record).toMatchObject({ preview: null, value: null, state: 'loaded' })
})

it('sends no second request when the user comes back during the first load, unless something was written', async () => {
  const { answers, record, show } = open('row', usePageRecord)
  const loading = record.load()
  show()
  // Ends the tick in which calls of `load` share a request. Otherwise a `load` from the next
  // `show` would join the first one, and the count of 1 would prove nothing.
  await Promise.resolve()
  show()
  expect(answers).toHaveLength(1)
  trackWrite(Promise.resolve())
  show()
  expect(answers).toHaveLength(2)
  answers[0]!.resolve('old')
  await loading
  expect(record.value).toBeNull()
  answers[1]!.resolve('new')
  await vi.waitFor(() => expect(record.value).toBe('new'))
  show()
  expect(answers).toHaveLength(3)
})

it('repeats the first load once if that fails after the user has come back', async () => {
  const { answers, record, show } = open('row', usePageRecord)
  // Nothing has been requested yet: `writes` is still NaN, which equals no count, so this `show`
  // sends the first request and the `load` below joins it.
  show()
  void record.load()
  show()
  answers[0]!.reject({ errMsg: 'request:fail' })
  await vi.waitFor(() => expect(answers).toHaveLength(2))
  answers[1]!.reject({ errMsg: 'request:fail' })
  await vi.waitFor(() => expect(record.state).toBe('failed'))
  // The retry is attached only by a `show` during a running first load. None came during the
  // second request, so its failure ends there.
  expect(answers).toHaveLength(2)
})

describe('a request that was running during a write', () => {
  beforeEach(() => vi.useFakeTimers())
  afterEach(() => vi.useRealTimers())
  const settled = () => vi.advanceTimersByTimeAsync(0)

  /** A record that has loaded once, and is loading again. */
  async function openLoading() {
    const { answers, record } = open('row')
    void record.load()
    trackWrite(Promise.resolve()) // a write during the first load does not cause a second one
    answers[0]!.resolve('first')
    await settled()
    void record.load()
    return { answers, record }
  }

  it.each([
    { end: 'the answer to the write', isAnswered: true, ms: 0 },
    { end: 'two seconds', isAnswered: false, ms: 2000 },
  ])('is repeated once after $end', async ({ isAnswered, ms }) => {
    const { answers, record } = await openLoading()
    let answerWrite = () => {}
    trackWrite(new Promise<void>((resolve) => (answerWrite = resolve)))
    answers[1]!.resolve('from before the write')
    await settled()
    // The answer is dropped, and the repeat waits for the write to settle or for the two seconds
    // to pass.
    expect([record.value, answers.length]).toEqual(['first', 2])

    if (isAnswered) answerWrite()
    await vi.advanceTimersByTimeAsync(ms)
    trackWrite(Promise.resolve()) // a write during the repeated request does not cause a third one
    answers[2]!.resolve('second')
    await settled()
    expect([record.value, record.state, answers.length]).toEqual(['second', 'loaded', 3])
    answerWrite()
  })

  it('is ignored if a newer load has started, as after each action', async () => {
    const { answers, record } = await openLoading()
    trackWrite(Promise.resolve())
    void record.load()
    answers[1]!.resolve('from before the write')
    answers[2]!.resolve('second')
    await settled()
    // Three requests, not four: the newer ticket makes `isWanted` false for the outdated one, so
    // it isn't repeated.
    expect([record.value, answers.length]).toEqual(['second', 3])
  })
})
