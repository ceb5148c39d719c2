import { useRecord } from '@/core/data/use-record'
import { type ChangeCheck, createChangeCheck, type Facts } from './change-check'

/**
 * For buttons in the rows of a list. The returned function creates the `changeCheck` for a tap on one of them: the row
 * may be outdated. If it is, the check also refreshes the list.
 *
 * `const checkRow = useRowCheck(({ id }) => fetchWaybill(id), freightFacts, list.refresh)`, and later
 * `act({ record: row, changeCheck: checkRow(row), … })`.
 */
export function useRowCheck<Row>(
  fetchNewest: (row: Row) => Promise<Row | null>,
  factsOf: (row: Row) => Facts,
  refresh: () => unknown,
): (row: Row) => ChangeCheck {
  let tapped: Row
  const newest = useRecord(() => fetchNewest(tapped))

  return (row) => {
    const changeCheck = createChangeCheck(newest, factsOf, { shown: row })
    return async (errand) => {
      tapped = row
      const isSame = await changeCheck(errand)
      if (!isSame) void refresh()
      return isSame
    }
  }
}
