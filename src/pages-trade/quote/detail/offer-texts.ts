/*
 * Turns one quote into display texts: names, lines about the supplier, the question before a
 * choice, and rows of label and value. The functions keep no state and only read the quote. The
 * rows of costs and terms have a fixed order, and a missing figure leaves a blank value instead of
 * dropping its row. Figures used in sums pass through positive first, so that a missing or
 * negative one counts as 0.
 */
import type { QuoteDetail } from '@/api/quotes'
import { isUnlimited } from '@/components/trade/demand-quantity'
import { quantityText } from '@/components/trade/order-texts'
import { costLines } from '@/components/trade/quote-texts'
import { type Numeric, formatYuan, isEmptyValue, toNumberOrNull, trimNumberText } from '@/core/format/numbers'
import { labelOf } from '@/core/format/options'
import { shortTimeText } from '@/core/format/text'
import { multiplyPrice } from '@/domain/money'
import { INVOICE_OPTIONS } from '@/domain/purchase-const'
import { PAY_TIMING_OPTIONS, QUOTE_STATUS_CODE } from '@/domain/trade-const'

type Row = readonly [label: string, value: string | null | undefined]

export function supplierName({ supplierName, partyCompany }: QuoteDetail): string {
  return supplierName || partyCompany || '供应商'
}

export function supplierLines(quote: QuoteDetail): string[] {
  const { supplierMainBusiness: business, supplierDealCount: deals, partyName } = quote
  // partyName fills in only if there is no main business and the deal count is missing, 0 or not a
  // number. The filter then drops the conditions that failed, which leave false, null or an empty
  // string.
  return [
    business && `主营：${business}`,
    !isEmptyValue(deals) && `成交 ${deals} 笔`,
    !business && !Number(deals) && partyName,
  ].filter((line): line is string => Boolean(line))
}

/** The question before a quote is chosen. The other quotes are then rejected, unless the demand is unlimited. */
export function choosingText(quote: QuoteDetail): string {
  const others = isUnlimited(quote) ? '' : '其余报价将自动置为未中选。'
  return `确定选「${supplierName(quote)}」成交吗？${others}\n${costLines(quote)}`
}

/** The status of a quote. For a chosen one, it is always 已成交. */
export function stateText({ quoteStatus, statusText }: QuoteDetail): string | null | undefined {
  return quoteStatus === QUOTE_STATUS_CODE.SELECTED ? '已成交' : statusText
}

export function goodsName({ productName, variety }: QuoteDetail): string {
  return productName || variety || '—'
}

const positive = (figure: Numeric) => Math.max(0, toNumberOrNull(figure) ?? 0)

/** How the price differs from what the buyer expected; null if it doesn't, or if the buyer has named no price. */
export function expectPriceGap(quote: QuoteDetail): { text: string; total: string; isOver: boolean } | null {
  const [expected, price] = [toNumberOrNull(quote.expectPrice), toNumberOrNull(quote.unitPrice)]
  // An expected price of 0 means that none was named. A quoted price of 0 is still compared; only
  // a missing one ends here.
  if (!expected || expected < 0 || price === null) return null
  const gap = Math.abs(expected - price)
  // Less than half a cent would round to 0.00 yuan: 2.80 against 2.804 counts as no difference.
  if (gap < 0.005) return null
  const isOver = price > expected
  // With 2.80 expected, 3.00 quoted and a quantity of 100, the gap is 0.20 and the total 20,
  // reported as 总价多花.
  const total = multiplyPrice(gap, positive(quote.quantity))
  return {
    text: `比我的期望价${formatYuan(expected)} ${isOver ? '高' : '低'} ${formatYuan(gap)}`,
    total: total ? `${isOver ? '总价多花' : '总价省'}${formatYuan(total)}` : '',
    isOver,
  }
}

export const TOTAL_LABEL = '报价总额'

export function costRows(quote: QuoteDetail): Row[] {
  const { quantity, unitPrice, unit, unitRatio, feeList, freightAmount, totalAmount, originText } = quote
  // Worked out here, whereas the total below is taken from the quote as it stands. The rows need
  // not add up to it.
  const goodsAmount = multiplyPrice(positive(unitPrice), positive(quantity))
  // Used only if the quote has no fee list. Otherwise each fee gets its own row, and freightAmount
  // isn't shown.
  const freight: Row = ['运费', positive(freightAmount) ? formatYuan(freightAmount) : '']
  return [
    ['报价数量', positive(quantity) ? quantityText(quote) : ''],
    ['货款', goodsAmount ? formatYuan(goodsAmount) : ''],
    ...(feeList?.length
      ? feeList.map(({ feeName, amount }): Row => [feeName || '杂费', formatYuan(amount) || '￥—'])
      : [freight]),
    [TOTAL_LABEL, formatYuan(totalAmount)],
    ['产地', originText],
    ['规格', unit && positive(unitRatio) ? `1${unit} = ${trimNumberText(unitRatio)}公斤` : ''],
  ]
}

export function termRows(quote: QuoteDetail): Row[] {
  // -1 stands for a missing number, so that 0 days is still written as "0 天".
  const days = toNumberOrNull(quote.deliveryDays) ?? -1
  return [
    ['付款方式', labelOf(PAY_TIMING_OPTIONS, quote.payTiming)],
    ['交货天数', days >= 0 ? `${days} 天` : ''],
    ['是否含票', labelOf(INVOICE_OPTIONS, quote.invoiceIncluded)],
    ['报价时间', shortTimeText(quote.createTime)],
    ['报价说明', quote.remark],
  ]
}
