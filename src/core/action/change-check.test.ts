/*
 * Runs the change check against real records, errands and a submit guard, and fakes the fetch, the
 * dialog host and the toast to see what the user would be told. Typically a test loads a record,
 * which is what the user sees, then lets the fetch answer something else and runs the check, which
 * loads again. An errand passed to `beginWrite` without an outcome stands for an attempt whose
 * answer was lost.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { useRecord } from '@/core/data/use-record'
import { createSubmitGuard } from '@/core/form/submit-guard'
import { beginWrite, createErrand, type Errand, mayHaveArrived } from '@/core/request/errand'
import { CANCELLED, registerDialogHost } from '@/core/ui/feedback'
import { setStored } from '@/platform/storage'
import { assertUnchanged, createChangeCheck } from './change-check'

interface Deal {
  price: string
  remark?: string
}

vi.spyOn(console, 'warn').mockReturnValue()
const toast = vi.hoisted(() => vi.fn())
vi.mock('@/platform/messages', () => ({ toast }))
const open = vi.fn(async () => CANCELLED)
beforeEach(() => {
  open.mockClear()
  toast.mockClear()
  // The check shows a toast about a failed load only if someone is logged in, so the tests need a
  // session.
  setStored('token', 'here')
  registerDialogHost({ open })
})

const fetchDeal = vi.fn<() => Promise<Deal | null>>()
/**
 * Call it after the test has set its lasting answer on `fetchDeal`: the one-time answer of ￥0.56
 * is used up by the first load, and the load inside the check then gets the lasting one.
 */
const check = async () => {
  const record = effectScope().run(() => useRecord(fetchDeal))!
  fetchDeal.mockResolvedValueOnce({ price: '￥0.56/斤' })
  await record.load()
  // The promise is wrapped in an object, so awaiting `check` doesn't wait for the answer, and a
  // test can start another load meanwhile.
  return { record, answer: createChangeCheck(record, ({ price }) => ({ 单价: price }))(createErrand()) }
}

// The remark isn't among the facts, so its change goes unnoticed. A record that is gone stops the
// action with a toast, not with the dialog of changes.
it.each([
  { now: { price: '￥0.56/斤', remark: '去外帮' }, goesOn: true },
  { now: { price: '￥0.55/斤' }, goesOn: false, changes: '单价：￥0.56/斤 → ￥0.55/斤' },
  { now: null, goesOn: false },
])('resolves to $goesOn if the record is now $now', async ({ now, goesOn, changes }) => {
  fetchDeal.mockReset().mockResolvedValue(now)
  const { record, answer } = await check()
  expect(await answer).toBe(goesOn)
  expect(record.value).toEqual(now)
  expect(open.mock.calls.length).toBe(changes ? 1 : 0)
  if (changes) expect(open).toHaveBeenCalledWith(expect.objectContaining({ content: changes }))
})

it.each([
  { error: { errMsg: 'request:fail' }, says: '网络异常，没能核对最新内容，请重试' },
  { error: { code: 500, msg: '订单已取消' }, says: '订单已取消' },
])('stops if the record fails to load, and says why: $says', async ({ error, says }) => {
  fetchDeal.mockReset().mockRejectedValue(error)
  const { answer } = await check()
  expect(await answer).toBe(false)
  expect(toast).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ title: says }))
})

it('stops once if the record has only just been loaded, since the user has not seen it', async () => {
  fetchDeal.mockReset().mockResolvedValue({ price: '￥0.56/斤' })
  const record = effectScope().run(() => useRecord(fetchDeal))!
  // Nothing is loaded yet, so there are no facts to remember. The first call takes them from its
  // own load and stops; the second compares with them and goes on.
  const changeCheck = createChangeCheck(record, ({ price }) => ({ 单价: price }))
  expect([await changeCheck(createErrand()), await changeCheck(createErrand())]).toEqual([false, true])
  expect(toast).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ title: '内容刚加载完，请核对后再试' }))
})

it('waits for the newest answer if another load has started meanwhile', async () => {
  fetchDeal.mockReset().mockResolvedValue({ price: '￥0.55/斤' })
  const { record, answer } = await check()
  void record.load()
  expect(await answer).toBe(false)
  expect(open).toHaveBeenCalledOnce()
})

