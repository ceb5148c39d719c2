/*
 * Taps buttons through `useAction` with faked messages and checks which errand each tap sends. The
 * list of unanswered actions belongs to the module, not to one `useAction`, so it outlives a tap
 * and even a test. `tap` acts on the current `order`; tests replace that object to play a refresh
 * or a change of the record, and `errands` keeps what was sent.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { beginWrite, type Errand } from '@/core/request/errand'
import { useAction } from './use-action'

const ui = vi.hoisted(() => ({
  confirm: vi.fn(),
  hideLoading: vi.fn(),
  loading: vi.fn(),
  modal: vi.fn(),
  toast: vi.fn(),
  toastOk: vi.fn(),
}))
vi.mock('@/core/ui/feedback', () => ui)
vi.mock('@/platform/hasty-taps', () => ({ skipTapsDuring: async (refreshing: unknown) => refreshing }))
vi.mock('@/platform/pages', () => ({ pageStack: () => [], push: vi.fn() }))

const LOST = { errMsg: 'request:fail' }
const REFUSED = { code: 0, msg: '库存不足' }

let order = { id: 9401, status: 1, weight: 500 }
const refresh = vi.fn()
const errands: Errand[] = []

/** Taps a button. With `failure`, its request fails. */
function tap(failure?: object, label = '提交') {
  // With a new `useAction` for each tap, a lost errand can only be found again through the
  // module's list.
  const act = useAction(refresh)
  return act({
    record: order,
    send: async (errand) => {
      errands.push(errand)
      const write = beginWrite(errand, 'POST order', {})
      if (failure === REFUSED) write.fail()
      if (failure) throw failure
    },
    success: `${label}成功`,
  })
}

beforeEach(() => {
  vi.clearAllMocks()
  ui.confirm.mockResolvedValue(true)
  errands.length = 0
  // A new id gives each test its own fingerprint and record key, so actions left unanswered by an
  // earlier test don't match.
  order = { ...order, id: order.id + 1 }
})

it.each([
  { between: 'a lost answer', failure: LOST, isSame: true },
  { between: 'a refusal', failure: REFUSED, isSame: false },
  { between: 'a success', failure: undefined, isSame: false },
])('uses the same errand for the next tap after $between: $isSame', async ({ failure, isSame }) => {
  await tap(failure)
  expect(refresh).toHaveBeenCalledOnce()
  await tap()
  expect(errands[0] === errands[1]).toBe(isSame)
})

it('uses a new errand after the record was rejected and corrected', async () => {
  await tap(LOST)
  // The weight is part of the fingerprint: 500 and 110 give different ones, so the lost action
  // isn't found.
  order = { ...order, weight: 110 }
  await tap()
  expect(errands[0]).not.toBe(errands[1])
})

it('uses a new errand once a later action has undone the first one, though the record looks the same', async () => {
  await tap(LOST, '下架')
  order = { ...order, status: 2 }
  // Sending this drops the lost 下架 from the list, because both have the same record key. The third
  // tap has the fingerprint of the first, but finds nothing to repeat.
  await tap(undefined, '上架')
  order = { ...order, status: 1 }
  await tap(undefined, '下架')
  expect(ui.toastOk).toHaveBeenLastCalledWith('下架成功')
  expect(errands[0]).not.toBe(errands[2])
})

it('uses a new errand once the opposite action was sent, though both answers were lost', async () => {
  await tap(LOST, '下架')
  order = { ...order, status: 2 }
  await tap(LOST, '上架')
  order = { ...order, status: 1 }
  await tap(undefined, '下架')
  expect(errands[0]).not.toBe(errands[2])
})

it('uses the same errand if only the view count of the record has changed', async () => {
  await tap(LOST)
  order = Object.assign({ ...order }, { viewCount: 12 })
  await tap()
  expect(errands[0]).toBe(errands[1])
})

it('does not call a repeated action a success: more may have happened since', async () => {
  await tap(LOST)
  await tap()
  expect(ui.toastOk).not.toHaveBeenCalled()
  expect(ui.toast).toHaveBeenCalledWith('操作已收到，请看当前状态')
})

it('does not refresh if a success closes the page, and ignores taps until then', async () => {
  const act = useAction(refresh)
  const send = vi.fn(async () => {})
  // Taps again while the first action is still leaving: the tap resolves to false, and `send`
  // isn't called a second time.
  const leave = async () => expect(await act({ record: order, send })).toBe(false)
  expect(await act({ record: order, send, leave })).toBe(true)
  expect(send).toHaveBeenCalledOnce()
  expect(refresh).not.toHaveBeenCalled()

  send.mockRejectedValueOnce(REFUSED)
  expect(await act({ record: order, send, leave })).toBe(false)
  expect(refresh).toHaveBeenCalledOnce()
})

it('accepts another tap after the success message has failed', async () => {
  const act = useAction(refresh)
  const success = () => {
    // Thrown after the request, outside the `catch` of `run`. Only the `finally` of the returned
    // function makes the buttons work again.
    throw new Error('the answer lacks its number')
  }
  await expect(act({ record: order, send: async () => {}, success })).rejects.toThrow()
  expect(await act({ record: order, send: async () => {} })).toBe(true)
})

it('counts an action as not sent if the check before it has failed', async () => {
  const act = useAction(refresh)
  const failing = async () => {
    throw LOST
  }
  // Has the same record and success message as the `tap` below, so a stored action would be
  // repeated there and bring the neutral toast in place of `toastOk`.
  await act({ record: order, changeCheck: failing, send: async () => {}, success: '提交成功' })
  await tap()
  expect(ui.toastOk).toHaveBeenCalledWith('提交成功')
})

it('uses a new errand once the user has been shown a new price, though the record looks the same', async () => {
  await tap(LOST)
  errands[0]!.isOutdated = true
  await tap()
  expect(errands[0]).not.toBe(errands[1])
})

it('asks before another action after a lost answer, but not for other records or after a refresh', async () => {
  ui.confirm.mockResolvedValue(false)
  await tap(LOST)
  // The object is the same but the message differs, so the user is asked about the lost action
  // first. Their no counts as a failure, which refreshes the page without sending.
  expect(await tap(undefined, '作废')).toBe(false)
  expect(errands).toHaveLength(1)

  const lost = order
  order = { ...order, id: 1 }
  expect(await tap(undefined, '作废')).toBe(true)
  order = { ...lost }
  expect(await tap(undefined, '作废')).toBe(true)
  expect(ui.confirm).toHaveBeenCalledOnce()
})
