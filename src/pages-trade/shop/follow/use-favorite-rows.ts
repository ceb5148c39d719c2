import { useAction } from '@/core/action/use-action'
import type { Errand } from '@/core/request/errand'
import { useNarrowedList } from '@/core/data/list-wrappers'
import { type Page, type Paging, type RowKey, usePagedList } from '@/core/data/use-paged-list'

interface Kept<Row> {
  keyOf: (row: Row) => RowKey
  /** Answers true when the user keeps it after all. */
  drop: (row: Row, errand: Errand) => Promise<unknown>
  /** Told afterwards. */
  dropped?: string
}

/** With fewer rows the user would have to ask for the next page himself. */
const SCREEN = 6

/** Things of one kind that the user has kept, each of which he can drop. */
export function useKept<Row extends object>(
  fetchPage: (paging: Paging) => Promise<Page<Row>>,
  { keyOf, drop, dropped = '已取消收藏' }: Kept<Row>,
) {
  /** What is gone is missing from its page: only an empty one is surely the last. */
  const pages = usePagedList(
    async (paging) => {
      const { rows, total, hasMore = total === undefined ? rows.length > 0 : undefined } = await fetchPage(paging)
      return { rows, total, hasMore }
    },
    { keyOf },
  )
  const list = useNarrowedList(
    pages,
    () => () => true,
    (rows) => rows.length >= SCREEN,
  )
  const act = useAction(list.refresh)

  async function send(row: Row, errand: Errand) {
    if ((await drop(row, errand)) === true) throw new Error('[favorites] 后端仍保留着这一条')
  }

  return {
    list,
    remove: (row: Row) => act({ of: row, send: (errand) => send(row, errand), success: dropped }),
  }
}