it('makes a form send a new errand once the user has seen a new price, though the first answer was lost', async () => {
  fetchDeal.mockReset().mockResolvedValue({ price: '￥0.56/斤' })
  const record = effectScope().run(() => useRecord(fetchDeal))!
  await record.load()
  const check = createChangeCheck(record, ({ price }) => ({ 单价: price }))
  const { sendOnce } = createSubmitGuard({ safeToRepeat: true })
  const sent: Errand[] = []
  const submit = () =>
    sendOnce({ quantity: '1200' }, async (errand) => {
      await assertUnchanged(check, errand)
      sent.push(errand)
      beginWrite(errand, 'POST order', {})
      throw { errMsg: 'request:fail' }
    }).catch(() => {})

  await submit()
  await submit()
  fetchDeal.mockResolvedValue({ price: '￥0.40/斤' })
  await submit() // only shows the new price
  await submit()
  // Four submits give three entries: the third stops in `assertUnchanged` before the push. It also
  // marks the errand as outdated, so the fourth gets another one.
  expect(sent.map((errand) => errand === sent[0])).toEqual([true, true, false])
})

it('shows a new price after a restart, too, if the user sends again what they agreed to before', async () => {
  fetchDeal.mockReset().mockResolvedValue({ price: '￥0.40/斤' })
  const record = effectScope().run(() => useRecord(fetchDeal))!
  await record.load()
  // The page already shows ￥0.40, so a comparison with the screen would find nothing. For an
  // errand that may have arrived, the check compares with `about` instead, the ￥0.56 agreed to
  // before.
  const errand: Errand = { ...createErrand(), about: JSON.stringify({ 单价: '￥0.56/斤' }) }
  beginWrite(errand, 'POST order', {}) // gets no answer
  expect(await createChangeCheck(record, ({ price }) => ({ 单价: price }))(errand)).toBe(false)
  expect(open).toHaveBeenCalledWith(expect.objectContaining({ content: '单价：￥0.56/斤 → ￥0.40/斤' }))
})

describe('a price that both sides can set', () => {
  /** The user sends 0.65 and gets no answer. Then the record takes on each of `prices`, and the user tries again. */
  const checkAfter = async (...prices: [price: string, revision: number][]) => {
    const errand = createErrand({ sameValues: true })
    const record = effectScope().run(() => useRecord(fetchDeal))!
    const answerWith = ([price, remark]: [string, number]) =>
      fetchDeal.mockReset().mockResolvedValue({ price, remark: String(remark) })
    answerWith(['0.50', 1])
    await record.load()
    const check = createChangeCheck(record, ({ price, remark }) => ({ 单价: price, '': remark! }), {
      isDone: ({ price }) => price === '0.65',
      whyNot: ({ price }) => (price === '0.65' ? '新单价与当前价格相同' : ''),
    })
    await check(errand)
    beginWrite(errand, 'POST price', {}) // gets no answer
    for (const price of prices) {
      // Loads the previous answer before setting the next, so the last price is first seen by the
      // load inside the check. With 0.65 and then 0.50, the record holds 0.65 when the check
      // starts and 0.50 afterwards, which tells that the price was changed back.
      await record.load()
      answerWith(price)
    }
    // Read after the check, because the check forgets the earlier write when the attempt needs a
    // new key.
    return { goesOn: await check(errand), isRepeated: mayHaveArrived(errand) }
  }

  it.each<{ now: [string, number][]; goesOn: boolean; isRepeated: boolean }>([
    { now: [], goesOn: true, isRepeated: true },
    { now: [['0.65', 2]], goesOn: true, isRepeated: true }, // the lost attempt may have set it
    { now: [['0.50', 3]], goesOn: true, isRepeated: false }, // revision 3: the other side has set 0.50 again
    {
      // The user's 0.65 was loaded, and then 0.50 again: the other side has changed the price back.
      now: [
        ['0.65', 1],
        ['0.50', 1],
      ],
      goesOn: true,
      isRepeated: false,
    },
    { now: [['0.55', 3]], goesOn: false, isRepeated: false },
  ])('repeats the lost write after the new prices $now: $isRepeated', async ({ now, goesOn, isRepeated }) => {
    expect(await checkAfter(...now)).toEqual({ goesOn, isRepeated })
  })
})

it.each([
  { isDone: undefined, goesOn: true },
  { isDone: () => false, goesOn: false },
])("stops if the action isn't possible, unless the user's lost attempt may be why", async ({ isDone, goesOn }) => {
  fetchDeal.mockReset().mockResolvedValue({ price: '480' })
  const record = effectScope().run(() => useRecord(fetchDeal))!
  await record.load()
  // Without `isDone`, the obstacle counts as the user's own doing once an attempt may have
  // arrived. With an `isDone` that returns false, it is someone else's, and the check stops again.
  const check = createChangeCheck(record, () => ({}), { whyNot: () => '商户已取消这一单', isDone })
  const errand = createErrand()
  expect(await check(errand)).toBe(false)
  expect(toast).toHaveBeenCalledWith(expect.objectContaining({ title: '商户已取消这一单' }))
  beginWrite(errand, 'POST pay', {})
  expect(await check(errand)).toBe(goesOn)
})
