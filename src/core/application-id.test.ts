/*
 * Sends applications that are lost, refused or answered through one `underOneId` and looks at the
 * names they went out under. Each made name carries the subject and a running number, so that a
 * kept name and a new one can be told apart. All steps share that counter and the open
 * application, and so depend on their order.
 */
import { expect, it, vi } from 'vitest'
import { setStored } from '@/platform/storage'
import { underOneId } from './application-id'

it('keeps its name until the back end has answered, for one subject of one company', async () => {
  let made = 0
  const apply = underOneId((subject) => `${subject}-${++made}`)
  const sent: string[] = []
  const send = (outcome: unknown) => (requestId: string) => {
    sent.push(requestId)
    return outcome ? Promise.reject(outcome) : Promise.resolve(null)
  }
  const lost = { errMsg: 'request:fail timeout' }
  const expired = { code: 401 }
  const refused = { code: 500, msg: '额度不足' }

  // The 401 keeps a-1 open, and the refusal that follows ends it: the next try is a-2. The first
  // answer to b-3 ends that as well, so the last one is b-4.
  for (const [subject, outcome] of [
    ['a', lost],
    ['a', expired],
    ['a', refused],
    ['a', lost],
    ['b', lost],
    ['b', null],
    ['b', null],
  ] as const) {
    await apply(subject, send(outcome)).catch(() => {})
  }
  expect(sent).toEqual(['a-1', 'a-1', 'a-1', 'a-2', 'b-3', 'b-3', 'b-4'])

  await apply('c', send(lost)).catch(() => {})
  // User and company are part of what an application is about, so 'c' gets a new name here though
  // its answer was lost.
  setStored('userInfo', { userId: 102, tenantCode: '100201' })
  await apply('c', send(null))
  expect(sent.slice(-2)).toEqual(['c-5', 'c-6'])

  // a repayment that has arrived, and that the bank could not collect
  vi.useFakeTimers({ toFake: ['Date'] })
  // Only `Date` is faked, so promises settle as usual. One hour is more than `KEY_LIFE_MS`.
  await apply('d', send(lost)).catch(() => {})
  vi.setSystemTime(Date.now() + 3_600_000)
  await apply('d', send(null))
  vi.useRealTimers()
  expect(sent.slice(-2)).toEqual(['d-7', 'd-8'])
})
