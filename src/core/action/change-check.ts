import { type Errand, forgetWrites, isInDoubt } from '@/core/request/errand'
import type { LoadedRecord } from '@/core/data/use-record'
import { isLoggedIn } from '@/core/session/session'
import { modal, toast } from '@/core/ui/feedback'

/** By what the user calls them. What stands under '' is compared and not told: the revision of a price, or its time. */
type Facts = Readonly<Record<string, string>>

/** Whether all is still as the user has seen it. If not, or when that could not be found out, he has been told. */
export type Look = (errand: Errand) => Promise<boolean>

interface LookOptions<T> {
  /** What he sees where nothing was loaded yet, as over a list. */
  shown?: T | null
  /** Why the step can't be taken any more; '' while it can. */
  whyNot?: (newest: T) => string
  /** For what the other side may set anew, too: whether the record shows just what he asks for. */
  isDone?: (newest: T) => boolean
}

/** Tells the user what has changed, a line for each, and answers whether anything has. `waits`: see `modal`. */
export function tellChanges(before: Facts, now: Facts, waits = false): boolean {
  const changes = Object.entries(now).filter(([name, text]) => name && text !== (before[name] ?? ''))
  if (!changes.length) return false
  const content = changes.map(([name, text]) => `${name}：${before[name] || '—'} → ${text || '—'}`).join('\n')
  void modal({ title: '内容刚有变化，请核对', content, showCancel: false, confirmText: '知道了', waits })
  return true
}

/**
 * For somebody about to agree to a price that the other side can change. Taken when he is asked, it keeps what he has
 * seen until then: what is loaded behind an open sheet or question, he has not. Called before he binds himself, it reads
 * the record again and answers whether all is still so. Else he is told what has changed, and taps once more:
 * `const look = secondLookAt(order, dealFacts)`, and later `if (await look(errand)) await confirmOrder(id, errand)`.
 *
 * What his own unanswered attempt may have done is no news: the same errand goes out again, and its answer tells. What
 * others have set anew since is set over by another write.
 */
export function secondLookAt<T>(
  record: LoadedRecord<T, unknown>,
  factsOf: (value: T) => Facts,
  { shown = record.value, whyNot, isDone }: LookOptions<T> = {},
): Look {
  let seen = shown && factsOf(shown)

  return async (errand) => {
    const wasDone = record.value && isDone?.(record.value)
    do await record.load()
    while (record.state === 'loading') // overtaken by another load, whose answer is not here yet
    const newest = record.state === 'failed' ? null : record.value
    if (!seen || !newest) {
      // The request itself may have been silent, and a sheet may lie over the notice. Who is to sign in has been told.
      if (isLoggedIn()) toast(whyUnseen(record))
      return false
    }

    const obstacle = whyNot?.(newest)
    if (isInDoubt(errand) && (obstacle || isDone?.(newest))) return true
    if (obstacle) {
      toast(obstacle)
      return false
    }
    const now = factsOf(newest)
    const about = JSON.stringify(now)
    if (wasDone || (isDone && about !== errand.about)) forgetWrites(errand)
    errand.about = about
    if (!tellChanges(seen, now)) return true
    seen = now
    return false
  }
}

function whyUnseen({ state, reason }: LoadedRecord<unknown, unknown>): string {
  return reason() || (state === 'failed' ? '网络异常，没能核对最新内容，请重试' : '内容已不存在或无权查看')
}

/** For the `send` of a form: rejects once the user has been told of a change, or why nothing can be seen. */
export async function assureSeen(look: Look, errand: Errand): Promise<void> {
  if (!(await look(errand))) throw new Error('[second-look] not what the user has seen')
}
