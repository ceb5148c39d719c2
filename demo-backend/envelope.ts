import type { Context } from 'hono'
import { HTTPException } from 'hono/http-exception'
import { isRecord } from './dates'

/** Answers with a success. `data` is what the app's request functions resolve to. */
export function ok<T>(c: Context, data: T) {
  return answer(c, { msg: '操作成功', data })
}

/** Answers with one page of the rows: the one that the query asks for. `beside` holds more fields for the answer. */
export function okPage<T>(c: Context, rows: readonly T[], beside?: object) {
  return ok(c, { ...beside, list: pageOf(c, rows), total: rows.length })
}

/**
 * Like `okPage`, for the logistics service. It sends `hasMore` instead of `total`; some of its paths send both, with
 * the total in `beside`.
 */
export function okMore<T>(c: Context, rows: readonly T[], beside?: object) {
  const list = pageOf(c, rows)
  return ok(c, { ...beside, list, hasMore: list.length > 0 && list.at(-1) !== rows.at(-1) })
}

/** Like `okPage`, for paths that send `rows` and `total` next to `code`, and no `data`. */
export function okRows<T>(c: Context, found: readonly T[], rowOf: (found: T) => object) {
  return answer(c, { msg: '查询成功', rows: pageOf(c, found).map(rowOf), total: found.length })
}

function pageOf<T>(c: Context, rows: readonly T[]): T[] {
  const page = Number(c.req.query('page') ?? c.req.query('pageNum') ?? 1)
  const pageSize = Number(c.req.query('pageSize') ?? 10)
  return rows.slice((page - 1) * pageSize, page * pageSize)
}

function answer(c: Context, content: object) {
  return c.body(JSON.stringify({ code: 200, ...content }, withNulls), 200, { 'Content-Type': 'application/json' })
}

/** Ends the request with a message for the user: `const order = findOrder(id) ?? refuse('订单不存在')`. */
export function refuse(msg: string, code = 500): never {
  throw new HTTPException(200, { message: msg, res: Response.json({ code, msg }) })
}

/** The full URL of a file, as the app needs it. Sample records only hold the path. */
export function fullAddress(requestUrl: string, path: string): string {
  return new URL(path, new URL('/', requestUrl)).href
}

/**
 * For `JSON.stringify`: sends missing fields as null, as real back ends do. A field is missing if it is `undefined`, or
 * if only other rows of the same list have it.
 */
function withNulls(_key: string, value: unknown): unknown {
  if (!Array.isArray(value)) return value === undefined ? null : value
  const fields = value.filter(isRecord).flatMap(Object.keys)
  const blank = Object.fromEntries(fields.map((field) => [field, null]))
  return value.map((row) => (isRecord(row) ? { ...blank, ...row } : row))
}
