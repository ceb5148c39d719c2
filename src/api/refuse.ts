import { forgetWrites } from '@/core/request/errand'
import type { Refusal, RequestOptions } from '@/core/request/request'
import { CODE } from '@/core/request/request-rules'
import { toast } from '@/core/ui/feedback'

/**
 * Call this if an answer has a success code, but its content says that the request has failed. Shows `msg` and throws a
 * refusal. The next attempt gets a new idempotency key.
 */
export function refuse(msg: string, { errand, showError = true }: RequestOptions): never {
  if (errand) forgetWrites(errand)
  if (showError) toast(msg)
  throw { code: CODE.FAIL, msg } satisfies Refusal
}
