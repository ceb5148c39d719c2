import type { Page } from '@/core/data/use-paged-list'
import { get, type RequestOptions } from '@/core/request/request'

/**
 * The back end sends rows in several forms: as an array, in `list`, `rows` or `data`, nested in another `data`, or not
 * at all.
 */
type ListAnswer<Row> = Row[] | RowsAnswer<Row> | null

interface RowsAnswer<Row> {
  list?: Row[] | null
  rows?: Row[] | null
  data?: ListAnswer<Row>
  total?: number | string | null
  hasMore?: boolean | null
}

export async function getList<Row>(path: string, query?: object, options?: RequestOptions): Promise<Row[]> {
  return rowsOf(await get<ListAnswer<Row>>(path, query, options))
}

/** `Beside` is the type of what the answer contains besides its rows, such as totals. */
export async function getPage<Row, Beside = object>(
  path: string,
  query: object,
  options?: RequestOptions,
): Promise<Page<Row> & Beside> {
  const answer = await get<ListAnswer<Row>>(path, query, options)
  const rows = rowsOf(answer)
  if (!answer || Array.isArray(answer)) return { rows, total: rows.length } as Page<Row> & Beside
  const { total, hasMore } = answer
  return {
    ...(answer as Beside),
    rows,
    total: total == null ? undefined : Number(total),
    hasMore: hasMore ?? undefined,
  }
}

function rowsOf<Row>(answer: ListAnswer<Row>): Row[] {
  const rows = Array.isArray(answer) ? answer : (answer?.list ?? answer?.rows ?? answer?.data ?? [])
  return Array.isArray(rows) ? rows.filter((row) => row !== null) : rowsOf(rows)
}
