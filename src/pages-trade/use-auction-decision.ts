import { ref } from 'vue'
import {
  type Auction,
  type AuctionRecord,
  getStartedAuctionDetail,
  giveUpAuction,
  selectAuctionRecord,
  type StartedAuction,
} from '@/api/auctions'
import type { OrderView } from '@/api/orders'
import { unitPriceText } from '@/components/trade/order-texts'
import type { ChangeCheck } from '@/core/action/change-check'
import { useAction } from '@/core/action/use-action'
import type { LoadedRecord } from '@/core/data/use-record'
import { withSubmit } from '@/core/form/submit'
import type { Id } from '@/core/format/id'
import { formatAmountOrDash, toNumberOrNull } from '@/core/format/numbers'
import { markTopPage } from '@/core/page/top-page'
import { whileLoading } from '@/core/request/request'
import { modal } from '@/core/ui/feedback'
import { BID_STATUS, isTender } from '@/domain/auction'
import { ORDER_LIST_PAGES } from '@/domain/order-tabs'
import { actionSheet } from '@/platform/action-sheet'
import { openPage } from '@/utils/router'

/** Whether the user who has started the auction can accept a bid now. They don't have to wait until it ends. */
export function isToDecide({ bidStatus }: Pick<Auction, 'bidStatus'>): boolean {
  return bidStatus === BID_STATUS.RUNNING || bidStatus === BID_STATUS.TO_DECIDE
}

/** Whether the user who has started the auction can still choose this bid. */
export function canSelect(auction: Auction, { isWinner, isRejected }: AuctionRecord): boolean {
  const isDecided = Boolean(auction.winnerBidId || auction.winnerName) || isWinner === 1
  return isToDecide(auction) && !isDecided && isRejected !== 1
}

export function bidderName({ bidderCompany }: AuctionRecord): string {
  return bidderCompany || '匿名企业'
}

/** Whether this is the leading bid. If `auction` is given, false once that is decided. */
export function isLeading(bid: AuctionRecord, auction?: Auction): boolean {
  return bid.isLeading === 1 && !(Number(auction?.bidStatus) >= BID_STATUS.DEALT)
}

/** The company with the leading bid; '' if there is none. */
export function winnerCompany(bids: readonly AuctionRecord[]): string {
  const leading = bids.find((bid) => isLeading(bid))
  return leading ? bidderName(leading) : ''
}

/** The best bid first; of equal bids, the earlier one. Bids without a price come last. */
export function sortBestFirst(bids: readonly AuctionRecord[], lowerIsBetter: boolean): AuctionRecord[] {
  const rank = ({ bidPrice }: AuctionRecord) => {
    const price = toNumberOrNull(bidPrice)
    return price === null ? Infinity : lowerIsBetter ? price : -price
  }
  const sequence = ({ seqNo }: AuctionRecord) => Number(seqNo) || 0
  return [...bids].sort((a, b) => (rank(a) === rank(b) ? sequence(a) - sequence(b) : rank(a) - rank(b)))
}

function bestOf(bids: readonly AuctionRecord[], auction: Auction): AuctionRecord | undefined {
  const valid = bids.filter(({ isRejected }) => isRejected !== 1)
  return sortBestFirst(valid, isTender(auction))[0]
}

const bestLabel = (auction: Auction) => (isTender(auction) ? '最低出价' : '最高出价')

/** The best price and that of the chosen bid, for `useOfferCheck`: a better bid may arrive while the user decides. */
export function choiceFacts(bids: readonly AuctionRecord[], chosen: Id, auction: Auction): Record<string, string> {
  const bid = bids.find(({ id }) => String(id) === String(chosen))
  return {
    [bestLabel(auction)]: unitPriceText(bestOf(bids, auction)?.bidPrice, auction.unit),
    你选的出价: bid?.isRejected === 1 ? '已作废' : unitPriceText(bid?.bidPrice, auction.unit),
  }
}

const DEPOSIT_CHOICES = [
  { action: 1, label: '退还保证金', short: '退还' },
  { action: 2, label: '冲抵成交款', short: '冲抵成交款' },
] as const

type DepositChoice = (typeof DEPOSIT_CHOICES)[number]

