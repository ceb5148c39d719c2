import { failure, type PlatformFailure } from '@/platform/failure'

/**
 * One thing that the user wants done, however often it is sent: a filled-in form, a tap on a button, a scan. It holds
 * the idempotency keys of its writes, so that the back end does a repeated one only once. Pass it on to the functions
 * of `api/` that write. It is plain data, so that it can be stored on the phone.
 */
export interface Errand {
  /** A random UUID. Some request bodies contain a `requestId`, which is made from it. */
  readonly id: string
  /** When it was created, in ms. */
  readonly begun: number
  /**
   * What a second attempt sends.
   * - true, for forms: the first body again, even if a time or an uploaded picture in it has changed.
   * - false: the new body. If it differs from the first one, it counts as another write.
   */
  readonly repeats: boolean
  /**
   * The writes that the back end may have done, by method and address. If `repeats` is false, the body is part of the
   * key.
   */
  readonly writes: Record<string, ErrandWrite>
  /** For `createChangeCheck`: the record as it was before the last attempt, to notice changes by others. JSON. */
  about?: string
  /** The user has been shown a change by others, such as a new price. Submitting again then needs a new errand. */
  isOutdated?: boolean
}

interface ErrandWrite {
  /** The `Idempotency-Key`. */
  key: string
  /** When it first went out, in ms. */
  at: number
  /** True from the second attempt on. */
  isRepeated?: boolean
  /** What was sent. Not stored on the phone if it may hold secrets. */
  body?: object
  /** Set once the write has succeeded. If the errand is sent again, this answer is returned without a request. */
  answer?: { data: unknown }
}

/** How long the back end recognises an idempotency key. */
const KEY_LIFE_MS = 15 * 60_000

/** `sameValues: true` is for forms: they create a new errand when the user changes the values. See `Errand.repeats`. */
export function createErrand({ sameValues = false } = {}): Errand {
  return { id: makeId(), begun: Date.now(), repeats: sameValues, writes: {} }
}

/**
 * For the request client: returns the write to send, with its key and body. Call `succeed` or `fail` once the back end
 * has answered. If the answer is lost, call neither.
 */
export function beginWrite({ repeats, writes }: Errand, address: string, body: object) {
  const name = repeats ? address : address + JSON.stringify(body)
  const former = writes[name]
  const write: ErrandWrite = former ?? { key: `idem-${makeId()}`, at: Date.now(), body }
  writes[name] = write
  write.isRepeated = Boolean(former)
  return {
    ...write,
    succeed: (data: unknown) => (write.answer = { data }),
    /**
     * Call this after a refusal. The next attempt then gets a new key, unless an earlier one got no answer: that one
     * may have succeeded and caused the refusal.
     */
    fail: () => former || delete writes[name],
  }
}

/** Whether some of the errand may have been done: a write has succeeded, or its answer was lost. */
export function mayHaveArrived({ writes }: Errand): boolean {
  return Object.keys(writes).length > 0
}

/**
 * Whether the back end still recognises all unanswered writes. Also false if the phone's clock has been set back so far
 * that their age is unknown.
 */
export function areKeysValid({ writes }: Errand): boolean {
  return Object.values(writes).every(({ at, answer }) => answer || Math.abs(Date.now() - at) < KEY_LIFE_MS)
}

/** Whether a write was sent more than once. Its answer may then be an old one, and more may have happened since. */
export function wasRepeated({ writes }: Errand): boolean {
  return Object.values(writes).some(({ isRepeated }) => isRepeated)
}

/** Gives the next write a new key, for instance because others have changed the price since the last attempt. */
export function forgetWrites({ writes }: Errand): void {
  for (const name of Object.keys(writes)) delete writes[name]
}

/**
 * For an answer that doesn't say whether the write was done. Treats the answer as lost, so that the next attempt sends
 * the same write again. Returns the error to throw.
 */
export function asUnanswered({ writes }: Errand): PlatformFailure {
  for (const write of Object.values(writes)) delete write.answer
  return failure('request', 'without a result')
}

function makeId(): string {
  return 'xxxxxxxx-xxxx-4xxx-yxxx-xxxxxxxxxxxx'.replace(/[xy]/g, (letter) => {
    const [random = 0] = crypto.getRandomValues(new Uint8Array(1))
    return (letter === 'x' ? random & 15 : (random & 3) | 8).toString(16)
  })
}
