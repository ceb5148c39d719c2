import { hideLoading, loading } from '@/core/ui/feedback'

const BOOK_LIFE_MS = 10_000

/**
 * For stock counts: compares each count with the quantity that the books have at the moment of counting. Goods that are
 * sold before or after that must not show up as a difference.
 *
 * Call `updateBookQuantity` with each keystroke: `take` then updates the line from the rows of `readBook`. These rows
 * are cached for ten seconds. Call `invalidateBook` after adding lines, because the cached rows may lack them.
 */
export function useBookQuantities<Line, Row>(
  readBook: () => Promise<readonly Row[]>,
  take: (line: Line, book: readonly Row[]) => void,
) {
  let book: Promise<readonly Row[] | null> | undefined
  let readAt = -Infinity

  async function updateBookQuantity(line: Line): Promise<void> {
    if (performance.now() - readAt > BOOK_LIFE_MS) {
      readAt = performance.now()
      book = readBook().catch(() => null) // without a network, the line keeps the quantity that it has
    }
    const rows = await book
    if (rows) take(line, rows)
  }

  /**
   * Waits until the books have been read. Call it before the counts are sent: on a slow network, the last count would
   * otherwise be compared with older quantities.
   */
  async function whenBookRead(): Promise<void> {
    loading('正在核对账面')
    await book
    hideLoading()
  }

  return { updateBookQuantity, whenBookRead, invalidateBook: () => (readAt = -Infinity) }
}
