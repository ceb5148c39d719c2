import type { TradeDraft } from '@/api/drafts'
import type { Attempt } from '@/core/form/submit-guard'

/** A draft of the back end. `payload` is missing if that doesn't answer, or no longer has the draft. */
export type FoundDraft = Pick<TradeDraft, 'draftId'> & Partial<TradeDraft>

/** The content of a draft, as `useDraft` saves it. */
export type SavedPayload<Payload = { form: object }> = Payload & {
  /** An unanswered attempt to publish the draft. */
  attempt?: Attempt
  /** A random id. The draft is recognised by it if the answer to its first save was lost. */
  key?: string
  /** Saved in place of a draft that was gone, probably because it was published on another phone. */
  isReplacement?: boolean
}

/** Returns null if the content can't be read. Old drafts may contain anything. */
export function readPayload(payload: unknown): SavedPayload | null {
  try {
    const stored = typeof payload === 'string' ? JSON.parse(payload) : payload
    return stored?.form ? stored : null
  } catch {
    return null
  }
}
