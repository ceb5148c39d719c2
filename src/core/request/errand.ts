import { failure, type PlatformFailure } from '@/platform/failure'

/**
 * What the user wants done, once: by a form that he has opened, by the tap on a button, by a scan. Whoever sends for him
 * hands it on to the request client. Plain data, so that the phone can keep it.
 */
export interface Errand {
  /** For the `requestId` of a body, as is the time of its beginning in ms. */
  readonly id: string
  readonly begun: number
  /**
   * The same words were typed: each write goes out again as it first did, to the minute and the picture. Otherwise only
   * the same body is the same write.
   */
  readonly repeats: boolean
  /** What went out and was not refused, by method, address and, where that counts, body. */
  readonly writes: Record<string, ErrandWrite>
  /** How the record that it changes stood when it was sent: see `secondLookAt`. */
  about?: string
}

interface ErrandWrite {
  key: string
  /** When it first went out, in ms. */
  at: number
  /** Sent once more, after a lost answer. */
  isRepeated?: boolean
  /** The phone doesn't keep it where it may hold secrets. */
  body?: object
  /** What the back end has answered is not sent again. */
  answer?: { data: unknown }
}

/** So long the back end is counted on to know a write by its key. */
const KEY_LIFE_MS = 15 * 60_000

export function createErrand(repeats = false): Errand {
  return { id: makeId(), begun: Date.now(), repeats, writes: {} }
}

/** For the request client: the write as it goes out, and what to note once the back end has answered. */
export function beginWrite({ repeats, writes }: Errand, address: string, body: object) {
  const name = repeats ? address : address + JSON.stringify(body)
  const unanswered = writes[name]
  const write: ErrandWrite = unanswered ?? { key: `idem-${makeId()}`, at: Date.now(), body }
  writes[name] = write
  write.isRepeated = Boolean(unanswered)
  return {
    ...write,
    succeed: (data: unknown) => (write.answer = { data }),
    /** An earlier attempt may have arrived all the same, and be the reason. */
    fail: () => unanswered || delete writes[name],
  }
}

/** Something of it may have arrived: an answer was lost, or the first of two writes was done and the other was not. */
export function isInDoubt({ writes }: Errand): boolean {
  return Object.keys(writes).length > 0
}

/** Whether the back end still knows what went out. A clock that was set back tells nothing. */
export function isRemembered({ writes }: Errand): boolean {
  return Object.values(writes).every(({ at, answer }) => answer || Math.abs(Date.now() - at) < KEY_LIFE_MS)
}

/** The answer may be that to a lost attempt, and more may have happened since. */
export function wasRepeated({ writes }: Errand): boolean {
  return Object.values(writes).some(({ isRepeated }) => isRepeated)
}

/** What went out counts no more, such as a price that others have changed since: the next write is another one. */
export function forgetWrites({ writes }: Errand): void {
  for (const name of Object.keys(writes)) delete writes[name]
}

/** Where an answer doesn't say whether it was done: the next attempt is the same write, and goes out again. */
export function asUnanswered({ writes }: Errand): PlatformFailure {
  for (const write of Object.values(writes)) delete write.answer
  return failure('request', 'without a result')
}

function makeId(): string {
  return 'xxxxxxxx-xxxx-4xxx-yxxx-xxxxxxxxxxxx'.replace(/[xy]/g, (place) => {
    const [random = 0] = crypto.getRandomValues(new Uint8Array(1))
    return (place === 'x' ? random & 15 : (random & 3) | 8).toString(16)
  })
}
