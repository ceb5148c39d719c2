/*
 * Turns an order, its auction and its reviews into the labelled rows and short phrases of the
 * detail panels. The row builders return their full list, with an empty value where there is
 * nothing to say, and leave it to the display to drop such rows. So the helpers at the top decide
 * what counts as empty: zero hides a discount or a payment, but not a goods amount or a bid price.
 * The functions keep no state and depend on their arguments alone.
 */
import type { Auction, AuctionRecord } from '@/api/auctions'
import type { Order, OrderReview } from '@/api/orders'
import { creditText, deliveryText, feesOf, invoiceText, payTimingText, totalText } from '@/components/trade/order-texts'
import { type Numeric, formatYuan, isEmptyValue, toNumberOrNull } from '@/core/format/numbers'
import { orderSourceNoLabel } from '@/domain/trade-const'
import { carrierOf } from './head-texts'

/**
 * An empty, null or undefined value means that the row is not to be shown.
 */
export type Row = readonly [label: string, value: string | null | undefined]

/**
 * Missing or non-numeric amounts fail the comparison just as zero and negative ones do, so all
 * give ''.
 */
const positiveYuan = (amount: Numeric) => (Number(amount) > 0 ? formatYuan(amount) : '')
/**
 * Drops each falsy part, including the 0 that `seqNo && …` yields for a zero number, so no
 * separator is left dangling.
 */
const joinFilled = (parts: readonly unknown[], separator = ' · ') => parts.filter(Boolean).join(separator)
/**
 * A dash is a non-empty text and would keep a row that says nothing.
 */
const withoutDash = (text: string) => (text === '—' ? '' : text)

// ---- money

export function amountRows(order: Order): Row[] {
  const fees = feesOf(order)
  // Kept apart so that the minus sign is added only to a real discount: 3.5 gives -￥3.50, 0 gives
  // ''.
  const discount = positiveYuan(order.discountAmount)
  return [
    ['订单总价', totalText(order)],
    ['货款', formatYuan(order.goodsAmount)],
    ...(fees.length
      ? fees.map(({ feeName, amount }): Row => [feeName ?? '', formatYuan(amount)])
      : [['运费', positiveYuan(order.freightAmount)] as const]),
    ['优惠', discount && `-${discount}`],
    ['付款状态', paymentText(order)],
    ['账期', creditText(order)],
  ]
}

/**
 * The amount paid appears only if positive, and the refund only if it has a status text; a refund
 * amount alone is not shown.
 */
function paymentText({ payStatusText, paidAmount, refundStatusText, refundAmount }: Order): string {
  const paid = positiveYuan(paidAmount)
  const refund = refundStatusText && joinFilled([refundStatusText, positiveYuan(refundAmount)], ' ')
  return joinFilled([payStatusText, paid && `已付 ${paid}`, refund])
}

/** Who has named the current price, and who has to accept it. */
export function priceTurnText({ myRole, priceProposedByText }: Order): string {
  // These words are compared with priceProposedByText below, so they must match the texts that the
  // order carries.
  const [me, other] = myRole === 'sell' ? ['卖方', '买方'] : ['买方', '卖方']
  const proposer = priceProposedByText || '买方'
  return proposer === me ? `当前价格由你提出，待${other}确认` : `当前价格由${proposer}提出，待你确认`
}

/**
 * A missing or non-numeric revision counts as no change, like 0.
 */
export function priceChangesText({ priceRevision, priceChangedTime }: Order): string {
  if (!(Number(priceRevision) > 0)) return '尚未改价（原始报价）'
  return joinFilled([`已改价 ${priceRevision} 次`, priceChangedTime && `最近 ${priceChangedTime}`])
}

// ---- the deal

export function tradeRows(order: Order): Row[] {
  // Tested with isEmptyValue below rather than for truth, because period 0 must still read 第 0 期.
  const { agreementPeriodNo } = order
  return [
    ['订单类型', order.orderTypeText],
    [orderSourceNoLabel(order.sourceType), order.sourceNo],
    ['长协编号', order.agreementNo],
    ['履约期次', isEmptyValue(agreementPeriodNo) ? '' : `第 ${agreementPeriodNo} 期`],
    ['订单编号', order.logistics?.waybillNo && order.bizNo], // without a waybill, it is in the head of the page
    [order.myRole === 'sell' ? '买方' : '卖方', order.partyCompany || order.partyName],
    ['联系人', order.partyContact],
    ['联系方式', order.partyPhone],
    ['交付方式', withoutDash(deliveryText(order.deliveryType))],
    ['物流方式', carrierOf(order)],
    ['收货地址', order.deliveryAddr],
    ['收货时间要求', order.receiveTimeNote],
    ['交易地点', order.siteText],
    ['付款方式', withoutDash(payTimingText(order.payTiming))],
    ['是否含票', invoiceText(order)],
    ['买方备注', order.buyerRemark],
    ['订单备注', order.remark],
    ['竞拍时间', order.bidTime],
    ['竞拍成交价', formatYuan(order.bidPrice)],
    ['成交时间', order.confirmTime],
    ['发货时间', order.deliveryTime],
    ['签收时间', order.receiptTime],
  ]
}

