/*
 * Turns a trade order and its goods into labelled texts. Amounts may arrive as numbers, as strings
 * or not at all, so they go through `toNumberOrNull` before they are formatted.
 */
import type { ArchiveTradeDetail } from '@/api/archive-records'
import { type Numeric, formatYuan, toNumberOrNull, trimNumberText } from '@/core/format/numbers'

type Trade = NonNullable<ArchiveTradeDetail['order']>
/**
 * The type of one element of `items`, taken from the API type so that it follows changes there.
 */
export type TradedGoods = NonNullable<ArchiveTradeDetail['items']>[number]

/**
 * Text that is no number becomes null and then '', so 面议 never appears with a ￥ sign.
 */
export function moneyText(amount: Numeric): string {
  return formatYuan(toNumberOrNull(amount))
}

/**
 * Missing amounts become 0 or NaN here, and neither is greater than 0, so they read '' just like 0
 * and negative amounts.
 */
const positiveMoneyText = (amount: Numeric) => (Number(amount) > 0 ? moneyText(amount) : '')

/**
 * Goods, payable and paid amounts show even when they are 0. Freight, discount and refund have a
 * text only above 0.
 */
export function amountRows(trade: Trade) {
  return [
    ['商品金额', moneyText(trade.goodsAmount)],
    ['运费', positiveMoneyText(trade.freightAmount)],
    ['优惠', positiveMoneyText(trade.discountAmount)],
    ['应付金额', moneyText(trade.orderAmount)],
    ['已付金额', moneyText(trade.paidAmount)],
    ['已退金额', positiveMoneyText(trade.refundAmount)],
  ] as const
}

export function basicRows(trade: Trade) {
  return [
    ['卖方', trade.sellerName],
    ['买方', trade.buyerName],
    ['买方类型', trade.buyerTypeText],
    ['买方电话', trade.buyerPhone],
    ['交易方式', trade.tradeModeText],
    ['来源', trade.sourceTypeText],
    ['来源单号', trade.sourceNo],
    ['成交场所', trade.siteText],
    ['交付方式', trade.deliveryTypeText],
    ['交付地址', trade.deliveryAddr],
    ['支付方式', trade.payTypeText],
    ['支付时机', trade.payTimingText],
    ['付款状态', trade.payStatusText],
    ['赊账到期日', trade.creditDueDate],
    ['下单时间', trade.createTime],
    ['确认时间', trade.confirmTime],
    ['完成时间', trade.finishTime],
    ['买方留言', trade.buyerRemark],
    ['备注', trade.remark],
    ['取消原因', trade.cancelRemark],
  ] as const
}

/** 2.500 箱 reads 2.5 箱 */
export function goodsQtyText({ quantity, unitName }: TradedGoods): string {
  // Checked first, so that a unit never stands alone: 若干 with 箱 reads '-'.
  if (toNumberOrNull(quantity) === null) return '-'
  // At most three decimals: 1.23456 吨 reads 1.235 吨. The filter drops a missing unit, so 3 without
  // one reads '3' with no space after it.
  return [trimNumberText(quantity, 3), unitName].filter(Boolean).join(' ')
}
