import { useAction } from '@/core/action/use-action'
import { useClientFilter } from '@/core/data/list-wrappers'
import { type Page, type Paging, type RowKey, usePagedList } from '@/core/data/use-paged-list'
import type { Errand } from '@/core/request/errand'

interface FavoriteOptions<Row> {
  keyOf: (row: Row) => RowKey
  /** Removes a favourite. Resolves to true if the back end has kept it all the same. */
  drop: (row: Row, errand: Errand) => Promise<unknown>
  /** The message after a row was removed. */
  dropped?: string
}

/** Loads at least this many rows. Fewer don't fill the screen, and the user could not scroll to load the next page. */
const SCREEN = 6

/** A list of the user's favourites of one kind. Each can be removed. */
export function useFavoriteRows<Row extends object>(
  fetchPage: (paging: Paging) => Promise<Page<Row>>,
  { keyOf, drop, dropped = '已取消收藏' }: FavoriteOptions<Row>,
) {
  /** A page leaves out favourites that no longer exist, so a short page may not be the last one. An empty page is. */
  const pages = usePagedList(
    async (paging) => {
      const { rows, total, hasMore = total === undefined ? rows.length > 0 : undefined } = await fetchPage(paging)
      return { rows, total, hasMore }
    },
    { keyOf },
  )
  const list = useClientFilter(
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
    remove: (row: Row) => act({ record: row, send: (errand) => send(row, errand), success: dropped }),
  }
}