// ---- the auction behind an order

/** `auction` is undefined while it is loading. Its rows then say "—". */
export function bidRows(order: Order, auction: Auction | null | undefined): Row[] {
  // null means that there is no auction to wait for, so its rows stay empty instead of showing a
  // dash.
  const none = auction === undefined ? '—' : ''
  // Converting first makes a text such as 面议 count as unknown instead of reaching the formatter.
  const yuan = (amount: Numeric) => formatYuan(toNumberOrNull(amount)) || none
  // Compares with null so that a count of 0 still shows, as in 0 次.
  const count = (figure: Numeric, unit: string) =>
    toNumberOrNull(figure) === null ? none : `${Number(figure)} ${unit}`
  // The first non-empty price wins, before any check that it is a number. As the order's own bid
  // price is among them, 成交价 can show while the auction is loading.
  const dealPrice = [auction?.dealPrice, order.bidPrice, auction?.currentPrice].find((price) => !isEmptyValue(price))
  return [
    ['竞拍编号', order.sourceNo],
    ['起拍价', yuan(auction?.startPrice)],
    ['加价幅度', yuan(auction?.stepPrice)],
    ['出价轮次', count(auction?.bidRound, '次')],
    ['参与人数', count(auction?.bidderCount, '家')],
    ['成交价', yuan(dealPrice)],
    ['我的出价', order.bidTime],
  ]
}

/**
 * The order of the checks is the ranking: a winning bid that also leads is 中标, and a rejected one
 * never shows as leading.
 */
export function bidFlag({ isWinner, isRejected, isLeading }: AuctionRecord): string {
  if (isWinner === 1) return '中标'
  if (isRejected === 1) return '已失效'
  return isLeading === 1 ? '领先' : ''
}

export function bidderText({ bidderCompany, bidderName, seqNo, createTime }: AuctionRecord): string {
  return joinFilled([bidderCompany || bidderName || '出价方', seqNo && `第 ${seqNo} 次`, createTime])
}

// ---- other parts of an order

/** The product that the seller has linked to their quote; '' for none. */
export function linkedProductName({ linkedProductName, linkedProductId }: Order): string {
  // Within the body the name means the order's field, which shadows this function.
  return linkedProductName || (linkedProductId ? `商品 ${linkedProductId}` : '')
}

/**
 * A quote number equal to the source number would repeat what tradeRows lists already.
 */
export function quoteNoOf({ quoteNo, sourceNo }: Order): string {
  return quoteNo && quoteNo !== sourceNo ? quoteNo : ''
}

export function reviewerText({ reviewerRoleText, buyerCompanyHidden, buyerCompany }: OrderReview): string {
  return joinFilled([reviewerRoleText || '对方评价', buyerCompanyHidden ? '匿名' : buyerCompany])
}

/** What a long-term agreement can be based on: the product, else the purchase demand, else the order itself. */
export function agreementSource(order: Order) {
  // An id of 0 counts as absent. The source chosen here also selects the wording in agreementHint.
  const { id, agreementProductId, agreementPurchaseId } = order
  if (agreementProductId) return { source: 'product', id: agreementProductId, text: '本单商品支持「长协供货」' }
  if (agreementPurchaseId) return { source: 'purchase', id: agreementPurchaseId, text: '本单来自「长协采购」需求' }
  return { source: 'order', id, text: '本单可以转成「长期供货协议」' }
}

/**
 * Only a product has its own wording, which mentions the quantity; a demand and a plain order
 * share the other.
 */
export function agreementHint({ source }: ReturnType<typeof agreementSource>): string {
  const start = source === 'product' ? '把这次的成交价、数量、交付方式' : '把这次的品种、价格、交付方式'
  return `${start}转成框架协议，之后按期供货，不用每期重新找货。`
}
