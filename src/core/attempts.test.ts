/*
 * Checks when words that are sent again run under the errand of the first try, and when the user
 * is asked before. Each test takes an errand for its words, lets `send` fail, and asks `errandFor`
 * again: the same object or id means that the back end would see one write, not two.
 */
import { expect, it, vi } from 'vitest'
import { actionSheet } from '@/platform/action-sheet'
import { createAttempts } from './attempts'
import { beginWrite } from './errand'

// Without an answer from the sheet or a real page stack, the tests only see whether the user was
// asked.
vi.mock('@/platform/action-sheet', () => ({ actionSheet: vi.fn() }))
vi.mock('@/platform/pages', () => ({ pageStack: () => [], push: vi.fn() }))

const LOST = { errMsg: 'request:fail' }
const REFUSED = { code: 0, msg: '请核对后再提交' }

/** The back end knows a write by the errand's name, too: under the old one it would answer the first result. */
it.each([
  { after: 'a lost edit', failure: LOST, isEdit: true, words: { rate: '6.2' }, isSame: true },
  { after: 'a lost edit', failure: LOST, isEdit: true, words: { rate: '62' }, isSame: false },
  { after: 'a refusal', failure: REFUSED, isEdit: false, words: { rate: '62' }, isSame: false },
])('$words after $after: the same errand is $isSame', async ({ failure, isEdit, words, isSame }) => {
  // Neither new errand needs a question: an edit makes nothing besides, and after the refusal
  // nothing is in doubt.
  const { errandFor, send } = createAttempts({ isEdit })
  const first = (await errandFor({ rate: '6.2' }))!
  await send(first, { rate: '6.2' }, () => Promise.reject(failure)).catch(() => {})
  const next = await errandFor(words)
  expect(next!.id === first.id).toBe(isSame)
})

it('asks before other words, too, when the first of two writes was done', async () => {
  const { errandFor, send } = createAttempts({})
  const errand = (await errandFor({ weight: '210' }))!
  const deliver = async () => {
    // The 401 alone would not count as lost. The answer kept in `errand.writes` is what leaves the
    // attempt in doubt.
    beginWrite(errand, 'POST order', {}).succeed({ id: 1 })
    throw { code: 401 }
  }
  await send(errand, { weight: '210' }, deliver).catch(() => {})
  expect(await errandFor({ weight: '210' })).toBe(errand)
  await errandFor({ weight: '240' })
  // The mock is shared by the tests above, none of which may ask.
  expect(actionSheet).toHaveBeenCalledOnce()
})

it('takes for the same what its user calls so, though what it is based on has changed', async () => {
  const { errandFor, send, recognise } = createAttempts({})
  const errand = (await errandFor({ counted: '20', booked: 30 }))!
  await send(errand, { counted: '20', booked: 30 }, () => Promise.reject(LOST)).catch(() => {})
  // Takes over `booked: 20`, but not the password, which was not among the words sent. A field
  // that was not sent is not compared later, so another password still gives the same errand.
  recognise({ counted: '20', booked: 20, password: '123456' })
  expect(await errandFor({ counted: '20', booked: 20, password: '654321' })).toBe(errand)
})
