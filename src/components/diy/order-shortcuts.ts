import type { DiyLinkEntry } from '@/api/diy'
import type { OrderCounts } from '@/api/orders'
import { staticAssetUrl } from '@/core/ui/static-asset'
import type { PageUrl } from '@/routes'

/** The picture and counter of a shortcut, by the tab or status of the orders that it opens. */
const KINDS: Readonly<Record<string, { picture: string; counter?: string }>> = {
  awaitPay: { picture: 'awaitpay', counter: 'awaitPay' },
  awaitCollect: { picture: 'awaitpay' },
  awaitConfirm: { picture: 'pending', counter: 'awaitConfirm' },
  myQuote: { picture: 'pending', counter: 'awaitConfirm' },
  pending: { picture: 'pending', counter: 'pending' },
  awaitShip: { picture: 'confirmed', counter: 'confirmed' },
  confirmed: { picture: 'confirmed', counter: 'confirmed' },
  awaitGoods: { picture: 'delivering', counter: 'awaitGoods' },
  awaitReceive: { picture: 'delivering', counter: 'delivering' },
  delivering: { picture: 'delivering', counter: 'delivering' },
  awaitReview: { picture: 'finished' },
  done: { picture: 'finished' },
  finished: { picture: 'finished' },
  cancelled: { picture: 'cancelled', counter: 'cancelled' },
  rejected: { picture: 'rejected', counter: 'rejected' },
  disputed: { picture: 'disputed', counter: 'disputed' },
  refund: { picture: 'refund' },
}

function orderTab(text: string, tab: string) {
  return { text, linkUrl: `/pages-trade/order/list?tab=${tab}` satisfies PageUrl }
}

const DEFAULT_ORDER_SHORTCUTS: readonly DiyLinkEntry[] = [
  orderTab('待成交', 'myQuote'),
  orderTab('待支付', 'awaitPay'),
  orderTab('待收货', 'awaitGoods'),
  orderTab('已完成', 'done'),
]
/** If a page has only shortcuts of these kinds, they are shown in this sequence. */
const BUYER_SEQUENCE = DEFAULT_ORDER_SHORTCUTS.map(orderShortcutKey)

export interface OrderShortcut {
  text: string
  picture: string
  link: string
  counter?: string
}

export function orderShortcuts(configured: readonly DiyLinkEntry[] | null | undefined): OrderShortcut[] {
  const entries = configured?.length ? configured : DEFAULT_ORDER_SHORTCUTS
  const positionOf = (entry: DiyLinkEntry) => BUYER_SEQUENCE.indexOf(orderShortcutKey(entry))
  const areForBuyers = entries.every((entry) => positionOf(entry) >= 0)
  return (areForBuyers ? [...entries].sort((a, b) => positionOf(a) - positionOf(b)) : entries).map(toShortcut)
}

/** "awaitPay" for "…?tab=awaitPay", "pending" for "…?status=Pending". */
export function orderShortcutKey({ linkUrl = '' }: DiyLinkEntry): string {
  const [, tab] = /[?&]tab=([a-zA-Z]+)/.exec(linkUrl) ?? []
  const [, status = ''] = /[?&]status=([a-zA-Z]+)/.exec(linkUrl) ?? []
  return tab ?? status.toLowerCase()
}

/**
 * Some designed pages use the seller's words in shortcuts to a buyer's orders. This corrects them: a link to the tab
 * `awaitConfirm` opens `myQuote`, but its text stays. Only if the designer has linked `myQuote` itself, the text 待确认
 * becomes 待成交.
 */
function toShortcut(entry: DiyLinkEntry): OrderShortcut {
  const { text = '', imgUrl, linkUrl } = entry
  const key = orderShortcutKey(entry)
  const kind = KINDS[key]
  return {
    text: key === 'myQuote' && /^待(商户)?确认$/.test(text) ? '待成交' : text,
    picture: imgUrl || (kind ? staticAssetUrl(`diy/order-${kind.picture}.png`) : ''),
    link: linkUrl?.replace(/(\/order\/list\?(?:.*&)?tab=)awaitConfirm\b/, '$1myQuote') ?? '',
    counter: kind?.counter,
  }
}

export function countOf({ counter = '' }: OrderShortcut, counts: OrderCounts | undefined): number {
  return Number(counts?.[counter]) || 0
}
