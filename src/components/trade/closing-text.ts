/*
 * Joins up to three lines: what closing hides, how many quotes it voids, and the caller's
 * question.
 */
import type { PurchaseDemand } from '@/api/purchases'

/** Asked before a demand is closed. */
export function closingText({ variety, quoteCount }: PurchaseDemand, question: string): string {
  // With no quotes the second entry is false, and `filter(Boolean)` drops it instead of leaving a
  // blank line.
  return [
    `关闭后${variety ? `「${variety}」` : ''}不再对外公示，供应商也看不到了。`,
    Number(quoteCount) > 0 && `已收到 ${quoteCount} 条报价，关闭后这些报价将失效。`,
    question,
  ]
    .filter(Boolean)
    .join('\n')
}
