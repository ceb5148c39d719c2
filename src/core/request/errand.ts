import { failure, type PlatformFailure } from '@/platform/failure'

/**
 * One thing that the user wants done, however often it is sent: a filled-in form, a tap on a button, a scan. It holds
 * the idempotency keys of its writes, so that the back end does a repeated one only once. Pass it on to the functions
 * of `api/` that write. It is plain data, so that it can be stored on the phone.
 */
export interface Errand {
  /** A random UUID. Some request bodies need a `requestId`, which is made of it. */
  readonly id: string
  /** When it was created, in ms. */
  readonly begun: number
  /**
   * How a repeated write is recognised:
   * - true, for forms: by its address. It goes out with its first body again, even if a time or an uploaded picture in
   *   it has changed.
   * - false: by its address and body.
   */
  readonly repeats: boolean
  /** The writes that were sent and not refused, by method and address, and by body unless `repeats` is true. */
  readonly writes: Record<string, ErrandWrite>
  /** The state of the record when this was sent: see `createChangeCheck`. */
  about?: string
}

interface ErrandWrite {
  key: string
  /** When it first went out, in ms. */
  at: number
  /** Sent again after a lost answer. */
  isRepeated?: boolean
  /** Not stored on the phone if it may hold secrets. */
  body?: object
  /** Set once the back end has answered. The write is then not sent again: its caller gets this answer. */
  answer?: { data: unknown }
}

/** How long we rely on the back end to recognise a key. */
const KEY_LIFE_MS = 15 * 60_000

/** `sameValues`: true for forms, which only use an errand again for the same values. See `Errand.repeats`. */
export function createErrand({ sameValues = false } = {}): Errand {
  return { id: makeId(), begun: Date.now(), repeats: sameValues, writes: {} }
}

/**
 * For the request client: returns the write to send, with its key and body. Call `succeed` or `fail` after the back end
 * has answered, and neither if the answer is lost.
 */
export function beginWrite({ repeats, writes }: Errand, address: string, body: object) {
  const name = repeats ? address : address + JSON.stringify(body)
  const unanswered = writes[name]
  const write: ErrandWrite = unanswered ?? { key: `idem-${makeId()}`, at: Date.now(), body }
  writes[name] = write
  write.isRepeated = Boolean(unanswered)
  return {
    ...write,
    succeed: (data: unknown) => (write.answer = { data }),
    /** Keeps the key if an earlier attempt got no answer: that one may have succeeded, and have caused the refusal. */
    fail: () => unanswered || delete writes[name],
  }
}

/** Whether some of the errand may have been done: an answer was lost, or only the first of two writes succeeded. */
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
 * For an answer that doesn't say whether the write was done: treats it as lost, so that the next attempt sends the same
 * write again. Returns the error to throw.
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
