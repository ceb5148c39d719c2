import { closePurchase, type PurchaseDemand } from '@/api/purchases'
import type { DemandQuote } from '@/api/quotes'
import { createChangeCheck } from '@/core/action/change-check'
import { useAction } from '@/core/action/use-action'
import type { Page } from '@/core/data/use-paged-list'
import type { LoadedRecord } from '@/core/data/use-record'
import { whileLoading } from '@/core/request/request'

const countOf = ({ total, rows }: Page<DemandQuote>) => total ?? rows.length

/**
 * The number of quotes, for `createChangeCheck`: closing a demand rejects them all, and another one may just have
 * arrived.
 */
export function countFact(quotes: Page<DemandQuote>): Record<string, string> {
  return { 报价: `${countOf(quotes)} 条` }
}

/**
 * Returns a function that closes a purchase demand. This rejects all quotes for it, so the function first asks the user
 * and says how many there are.
 */
export function useDemandClosing(quotes: LoadedRecord<Page<DemandQuote>>, refresh: () => unknown) {
  const act = useAction(refresh)

  return async function close(demand: PurchaseDemand, question: string): Promise<void> {
    await whileLoading('加载中', quotes.load)
    if (quotes.state !== 'loaded' || !quotes.value) return // the user has seen an error message
    await act({
      record: demand,
      ask: { title: '确认关闭', content: closingText(demand, countOf(quotes.value), question), danger: true },
      changeCheck: createChangeCheck(quotes, countFact),
      send: (errand) => closePurchase(demand.id, errand),
      success: '已关闭',
    })
  }
}

function closingText({ variety }: PurchaseDemand, quoteCount: number, question: string): string {
  return [
    `关闭后${variety ? `「${variety}」` : ''}不再对外公示，供应商也看不到了。`,
    quoteCount > 0 && `已收到 ${quoteCount} 条报价，关闭后这些报价将失效。`,
    question,
  ]
    .filter(Boolean)
    .join('\n')
}
