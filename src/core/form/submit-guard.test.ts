/*
 * Drives the submit guard through failed and repeated submissions, with a mocked action sheet in
 * place of the user. Typically a test gets an errand from `errandFor`, passes it to `send` with a
 * failing delivery, and then calls `errandFor` again: getting the same errand back means that the
 * guard continues the earlier submission. Each test creates its own guard, so remembered
 * submissions stay apart, but the action sheet mock is shared and its calls add up until it is
 * reset.
 */
import { expect, it, vi } from 'vitest'
import { beginWrite, type Errand } from '@/core/request/errand'
import { actionSheet } from '@/platform/action-sheet'
import { createSubmitGuard } from './submit-guard'

vi.mock('@/platform/action-sheet', () => ({ actionSheet: vi.fn() }))
vi.mock('@/platform/pages', () => ({ pageStack: () => [], push: vi.fn() }))

const LOST = { errMsg: 'request:fail' }
const REFUSED = { code: 0, msg: '请核对后再提交' }

/** Stands in for a write that fails: records it in the errand, as the request client does, and rejects. */
async function failing(errand: Errand, failure: object): Promise<never> {
  const write = beginWrite(errand, 'POST order', {})
  // Only a refusal settles the write. After a lost answer it stays begun but open, which is what
  // makes the submission unanswered.
  if (failure === REFUSED) write.fail()
  throw failure
}

// Other values need a new errand: its id is part of the request, and for a known id the back end would return the first
// result.
it.each([
  { after: 'an unanswered edit', failure: LOST, safeToRepeat: true, values: { rate: '6.2' }, isSame: true },
  { after: 'an unanswered edit', failure: LOST, safeToRepeat: true, values: { rate: '62' }, isSame: false },
  { after: 'a refusal', failure: REFUSED, safeToRepeat: false, values: { rate: '62' }, isSame: false },
])('sends $values after $after with the same errand: $isSame', async ({ failure, safeToRepeat, values, isSame }) => {
  const { errandFor, send } = createSubmitGuard({ safeToRepeat })
  const first = (await errandFor({ rate: '6.2' }))!
  await send(first, { rate: '6.2' }, () => failing(first, failure)).catch(() => {})
  // No choice is queued for the action sheet, so each row gets its errand without an answer from
  // the user.
  const next = await errandFor(values)
  expect(next!.id === first.id).toBe(isSame)
})

it('asks before it sends changed values if the first of two writes has succeeded', async () => {
  const { errandFor, send } = createSubmitGuard({})
  const errand = (await errandFor({ weight: '210' }))!
  const deliver = async () => {
    // The first write is recorded as successful before the 401 ends the delivery, so the
    // submission fails as a whole although part of it has arrived.
    beginWrite(errand, 'POST order', {}).succeed({ id: 1 })
    throw { code: 401 }
  }
  await send(errand, { weight: '210' }, deliver).catch(() => {})
  expect(await errandFor({ weight: '210' })).toBe(errand)
  await errandFor({ weight: '240' })
  // A single call in all shows that repeating 210 raised no question and that only the change to
  // 240 did.
  expect(actionSheet).toHaveBeenCalledOnce()
})

it('offers to submit the same values again if the user has been shown a new price since they were sent', async () => {
  const { errandFor, send } = createSubmitGuard({})
  const errand = (await errandFor({ weight: '210' }))!
  await send(errand, { weight: '210' }, () => failing(errand, LOST)).catch(() => {})
  errand.isOutdated = true
  // The reset drops the calls counted in earlier tests. Without `whereToCheck` the sheet has one
  // item, so index 0 means submitting again.
  vi.mocked(actionSheet).mockReset().mockResolvedValueOnce(0)
  expect(await errandFor({ weight: '210' })).not.toBe(errand)
  expect(actionSheet).toHaveBeenCalledWith(expect.objectContaining({ items: ['没有找到，重新提交'] }))
})

