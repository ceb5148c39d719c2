import { deepEqual } from '@/core/format/deep-equal'
import { createErrand, type Errand, mayHaveArrived, areKeysValid, wasRepeated } from '@/core/request/errand'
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

export interface SubmitGuardOptions {
  /**
   * Where the user can check whether a submission arrived, such as `['我的订单', '/pages-trade/order/list']`. Without a
   * page: on the current one. null: there is no such place.
   */
  whereToCheck?: readonly [name: string, page?: PageUrl] | null
  /**
   * For edits, payments and the like: sending the form twice creates nothing new. So the user is never asked whether
   * this is a second submission.
   */
  safeToRepeat?: boolean
}

/**
 * Keeps a form from being submitted twice by mistake. If the user soon sends the same values again, they go out with
 * the same errand, and the back end handles them once. Anything else that is sent after a lost answer may create a
 * second record, so the user is asked first.
 *
 * `unconfirmed` is an unanswered attempt that was stored with a draft.
 */
export function createSubmitGuard({ whereToCheck, safeToRepeat }: SubmitGuardOptions, unconfirmed?: Attempt) {
  const [name, page] = whereToCheck ?? []
  const doubt = `上次提交没有收到结果，可能已经成功${name ? `，可在「${name}」核对` : ''}。`
  let lastAnswered: Errand | undefined
  /** The unanswered attempt before the one that is being sent. If the new one is refused, this is still in doubt. */
  let former: Attempt | undefined
  const attemptInDoubt = () => [unconfirmed, former].find((attempt) => attempt && mayHaveArrived(attempt.errand))

  /**
   * The errand for the next submission: the last one again for a retry, otherwise a new one. Undefined if the user
   * cancels, or goes to check first.
   */
  async function errandFor(values: object): Promise<Errand | undefined> {
    if (!unconfirmed) return createErrand({ sameValues: true })
    const { errand, words: sentValues, hasLooked } = unconfirmed
    const isSame = sentValues && deepEqual({ ...values, ...sentValues }, values)
    if (isSame && !errand.isOutdated && areKeysValid(errand)) return errand
    if (safeToRepeat || !mayHaveArrived(errand)) return createErrand({ sameValues: true })

    const lookItems = page ? [`去「${name}」核对`] : []
    const sendItem = isSame || hasLooked ? '没有找到，重新提交' : '这是另一份，提交'
    const choice = await actionSheet({ title: `${doubt}再提交会多出一份。`, items: [...lookItems, sendItem] })
    if (choice === lookItems.length) return createErrand({ sameValues: true })
    if (choice === null) return undefined
    unconfirmed = { ...unconfirmed, hasLooked: true }
    return void push(page!)
  }

  async function send<T>(errand: Errand, values: object, deliver: () => Promise<T>): Promise<T> {
    former = unconfirmed
    unconfirmed = { errand, words: values }
    try {
      const answer = await deliver()
      unconfirmed = undefined
      lastAnswered = errand
      return answer
    } catch (error) {
      unconfirmed = attemptInDoubt() ?? unconfirmed
      throw error
    } finally {
      former = undefined
    }
  }

  const unconfirmedText = () =>
    unconfirmed && (unconfirmed.words || unconfirmed.hasLooked) && mayHaveArrived(unconfirmed.errand) ? doubt : ''

  return {
    /**
     * Warns that the last submission may have arrived; '' if there is no such doubt. Shown when the user leaves the
     * form or comes back to it.
     */
    unconfirmedText,
    errandFor,
    send,
    /** `errandFor` and `send` in one, for guards with `safeToRepeat`, which never ask the user anything. */
    async sendOnce<T>(values: object, deliver: (errand: Errand) => Promise<T>): Promise<T> {
      const errand = (await errandFor(values))!
      return send(errand, values, () => deliver(errand))
    },
    /**
     * The message to show after a success. If the submission was sent more than once, the answer may be an old one.
     * Then the message only says that it was received, and where to see the current state.
     */
    successTextFor(success: string): string {
      if (!success || !lastAnswered || !wasRepeated(lastAnswered)) return success
      return name ? `提交已收到，请在「${name}」看当前状态` : '提交已收到，请看当前状态'
    },
    /** Discards the values, but remembers that they may have arrived. */
    giveUp: () =>
      (unconfirmed = unconfirmed && mayHaveArrived(unconfirmed.errand) ? { errand: unconfirmed.errand } : undefined),
    forget: () => (unconfirmed = undefined),
    /** The values that were sent without getting an answer. */
    unconfirmedValues: () => (unconfirmed && mayHaveArrived(unconfirmed.errand) ? unconfirmed.words : undefined),
    /** Continues with an earlier attempt, such as one that was stored with a draft. */
    resume: (attempt?: Attempt) => (unconfirmed = attempt),
    /**
     * What to store on the phone. Leaves out the fields in `secrets`, and request bodies that may contain them.
     * Undefined if nothing is in doubt.
     */
    toStored(secrets: readonly string[] = []): Attempt | undefined {
      const attempt = attemptInDoubt()
      if (!attempt || !secrets.length) return attempt
      const { words, errand } = attempt
      const writes = Object.entries(errand.writes).map(([name, { body: _, ...write }]) => [name, write])
      return {
        words: words && Object.fromEntries(Object.entries(words).filter(([field]) => !secrets.includes(field))),
        errand: { ...errand, writes: Object.fromEntries(writes) },
      }
    },
  }
}

export type SubmitGuard = ReturnType<typeof createSubmitGuard>
