import type { Context } from 'hono'
import { refuse } from './envelope'
import { ownRecords } from './market'
import { signedIn, type Demo } from './session'

interface Write {
  content: string
  result: Promise<unknown>
}

const writes = ownRecords(() => new Map<string, Write>())

/**
 * Does a write whose content carries a `requestId` once, however often it comes:
 * `ok(c, await doOnce(c, order, () => placeOrder(order)))`. Only a refused one leaves its `requestId` free.
 */
export async function doOnce<T>(
  c: Context<Demo>,
  body: { requestId: string },
  write: () => T | Promise<T>,
): Promise<T> {
  const known = writes(c.var.market)
  const key = `${signedIn(c).person.userId} ${c.req.path} ${body.requestId || refuse('缺少 requestId')}`
  const content = JSON.stringify(body)
  const first = known.get(key)
  if (first && first.content !== content) refuse('上次提交已经成功，这次改动的内容没有保存，请先核对')
  if (first) return first.result as Promise<T>

  const result = (async () => write())()
  known.set(key, { content, result })
  result.catch(() => known.delete(key))
  return result
}
