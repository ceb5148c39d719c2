import { createErrand, type Errand, isInDoubt, isRemembered, wasRepeated } from '@/core/request/errand'
import { copyOf, isAlike } from '@/core/format/deep-equal'
import { actionSheet } from '@/platform/action-sheet'
import { push } from '@/platform/pages'
import type { PageUrl } from '@/routes'

/** A submission that may or may not have arrived. */
export interface Attempt {
  errand: Errand
  /** The values that were sent. Undefined once the user has discarded them. */
  words?: object
  /** The user has opened the page that shows whether it arrived. */
  hasLooked?: boolean
}

export interface AttemptOptions {
  /**
   * Where the user can check whether a submission arrived, such as `['我的订单', '/pages-trade/order/list']`. Without a
   * page: on the current one. null: nowhere.
   */
  seenIn?: readonly [name: string, page?: PageUrl] | null
  /**
   * For edits, payments and the like: sending the form twice creates nothing new. So the user is never asked whether
   * this is a second submission.
   */
  repeatAddsNothing?: boolean
}

/**
 * Keeps a form from being submitted twice by mistake. If the user sends the same values again, they go out with the
 * same errand, and the back end handles them once. Other values after a lost answer may create a second record, so the
 * user is asked first.
 *
 * `last` is an unanswered attempt that was stored with a draft.
 */
export function createAttempts({ seenIn, repeatAddsNothing }: AttemptOptions, last?: Attempt) {
  const [name, page] = seenIn ?? []
  const doubt = `上次提交没有收到结果，可能已经成功${name ? `，可在「${name}」核对` : ''}。`
  /** The errand that was answered last. */
  let done: Errand | undefined

  /**
   * The errand for the next submission: the last one again for a retry, otherwise a new one. Undefined if the user
   * cancels, or goes to check first.
   */
  async function errandFor(words: object): Promise<Errand | undefined> {
    if (!last) return createErrand(true)
    const { errand, words: former, hasLooked } = last
    const isSame = former && isAlike({ ...words, ...former }, words)
    if (isSame && isRemembered(errand)) return errand
    if (repeatAddsNothing || !isInDoubt(errand)) return createErrand(true)

    const looking = page ? [`去「${name}」核对`] : []
    const goingOn = isSame || hasLooked ? '没有找到，重新提交' : '这是另一份，提交'
    const choice = await actionSheet({ title: `${doubt}再提交会多出一份。`, items: [...looking, goingOn] })
    if (choice === looking.length) return createErrand(true)
    if (choice === null) return undefined
    last = { ...last, hasLooked: true }
    return void push(page!)
  }

  async function send<T>(errand: Errand, words: object, deliver: () => Promise<T>): Promise<T> {
    last = { errand, words }
    const answer = await deliver()
    last = undefined
    done = errand
    return answer
  }

  const lostText = () => (last && (last.words || last.hasLooked) && isInDoubt(last.errand) ? doubt : '')

  return {
    /** For a user who leaves the form or comes back: warns that the last submission may have arrived; '' if not. */
    lostText,
    errandFor,
    send,
    /** `errandFor` and `send` in one, for attempts with `repeatAddsNothing`: these never ask the user anything. */
    async take<T>(words: object, deliver: (errand: Errand) => Promise<T>): Promise<T> {
      const errand = (await errandFor(words))!
      return send(errand, words, () => deliver(errand))
    },
    /**
     * The message to show after a success. If the submission was sent more than once, the answer may be an old one.
     * Then the message only says that it was received, and where to see the current state.
     */
    receipt(success: string): string {
      if (!success || !done || !wasRepeated(done)) return success
      return name ? `提交已收到，请在「${name}」看当前状态` : '提交已收到，请看当前状态'
    },
    /** Discards the values, but remembers that they may have arrived. */
    giveUp: () => (last = last && isInDoubt(last.errand) ? { errand: last.errand } : undefined),
    forget: () => (last = undefined),
    /**
     * The user says that a restored form is the same submission as before. Its current values then count as those that
     * were sent, since some may have been loaded again.
     */
    recognise(words: object): void {
      if (!last?.words) return
      const present: Record<string, unknown> = copyOf({ ...last.words, ...words })
      last = { ...last, words: Object.fromEntries(Object.keys(last.words).map((field) => [field, present[field]])) }
    },
    /** The values that were sent without getting an answer. */
    lostWords: () => (last && isInDoubt(last.errand) ? last.words : undefined),
    /** Continues with an earlier attempt, such as one that was stored with a draft. */
    resume: (former?: Attempt) => (last = former),
    /**
     * What to store on the phone. Leaves out the fields in `secrets`, and request bodies that may contain them.
     * Undefined if nothing is in doubt.
     */
    toKeep(secrets: readonly string[] = []): Attempt | undefined {
      if (!last || !isInDoubt(last.errand)) return undefined
      if (!secrets.length) return last
      const { words, errand } = last
      const writes = Object.entries(errand.writes).map(([name, { body: _, ...write }]) => [name, write])
      return {
        words: words && Object.fromEntries(Object.entries(words).filter(([field]) => !secrets.includes(field))),
        errand: { ...errand, writes: Object.fromEntries(writes) },
      }
    },
  }
}

export type Attempts = ReturnType<typeof createAttempts>
