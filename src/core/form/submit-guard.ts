import { createErrand, type Errand, isInDoubt, isRemembered, wasRepeated } from '@/core/request/errand'
import { copyOf, isAlike } from '@/core/format/deep-equal'
import { actionSheet } from '@/platform/action-sheet'
import { push } from '@/platform/pages'
import type { PageUrl } from '@/routes'

/** Sent, and not known to be done. */
export interface Attempt {
  errand: Errand
  /** Gone when the user has given them up. */
  words?: object
  /** The user has been where he can see whether it has arrived. */
  hasLooked?: boolean
}

export interface AttemptOptions {
  /** Where the user can see whether it has arrived: what he calls it, and the page unless he stands on it; null: nowhere. */
  seenIn?: readonly [name: string, page?: PageUrl] | null
  /** Sent once more it makes nothing besides, as an edit or a payment: nobody asks whether it is another one. */
  repeatAddsNothing?: boolean
}

/**
 * For typed words that are sent: the same words are the same errand, and done once. Others after a lost answer would be
 * done besides, so that the user is asked before.
 */
export function createAttempts({ seenIn, repeatAddsNothing }: AttemptOptions, last?: Attempt) {
  const [name, page] = seenIn ?? []
  const doubt = `上次提交没有收到结果，可能已经成功${name ? `，可在「${name}」核对` : ''}。`
  /** The one that was answered last. */
  let done: Errand | undefined

  /** Undefined when he wants to look first. */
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
    /** What to tell a user who leaves his words, or finds them again; '' when they have not gone out. */
    lostText,
    errandFor,
    send,
    /** For steps that ask nothing: the same words are sent as the same errand. */
    async take<T>(words: object, deliver: (errand: Errand) => Promise<T>): Promise<T> {
      const errand = (await errandFor(words))!
      return send(errand, words, () => deliver(errand))
    },
    /** What to tell after a success. That of an earlier attempt says nothing of how things stand by now. */
    receipt(success: string): string {
      if (!success || !done || !wasRepeated(done)) return success
      return name ? `提交已收到，请在「${name}」看当前状态` : '提交已收到，请看当前状态'
    },
    /** The words go. That they may have arrived stays. */
    giveUp: () => (last = last && isInDoubt(last.errand) ? { errand: last.errand } : undefined),
    forget: () => (last = undefined),
    /** The user calls them the same: what has been loaded below them since makes no others of them. */
    recognise(words: object): void {
      if (!last?.words) return
      const present: Record<string, unknown> = copyOf({ ...last.words, ...words })
      last = { ...last, words: Object.fromEntries(Object.keys(last.words).map((field) => [field, present[field]])) }
    },
    /** What the user's own unanswered attempt has sent. */
    lostWords: () => (last && isInDoubt(last.errand) ? last.words : undefined),
    /** With what was kept of an earlier form. */
    resume: (former?: Attempt) => (last = former),
    /** For the phone, which keeps no secrets. */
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
