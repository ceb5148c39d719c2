import { useAction } from '@/core/action'
import type { Errand } from '@/core/errand'
import { type FetchPage, type RowKey, usePagedList } from '@/core/paged-list'

interface Kept<Row> {
  keyOf: (row: Row) => RowKey
  /** Answers true when the user keeps it after all. */
  drop: (row: Row, errand: Errand) => Promise<unknown>
  /** Told afterwards. */
  dropped?: string
}

/** Things of one kind that the user has kept, each of which he can drop. */
export function useKept<Row extends object>(
  fetchPage: FetchPage<Row>,
  { keyOf, drop, dropped = '已取消收藏' }: Kept<Row>,
) {
  const list = usePagedList(fetchPage, { keyOf })
  const act = useAction(list.refresh)

  async function send(row: Row, errand: Errand) {
    if ((await drop(row, errand)) === true) throw new Error('[favorites] 后端仍保留着这一条')
  }

  return {
    list,
    remove: (row: Row) => act({ of: row, send: (errand) => send(row, errand), success: dropped }),
  }
}
