import { forgetWrites } from '@/core/request/errand'
import type { Refusal, RequestOptions } from '@/core/request/request'
import { CODE } from '@/core/request/request-rules'
import { toast } from '@/core/ui/feedback'

/** For an answer that says no, or nothing at all, without being a refusal: the next attempt is another write. */
export function refuse(msg: string, { errand, showError = true }: RequestOptions): never {
  if (errand) forgetWrites(errand)
  if (showError) toast(msg)
  throw { code: CODE.FAIL, msg } satisfies Refusal
}
