import type { Context } from 'hono'
import { refuse } from './envelope'
import { perMarket } from './market'
import { signedIn, type Demo } from './session'

const writes = perMarket(() => new Map<string, Promise<unknown>>())

/**
 * Handles each `requestId` once: `ok(c, await doOnce(c, order, () => placeOrder(order)))`. Later requests with the same
 * `requestId` get the first result, even if they contain something else. After a refusal, the `requestId` can be used
 * for another attempt.
 */
export async function doOnce<T>(
  c: Context<Demo>,
  { requestId }: { requestId: string },
  write: () => T | Promise<T>,
): Promise<T> {
  const results = writes(c.var.market)
  const key = `${signedIn(c).person.userId} ${c.req.path} ${requestId || refuse('缺少 requestId')}`
  const first = results.get(key)
  if (first) return first as Promise<T>

  const result = (async () => write())()
  results.set(key, result)
  result.catch(() => results.delete(key))
  return result
}
