/*
 * Derives the short texts of an order card from raw fields of the order.
 */
import type { Order, OrderItem } from '@/api/orders'
import { stateText } from '@/components/trade/order-texts'
import { dayAfter, dayText } from '@/core/format/days'
import { trimNumberText } from '@/core/format/numbers'
import { parseTimeMs } from '@/core/format/server-clock'

/**
 * The tone follows the text, not the status number: status 3 with 已关闭 is 'off'. A text that
 * matches neither pattern is 'go'.
 */
const TONES = [
  { tone: 'wait', pattern: /待(你|买方|卖方)?(确认|报价)|待支付|待收款|待评价/ },
  { tone: 'off', pattern: /已完成|已取消|已拒绝|未成交|已结束|已关闭/ },
] as const

export function orderCardStatus(order: Order) {
  const text = stateText(order)
  return { text, tone: TONES.find(({ pattern }) => pattern.test(text))?.tone ?? 'go' }
}

const NEAR_DAYS = ['今天', '明天', '后天']

/** 预计明天送达 */
export function arrivalEtaText(time: string | null | undefined, now = new Date()): string {
  const arrival = new Date(parseTimeMs(time))
  if (Number.isNaN(arrival.getTime())) return ''
  // Calendar days are compared, not hours. Past days and those after 后天 find no match and get a
  // date.
  const near = NEAR_DAYS.find((_, days) => dayAfter(days, now) === dayText(arrival))
  return `预计${near ?? `${arrival.getMonth() + 1}月${arrival.getDate()}日`}送达`
}

/** The weight of the goods in tonnes, for the carrier; '' if it is unknown. */
export function orderWeightTon({ quantity, unitRatio }: OrderItem): string {
  const tons = (Number(quantity) * Number(unitRatio)) / 1000
  const text = trimNumberText(tons, 3)
  // NaN fails the first comparison. The second drops weights that round to 0, such as 0.0002.
  return tons > 0 && Number(text) > 0 ? text : ''
}