/**
 * For the user who has started an auction: `selectRecord` accepts a bid, `giveUp` ends the auction without a deal. Both
 * ask for confirmation, and resolve to true after a success.
 */
export function useAuctionDecision(bids: LoadedRecord<AuctionRecord[]>, refresh: () => unknown) {
  const act = useAction(refresh)

  async function select(auction: Auction, bid: AuctionRecord, changeCheck: ChangeCheck): Promise<boolean> {
    const isHere = markTopPage()
    const best = bestOf(bids.value ?? [], auction)
    const terms = await whileLoading('加载中', () => getStartedAuctionDetail(auction.id)).catch(() => undefined)
    if (terms === undefined) return false // the user has seen an error message

    const deposit = await chooseDeposit(terms)
    if (deposit === undefined) return false

    let order: Awaited<ReturnType<typeof selectAuctionRecord>> = null
    const isDone = await act({
      record: bid,
      ask: { title: '选定成交', content: dealText(auction, bid, best, terms, deposit), confirmText: '确定成交' },
      changeCheck,
      send: async (errand) => {
        const choice = { bidId: auction.id, recordId: bid.id, depositAction: deposit?.action ?? null }
        order = await selectAuctionRecord(choice, errand)
      },
    })
    if (isDone) await showOrder(order, isTender(auction) ? 'buy' : 'sell', isHere)
    return isDone
  }

  function giveUp(auction: Auction): Promise<boolean> {
    const count = Number(auction.bidCount ?? auction.bidRound) || 0
    const effect = '放弃后本场转为「已结束」，已收保证金将全部退还，且不可撤销。'
    return act({
      record: auction,
      ask: {
        title: '放弃成交？',
        content: `竞拍单：${auction.bidNo || '—'}\n共 ${count} 条报价\n\n${effect}`,
        confirmText: '确认放弃',
        cancelText: '再想想',
        danger: true,
      },
      send: (errand) => giveUpAuction(auction.id, errand),
      success: '已结束',
    })
  }

  return { selectRecord: withSubmit(ref(false), select), giveUp }
}

/** Asks what to do with the deposit. null if the auction has none, undefined if the user cancels. */
async function chooseDeposit(terms: StartedAuction | null): Promise<DepositChoice | null | undefined> {
  if (terms?.depositRequired !== 1) return null
  const choice = await actionSheet({
    title: `本场收了保证金 ￥${formatAmountOrDash(terms?.depositAmount)}，请选择处置方式`,
    items: DEPOSIT_CHOICES.map(({ label }) => label),
  })
  return DEPOSIT_CHOICES[choice ?? -1]
}

function dealText(
  auction: Auction,
  bid: AuctionRecord,
  best: AuctionRecord | undefined,
  terms: StartedAuction | null,
  deposit: DepositChoice | null,
): string {
  const { bidNo, unit, quantityText } = auction
  return [
    `竞拍单：${bidNo || '—'}`,
    `选定成交方：${bidderName(bid)} · ￥${formatAmountOrDash(bid.bidPrice)}/${unit || '单位'}`,
    best && best.id !== bid.id && `${bestLabel(auction)}：${unitPriceText(best.bidPrice, unit)}（${bidderName(best)}）`,
    `成交数量：${quantityText || '—'}`,
    deposit && `保证金处置：${deposit.short}`,
    deposit && terms?.depositRule && `（约定：${terms.depositRule}）`,
    '选定后立即结束本场竞价并生成订单，其他出价人自动落选，不可撤销',
  ]
    .filter(Boolean)
    .join('\n')
}

/** Shows the number of the new order. From there, the user opens the order or the list of orders. */
async function showOrder(
  order: Awaited<ReturnType<typeof selectAuctionRecord>>,
  view: OrderView,
  isHere: () => boolean,
): Promise<void> {
  const { confirm } = await modal({
    title: '已成交',
    content: `订单号 ${order?.orderNo || '—'}`,
    confirmText: '查看订单',
    cancelText: '订单列表',
  })
  if (!isHere()) return
  if (!confirm) void openPage(ORDER_LIST_PAGES[view], { tab: 'all' })
  else if (order?.orderId) void openPage('/pages-trade/order/detail', { id: order.orderId, view })
}
