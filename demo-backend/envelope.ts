import type { Context } from 'hono'
import { HTTPException } from 'hono/http-exception'

/** The answer that the app unwraps to `data`. */
export function ok<T>(c: Context, data: T) {
  return c.json({ code: 200, msg: '操作成功', data })
}

/** One page of the rows, as the query asks for it. */
export function okPage<T>(c: Context, rows: readonly T[]) {
  const page = Number(c.req.query('page') ?? c.req.query('pageNum') ?? 1)
  const pageSize = Number(c.req.query('pageSize') ?? 10)
  return ok(c, { list: rows.slice((page - 1) * pageSize, page * pageSize), total: rows.length })
}

/** Ends the request with a message for the user: `const order = findOrder(id) ?? refuse('订单不存在')`. */
export function refuse(msg: string, code = 500): never {
  throw new HTTPException(200, { message: msg, res: Response.json({ code, msg }) })
}

/** Pictures stand in the records by their path; the app takes full addresses only. */
export function fullAddress(requestUrl: string, path: string): string {
  return new URL(path, new URL('/', requestUrl)).href
}
