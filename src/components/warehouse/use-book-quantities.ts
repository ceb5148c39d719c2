import { hideLoading, loading } from '@/core/ui/feedback'

const BOOK_LIFE_MS = 10_000

/**
 * A count is compared with the book of its moment: what others have sold before it or sell later is no difference.
 * `noteCount` is called with each key; `take` gets what `readBook` has answered. That is asked again after ten seconds,
 * and after `closeBook`: there are new lines, which it may not know.
 */
export function notingCounts<Line, Row>(
  readBook: () => Promise<readonly Row[]>,
  take: (line: Line, book: readonly Row[]) => void,
) {
  let book: Promise<readonly Row[] | null> | undefined
  let readAt = -Infinity

  async function noteCount(line: Line): Promise<void> {
    if (performance.now() - readAt > BOOK_LIFE_MS) {
      readAt = performance.now()
      book = readBook().catch(() => null) // without network, what the line knows has to do
    }
    const rows = await book
    if (rows) take(line, rows)
  }

  /** Before counts are sent: on a slow network the last one still stands against an older book. */
  async function bookRead(): Promise<void> {
    loading('正在核对账面')
    await book
    hideLoading()
  }

  return { noteCount, bookRead, closeBook: () => (readAt = -Infinity) }
}