it('still warns about a lost answer after the user has gone to check, and offers to submit again', async () => {
  const { errandFor, send, unconfirmedText } = createSubmitGuard({
    whereToCheck: ['我的订单', '/pages-trade/order/list'],
  })
  const errand = (await errandFor({ weight: '210' }))!
  await send(errand, { weight: '210' }, () => failing(errand, LOST)).catch(() => {})
  // With `whereToCheck`, index 0 is going to check and index 1 is submitting. The two queued
  // answers serve the next two calls of `errandFor`.
  vi.mocked(actionSheet).mockReset().mockResolvedValueOnce(0).mockResolvedValueOnce(1)
  // Going to check yields no errand, so there is nothing to send yet.
  expect(await errandFor({ weight: '240' })).toBeUndefined()
  expect(unconfirmedText()).toContain('可能已经成功，可在「我的订单」核对')
  const second = (await errandFor({ weight: '240' }))!
  expect(second).not.toBe(errand)
  await send(second, { weight: '240' }, () => failing(second, LOST)).catch(() => {})
  await errandFor({ weight: '260' }) // the user has not checked yet whether the second one arrived
  const offered = vi.mocked(actionSheet).mock.calls.map(([{ items }]) => items[1])
  // The wording 没有找到 appears only once the user has gone to check. The second lost answer starts
  // this over, so the third question offers 这是另一份 again.
  expect(offered).toEqual(['这是另一份，提交', '没有找到，重新提交', '这是另一份，提交'])
})

it('remembers an unanswered submission after another one was refused', async () => {
  const { errandFor, send, unconfirmedText } = createSubmitGuard({})
  const errand = (await errandFor({ weight: '210' }))!
  await send(errand, { weight: '210' }, () => failing(errand, LOST)).catch(() => {})
  vi.mocked(actionSheet).mockResolvedValueOnce(0)
  const other = (await errandFor({ weight: '240' }))!
  await send(other, { weight: '240' }, () => failing(other, REFUSED)).catch(() => {})
  expect(unconfirmedText()).not.toBe('')
  // The refusal of 240 leaves the lost 210 remembered, so the same values still get their first
  // errand.
  expect(await errandFor({ weight: '210' })).toBe(errand)
})

it('warns about no lost answer if nothing was sent', async () => {
  const { errandFor, send, unconfirmedText } = createSubmitGuard({})
  const errand = (await errandFor({ weight: '210' }))!
  // The error is the same as for a lost answer, but no write was begun in the errand, so there is
  // nothing that could have arrived.
  await send(errand, { weight: '210' }, () => Promise.reject(LOST)).catch(() => {})
  expect(unconfirmedText()).toBe('')
})

it.each([
  { clock: 14, isSame: true },
  { clock: 16, isSame: false },
  { clock: -60, isSame: false }, // the clock was wrong and has been corrected
])('uses the same errand $clock minutes later: $isSame', async ({ clock, isSame }) => {
  vi.useFakeTimers()
  const { errandFor, send } = createSubmitGuard({ safeToRepeat: true })
  const errand = (await errandFor({}))!
  await send(errand, {}, () => failing(errand, LOST)).catch(() => {})
  // Moves only the clock. At -60 the elapsed time is negative, which a mere upper limit between 14
  // and 16 minutes would accept.
  vi.setSystemTime(Date.now() + clock * 60_000)
  expect((await errandFor({})) === errand).toBe(isSame)
  vi.useRealTimers()
})

it('reports a form as received, not as a success, if an earlier answer was lost', async () => {
  const { errandFor, send, successTextFor } = createSubmitGuard({ whereToCheck: ['我的订单'] })
  const errand = (await errandFor({}))!
  await send(errand, {}, () => failing(errand, LOST)).catch(() => {})
  await send(errand, {}, async () => beginWrite(errand, 'POST order', {}).succeed(null))
  expect(successTextFor('已下单')).toBe('提交已收到，请在「我的订单」看当前状态')
  // The errand before this one has succeeded, so this submission starts without a lost answer and
  // gets the plain success text.
  await send((await errandFor({}))!, {}, async () => {})
  expect(successTextFor('已下单')).toBe('已下单')
})
