import type { DemandQuote } from '@/api/quotes'
import { formatYuan, isEmptyValue, trimNumberText } from '@/core/format/numbers'
import { labelOf, type TextByCode } from '@/core/format/options'
import { lacksPrice } from '@/domain/order-price'
import { INVOICE_OPTIONS } from '@/domain/purchase-const'
import { ORDER_SOURCE, ORDER_STATUS, PAY_TIMING_OPTIONS, QUOTE_STATUS_CODE } from '@/domain/trade-const'
import { kilogramsPer } from '@/domain/units'
import { quantityText } from './order-texts'

/** Status texts of quotes for a listing. Such a quote is an order, so it has the status codes of an order. */
const PRODUCT_QUOTE_STATUS_TEXT: TextByCode = {
  2: '已确认',
  3: '待收货',
  4: '已完成',
  5: '已取消',
  6: '已拒绝',
}

/** Whether a quote is for a listing. All others are for a purchase demand. */
export function isProductQuote({ sourceKind }: DemandQuote): boolean {
  return sourceKind === 'product'
}

/** Whether the seller still has to name the price, which happens only for listings. */
export function awaitsPrice(quote: DemandQuote): boolean {
  const { quoteStatus: status, unitPrice } = quote
  return isProductQuote(quote) && lacksPrice({ status, sourceType: ORDER_SOURCE.LISTING, unitPrice })
}

/** The status of a quote. `tone` is the CSS class of its tag. */
export function quoteStatus(quote: DemandQuote): { text?: string | null; tone: 'wait' | 'go' | '' } {
  const { statusText } = quote
  const code = quote.quoteStatus ?? 0
  const isForProduct = isProductQuote(quote)
  const isOpen = isForProduct && code === ORDER_STATUS.PENDING
  const lastGood = isForProduct ? ORDER_STATUS.FINISHED : QUOTE_STATUS_CODE.SELECTED
  return {
    text: isOpen ? turnOf(quote) : (isForProduct && PRODUCT_QUOTE_STATUS_TEXT[code]) || statusText,
    tone: code === QUOTE_STATUS_CODE.PENDING ? 'wait' : code > 0 && code <= lastGood ? 'go' : '',
  }
}

/** Who has to confirm the quote or name its price. 待确认 if the back end doesn't say who. */
function turnOf(quote: DemandQuote): string {
  const { canConfirmQuote } = quote
  if (canConfirmQuote) return '待你确认'
  if (awaitsPrice(quote)) return '待商户报价'
  return canConfirmQuote === false ? '待商户确认' : '待确认'
}

type Party = Pick<
  DemandQuote,
  'partyCompany' | 'partyName' | 'buyerName' | 'partyContact' | 'contactName' | 'region' | 'shopName'
>

/** The other side's company, contact and region: 禾汀鲜配 · 林晓禾 · 石家庄. If all are missing, its shop. */
export function partyText(row: Party): string {
  const name = row.partyCompany || row.partyName || row.buyerName
  const parts = [name, row.partyContact, row.contactName, row.region].filter(Boolean)
  return [...new Set(parts)].join(' · ') || row.shopName || '—'
}

/** Price and total of a quote, for the dialog that asks whether to choose it. */
export function costLines(quote: DemandQuote): string {
  const { 单价: price, 总价: total } = agreedFacts(quote)
  return `单价：${price || '—'}\n总价：${total || '—'}`
}

/** The terms that the buyer agrees to by choosing this quote. They are compared to find out whether it has changed. */
export function agreedFacts(quote: DemandQuote): Record<string, string> {
  const { unitPrice, unitRatio, totalAmount, payTiming, invoiceIncluded, deliveryDays } = quote
  const unit = quote.unit || '单位'
  return {
    单价: isEmptyValue(unitPrice) ? '' : `${formatYuan(unitPrice)}/${unit}`,
    数量: quantityText(quote),
    规格: isEmptyValue(unitRatio) || kilogramsPer(unit) ? '' : `1${unit} = ${trimNumberText(unitRatio)}公斤`,
    总价: formatYuan(totalAmount),
    付款方式: labelOf(PAY_TIMING_OPTIONS, payTiming),
    是否含票: labelOf(INVOICE_OPTIONS, invoiceIncluded),
    交货天数: isEmptyValue(deliveryDays) ? '' : `${trimNumberText(deliveryDays)} 天`,
  }
}
