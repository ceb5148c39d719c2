import type { DemandQuote } from '@/api/quotes'
import { isProductQuote } from '@/components/trade/quote-texts'
import { ORDER_STATUS, QUOTE_STATUS_CODE } from '@/domain/trade-const'
import type { PageUrl } from '@/routes'
import type { PageParams } from '@/utils/router'

export interface QuoteButton {
  text: string
  url: PageUrl
  params: PageParams
  /** Whether to highlight the button. */
  main?: boolean
  /** The message to show if there is no page to open. */
  missing?: string
}

/**
 * The button text for the next step of a quote that has become an order; '' if there is none. The button only opens the
 * order's page, where the user takes the step.
 */
function orderStep(quote: DemandQuote): string {
  const { quoteStatus, orderId, orderStatus, canPay } = quote
  if (!orderId) return ''
  if (isProductQuote(quote)) {
    if (quote.canConfirmQuote) return '去确认'
    if (quoteStatus === ORDER_STATUS.DELIVERING) return '确认收货'
    return quoteStatus === ORDER_STATUS.CONFIRMED && canPay ? '去付款' : '查看订单'
  }
  if (quoteStatus !== QUOTE_STATUS_CODE.SELECTED) return ''
  // For an unconfirmed order, this is only 查看订单: the order's page says who has to confirm it.
  return orderStatus === ORDER_STATUS.CONFIRMED ? '去发货' : '查看订单'
}

/** The buttons below a quote. `received`: somebody else has made it, for the user's own demand. */
export function quoteButtons(quote: DemandQuote, received: boolean): QuoteButton[] {
  const { id, orderId, purchaseId } = quote
  const isForProduct = isProductQuote(quote)
  const order = {
    url: '/pages-trade/order/detail',
    params: { id: orderId, view: isForProduct || received ? 'buy' : 'sell' },
    missing: orderId ? '' : '报价还没有关联订单',
  } as const
  const step = orderStep(quote)
  const buttons: QuoteButton[] = []

  if (quote.quoteStatus === QUOTE_STATUS_CODE.PENDING && !received) {
    buttons.push(
      isForProduct
        ? { text: '修改采购信息', url: order.url, params: { id: orderId || id, view: 'buy' } }
        : { text: '改报价', url: '/pages-trade/quote/create', params: { quoteId: id, purchaseId } },
    )
  }
  if (step) buttons.push({ ...order, text: received ? '查看订单' : step, main: true })
  if (!isForProduct) {
    const missing = purchaseId ? '' : '报价缺少需求信息'
    buttons.push({ text: '详情', url: '/pages-trade/purchase/detail', params: { id: purchaseId }, missing })
  } else if (!buttons.length) {
    buttons.push({ ...order, text: '查看订单' })
  }
  return buttons
}
