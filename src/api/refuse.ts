import { forgetWrites } from '@/core/request/errand'
import type { Refusal, RequestOptions } from '@/core/request/request'
import { CODE } from '@/core/request/request-rules'
import { toast } from '@/core/ui/feedback'

/**
 * Call this for a successful answer whose content means no. Shows `msg` and throws a refusal. The user's next attempt
 * then counts as a new write.
 */
export function refuse(msg: string, { errand, showError = true }: RequestOptions): never {
  if (errand) forgetWrites(errand)
  if (showError) toast(msg)
  throw { code: CODE.FAIL, msg } satisfies Refusal
}
