import type { LoadedRecord } from '@/core/data/use-record'
import { type Errand, forgetWrites, mayHaveArrived } from '@/core/request/errand'
import { isLoggedIn } from '@/core/session/current-user'
import { modal, toast } from '@/core/ui/feedback'

/**
 * Texts by label, such as `{ 单价: '￥0.56/斤' }`.
 *
 * The label '' is for a text that users never see, such as the revision or the time of a price. If only this text has
 * changed, the action goes on. But with `isDone`, a repeated attempt then gets a new idempotency key.
 */
export type Facts = Readonly<Record<string, string>>

/** Resolves to true if the user's action may go on. If not, the user has seen a message that says why. */
export type ChangeCheck = (errand: Errand) => Promise<boolean>

interface ChangeCheckOptions<T> {
  /** What is on screen, if that is not the loaded record. For instance, a row of a list. */
  shown?: T | null
  /** Why the action is no longer possible; '' if it still is. */
  whyNot?: (newest: T) => string
  /**
   * Whether the record already has what the user wants, such as their new price. After a lost answer, this is taken for
   * the user's own change, not for one by others. Without `isDone`, any obstacle from `whyNot` counts as their own.
   */
  isDone?: (newest: T) => boolean
  /**
   * For `isDone`, if the record has no revision that would be part of the facts: others may have set a value and the
   * former one again. So each repeated attempt gets a new idempotency key, unless the record has the user's value.
   */
  hasNoRevision?: boolean
}

/** Shows the user what has changed, one line for each fact. Returns whether anything has. `queued`: see `modal`. */
export function showChanges(before: Facts, now: Facts, queued = false): boolean {
  const changes = Object.entries(now).filter(([name, text]) => name && text !== (before[name] ?? ''))
  if (!changes.length) return false
  const content = changes.map(([name, text]) => `${name}：${before[name] || '—'} → ${text || '—'}`).join('\n')
  void modal({ title: '内容刚有变化，请核对', content, showCancel: false, confirmText: '知道了', queued })
  return true
}

/**
 * Keeps the user from agreeing to a price, or anything else, that the other side has just changed.
 *
 * Call this when the sheet or question opens: it remembers what the user sees at that moment, and ignores what is
 * loaded behind the sheet later. Call the returned function right before sending. It loads the record again, and
 * resolves to true if nothing has changed. Otherwise it shows the changes, and the user has to tap once more.
 *
 * `const changeCheck = createChangeCheck(order, dealFacts)`, and later
 * `if (await changeCheck(errand)) await confirmOrder(id, errand)`.
 *
 * If the answer to the user's last attempt was lost, that attempt may have changed the record. Pass `isDone` to
 * recognise this: then it doesn't count as a change. The same errand is sent again, and its answer tells what became of
 * it.
 */
export function createChangeCheck<T>(
  record: LoadedRecord<T, unknown>,
  factsOf: (value: T) => Facts,
  { shown = record.value, whyNot, isDone, hasNoRevision }: ChangeCheckOptions<T> = {},
): ChangeCheck {
  let seenFacts = shown && factsOf(shown)

  return async (errand) => {
    // After a lost answer, compares with what the user agreed to then. The page may have been refreshed since.
    if (mayHaveArrived(errand) && errand.about) seenFacts = JSON.parse(errand.about) as Facts
    const wasDone = record.value && isDone?.(record.value)
    do await record.load()
    while (record.state === 'loading') // a newer load has replaced this one and is still running
    const newest = record.state === 'failed' ? null : record.value
    if (newest && !seenFacts) {
      seenFacts = factsOf(newest)
      toast('内容刚加载完，请核对后再试')
      return false
    }
    if (!seenFacts || !newest) {
      // The failed request may have shown no message, or one that the sheet covers. If the session has expired, the
      // user already knows.
      if (isLoggedIn()) toast(whyNotChecked(record))
      return false
    }

    const obstacle = whyNot?.(newest)
    // The user's own unanswered attempt may have caused the obstacle. The same errand is sent again, and its answer
    // will tell.
    if (mayHaveArrived(errand) && (isDone ? isDone(newest) : obstacle)) return true
    if (obstacle) {
      toast(obstacle)
      return false
    }
    const currentFacts = factsOf(newest)
    const factsKey = JSON.stringify(currentFacts)
    // Others have changed the record since the last attempt, so this one needs a new idempotency key: for the old key,
    // the back end would only repeat its first answer.
    if (wasDone || hasNoRevision || (isDone && factsKey !== errand.about)) forgetWrites(errand)
    errand.about = factsKey
    if (!showChanges(seenFacts, currentFacts)) return true
    seenFacts = currentFacts
    errand.isOutdated = true
    return false
  }
}

function whyNotChecked({ state, errorText }: LoadedRecord<unknown, unknown>): string {
  return errorText() || (state === 'failed' ? '网络异常，没能核对最新内容，请重试' : '内容已不存在或无权查看')
}

/**
 * For the `send` of a form: rejects if the record has changed or can't be checked. The user has then seen a message.
 */
export async function assertUnchanged(changeCheck: ChangeCheck, errand: Errand): Promise<void> {
  if (!(await changeCheck(errand))) throw new Error('[change-check] not what the user has seen')
}
