import { createErrand, type Errand, KEY_LIFE_MS } from '@/core/errand'
import { isLost } from '@/core/request'
import { actionSheet } from '@/platform/action-sheet'
import { push } from '@/platform/pages'
import type { PageUrl } from '@/routes'

/** Sent, and not known to be done. */
export interface Attempt {
  errand: Errand
  /** Gone when the user has given them up. */
  words?: object
  /** Without an answer: it may have arrived. */
  isLost: boolean
  at: number
}

export interface AttemptOptions {
  /** Where the user can see whether it has arrived: what he calls it, and the page unless he stands on it. */
  seenIn?: readonly [name: string, page?: PageUrl]
  /** It changes what is there: sent once more, it makes nothing besides. */
  isEdit?: boolean
}

/**
 * For typed words that are sent: the same words are the same errand, and done once. Others after a lost answer would be
 * done besides, so that the user is asked before.
 */
export function createAttempts({ seenIn = ['当前页面'], isEdit }: AttemptOptions, last?: Attempt) {
  const [name, page] = seenIn
  const doubt = `上次提交没有收到结果，可能已经成功${isEdit ? '' : `，可在「${name}」核对`}。`

  /** Without an answer; or the first of two writes was done, and the other was not. */
  const isInDoubt = () => last?.isLost || Object.values(last?.errand.writes ?? {}).some(({ answer }) => answer)

  /** Undefined when he wants to look first. */
  async function errandFor(words: object): Promise<Errand | undefined> {
    if (!last) return createErrand(true)
    const { errand, words: former, at } = last
    const isSame = former && isAlike({ ...words, ...former }, words)
    if (isSame && (!last.isLost || Date.now() - at < KEY_LIFE_MS)) return errand
    if (!isInDoubt() || isEdit) return createErrand(true)

    const looking = page ? [`去「${name}」核对`] : []
    const title = `${doubt}再提交会多出一份。`
    const choice = await actionSheet({ title, items: [...looking, '这是另一份，提交'] })
    if (choice === looking.length) return createErrand(true)
    if (choice === null) return undefined
    // From then on he knows. Only the very same words are still what was lost.
    last = { ...last, isLost: false, errand: { ...createErrand(true), writes: errand.writes } }
    return void push(page!)
  }

  async function send<T>(errand: Errand, words: object, deliver: () => Promise<T>): Promise<T> {
    const former = last?.isLost && last.errand === errand ? last : undefined
    const attempt = { errand, words, isLost: true, at: former?.at ?? Date.now() }
    last = attempt
    try {
      const answer = await deliver()
      last = undefined
      return answer
    } catch (error) {
      attempt.isLost = Boolean(former) || isLost(error) // a refusal tells nothing of what was sent before
      throw error
    }
  }

  return {
    /** What to tell a user who leaves his words, or finds them again; '' when they have not gone out. */
    lostText: () => (last?.words && isInDoubt() ? doubt : ''),
    errandFor,
    send,
    /** The words go. That they may have arrived stays. */
    giveUp: () => (last = last && isInDoubt() ? { ...last, words: undefined } : undefined),
    forget: () => (last = undefined),
    /** The user calls them the same: what has been loaded below them since makes no others of them. */
    recognise(words: object): void {
      if (!last?.words) return
      const present = JSON.parse(JSON.stringify({ ...last.words, ...words }))
      last = { ...last, words: Object.fromEntries(Object.keys(last.words).map((field) => [field, present[field]])) }
    },
    /** With what was kept of an earlier form. */
    resume: (former?: Attempt) => (last = former),
    /** For the phone, which keeps no secrets. */
    toKeep(secrets: readonly string[] = []): Attempt | undefined {
      if (!last || !isInDoubt()) return undefined
      if (!secrets.length) return last
      const { words = {}, errand } = last
      const writes = Object.entries(errand.writes).map(([name, { key, answer }]) => [name, { key, answer }])
      return {
        ...last,
        words: last.words && Object.fromEntries(Object.entries(words).filter(([field]) => !secrets.includes(field))),
        errand: { ...errand, writes: Object.fromEntries(writes) },
      }
    },
  }
}

export type Attempts = ReturnType<typeof createAttempts>

export function isAlike(a: unknown, b: unknown): boolean {
  return JSON.stringify(a) === JSON.stringify(b)
}
