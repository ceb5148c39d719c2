/*
 * Exercises `useRecord` by holding back its requests and settling them by hand. `open` returns the
 * record together with the settlers of its requests, in the order they went out, so a test chooses
 * which answer arrives first. Each test then checks what the record holds once the `load()`
 * promises have resolved, which they do even after a failure.
 */
import { expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { useRecord } from './record'

vi.spyOn(console, 'warn').mockReturnValue()

function open(known: string) {
  const answers: { resolve(value: string | null): void; reject(error: object): void }[] = []
  const fetchRecord = () => new Promise<string | null>((resolve, reject) => answers.push({ resolve, reject }))
  // `useRecord` registers an `onScopeDispose`, so it runs inside a scope. That scope is never
  // stopped, which keeps the tickets of pending loads valid.
  return { answers, record: effectScope().run(() => useRecord(fetchRecord, known))! }
}

it('takes the newest answer, whichever comes last', async () => {
  const { answers, record } = open('row')
  const loads = [record.load(), record.load()]
  // The first `load()` queued a microtask that drops the shared promise. It runs before this await
  // continues, so the third call sends a second request.
  await Promise.resolve()
  loads.push(record.load())
  expect(answers).toHaveLength(2) // those who asked in one breath share a request
  expect(record).toMatchObject({ known: 'row', value: null, state: 'loading' })
  answers[1]!.resolve('new')
  // This answer belongs to the older ticket, so its outcome is discarded although it comes last.
  answers[0]!.resolve('old')
  await Promise.all(loads)
  expect(record).toMatchObject({ known: null, value: 'new', state: 'there' })
})

it.each([
  { error: { code: 500, msg: '订单已删除' }, isRefused: true },
  { error: { code: 500, msg: '系统繁忙，请稍后再试' }, isRefused: false },
  { error: { errMsg: 'request:fail' }, isRefused: false },
])('ends with a refusal, and with nothing else: $error', async ({ error, isRefused }) => {
  const { answers, record } = open('row')
  const failing = record.load()
  answers[0]!.reject(error)
  await failing
  expect(record).toMatchObject({ known: isRefused ? null : 'row', state: 'failed', isRefused })
  expect(record.reason()).toBe(error.msg ?? '')

  const loading = record.load()
  answers[1]!.resolve('order')
  await loading
  const failingLater = record.load()
  answers[2]!.reject(error)
  await failingLater
  // A refusal clears `value` but leaves `last` alone; other failures touch neither.
  expect(record).toMatchObject({ value: isRefused ? null : 'order', last: 'order', known: null, isRefused })
})

it('is gone once the back end knows no such record', async () => {
  const { answers, record } = open('row')
  const loading = record.load()
  answers[0]!.resolve(null)
  await loading
  expect(record).toMatchObject({ known: null, value: null, state: 'there' })
})
