import type { Auction, AuctionDetail } from '@/api/auctions'
import { unitPriceText } from '@/components/trade/order-texts'
import { type Numeric, formatYuan, isEmptyValue, toNumberOrNull } from '@/core/format/numbers'
import { parseTimeMs } from '@/core/format/server-clock'
import { dateTimeText, trimSeconds } from '@/core/format/text'
import type { DialogOptions } from '@/core/ui/feedback'
import { auctionMode, isTender } from '@/domain/auction'
import type { PublishEntry } from '@/store/publish-entries'

/**
 * An auction as the back end sends it for one company: `biddable`, the deposit and other fields depend on the company.
 * `tenantCode` is the code of this company; '' for none.
 */
export interface CompanyAuction extends AuctionDetail {
  tenantCode: string
}

const LABELS = {
  auction: {
    details: '商品详情',
    quantity: '挂牌量',
    startPrice: '起拍价',
    stepPrice: '加价幅度',
    best: '当前最高价',
    last: '最终最高价',
    rule: '报价最高者得',
  },
  tender: {
    details: '需求详情信息',
    quantity: '采购量',
    startPrice: '最高限价',
    stepPrice: '减价幅度',
    best: '当前最低价',
    last: '最终最低价',
    rule: '报价最低者得',
  },
} as const

export function labelsFor(auction: Auction): (typeof LABELS)[keyof typeof LABELS] {
  return LABELS[auctionMode(auction)]
}

/** The best bid, or the starting price if there is none. */
export function priceNow({ currentPrice, startPrice }: Auction): Numeric {
  return isEmptyValue(currentPrice) ? startPrice : currentPrice
}

/** 即将开始 · 05:30 开拍 */
export function openingText({ startTime }: Auction): string {
  const time = trimSeconds(startTime).slice(11)
  return time ? `即将开始 · ${time} 开拍` : '即将开始'
}

/** The goods and the terms, for `label-rows`. Leaves out what the title says already. */
export function detailRows(auction: AuctionDetail): [label: string, value: string | undefined][] {
  const { title, variety, grade, spec, unit, stepPrice } = auction
  const labels = labelsFor(auction)
  const rows: [string, string | null | undefined][] = [
    ['品种', variety === title?.split(' | ')[0]?.trim() ? '' : variety],
    ['品级', grade && title?.includes(grade) ? '' : grade],
    ['规格', spec],
    [labels.quantity, auction.quantityText],
    [labels.startPrice, unitPriceText(auction.startPrice, unit)],
    [labels.stepPrice, isEmptyValue(stepPrice) ? '' : `≥ ${unitPriceText(stepPrice, unit)}`],
    ['开拍时间', dateTimeText(auction.startTime)],
    ['截止时间', dateTimeText(auction.validUntil)],
  ]
  return rows.map(([label, value]) => [label, value?.trim()])
}

// ---- bidding

/** Bidders buy in an auction, and sell in a tender. */
export function bidderEntry(auction: Auction): PublishEntry {
  return isTender(auction) ? 'supply' : 'purchase'
}

/** The price that the user has tapped or typed. */
export interface BidChoice {
  quick: { label: string; price: Numeric } | null
  /** null unless the user types a price. */
  typed: string | null
}

export const NO_CHOICE: Readonly<BidChoice> = { quick: null, typed: null }

/** Whether the user has tapped this suggested price. It no longer counts once the back end suggests another one. */
export function isChosen({ quick, typed }: BidChoice, { label, price }: { label: string; price: Numeric }): boolean {
  return typed === null && quick?.label === label && Number(quick.price) === Number(price)
}

export function chosenPrice(choice: BidChoice, { quickPrices }: AuctionDetail): number | null {
  const price = choice.typed ?? quickPrices?.find((row) => isChosen(choice, row))?.price
  const number = toNumberOrNull(typeof price === 'string' ? price.trim() : price)
  return number && number > 0 ? number : null
}

/**
 * What bidders rely on when they pay the deposit, for `createChangeCheck`: the terms of an auction can change until it
 * begins.
 */
export function depositFacts(auction: AuctionDetail): Record<string, string> {
  const labels = labelsFor(auction)
  return {
    保证金: formatYuan(auction.depositAmount),
    [labels.quantity]: auction.quantityText ?? '',
    [labels.startPrice]: unitPriceText(auction.startPrice, auction.unit),
  }
}

const DEFAULT_DELAY_SEC = 120

/** The question before a bid that extends the auction. */
export function delayQuestion({ delayThresholdSec, delayDurationSec, maxDelaySec }: AuctionDetail): DialogOptions {
  const minutes = (seconds: number | null | undefined) =>
    Math.max(1, Math.round((Number(seconds) > 0 ? Number(seconds) : DEFAULT_DELAY_SEC) / 60))
  const maxMinutes = Math.round((Number(maxDelaySec) || 0) / 60)
  const effect =
    `距截止不足 ${minutes(delayThresholdSec)} 分钟，` +
    `本次出价会把截止时间顺延到「出价后 ${minutes(delayDurationSec)} 分钟」，并且可以反复顺延` +
    `${maxMinutes > 0 ? `（本场最多顺延 ${maxMinutes} 分钟）` : '（不封顶）'}—— 别人再出价，时间就再往后延。`
  return {
    title: '已进入延时时段',
    content: `${effect}\n\n确认仍要现在出价？`,
    confirmText: '仍要出价',
    cancelText: '再等等',
  }
}

/**
 * The message after a bid that has extended the auction. '' if the end is still the same, or earlier: a bid at the
 * ceiling price ends the auction at once.
 */
export function delayedText(before: string | null | undefined, after: string | null | undefined): string {
  if (!before || !after || parseTimeMs(after) <= parseTimeMs(before)) return ''
  const [end] = /\d\d-\d\d[ T]\d\d:\d\d/.exec(after) ?? /\d\d:\d\d:\d\d/.exec(after) ?? [after]
  return `出价成功，截止已顺延至 ${end.replace('T', ' ')}`
}

/** Notes below the bid button. */
export function bidNotes(auction: AuctionDetail, isOver: boolean): string[] {
  const { biddable, depositPayable, depositRequired, blockReason } = auction
  if (isOver) return ['已截止（等待系统结算）']
  const isSecured = depositRequired === 1 && !depositPayable
  return [
    !biddable && blockReason,
    depositPayable && '未中标或订单关闭会自动全额退还',
    (biddable || depositPayable) && `出价即视为同意竞拍须知${isSecured ? '，保证金将在竞拍失败后自动解冻' : ''}`,
  ].filter((note) => typeof note === 'string')
}

// ---- the result

export function resultOf(auction: AuctionDetail): {
  label: string
  price: string
  facts: string[]
  text?: string | null
} {
  const { statusKey, dealPrice, bidRound, bidderCount, statusText } = auction
  const isDealt = statusKey === 'deal' && !isEmptyValue(dealPrice)
  return {
    label: isDealt ? '成交价' : labelsFor(auction).last,
    price: formatYuan(isDealt ? dealPrice : priceNow(auction)) || '￥—',
    facts: [bidRound && `共 ${bidRound} 轮出价`, bidderCount && `${bidderCount} 人参与`].filter(
      (fact) => typeof fact === 'string',
    ),
    text: RESULT_TEXTS[statusKey ?? ''] ?? statusText,
  }
}

const RESULT_TEXTS: Readonly<Record<string, string>> = {
  confirm: '已产生中标候选，等待发起方确认成单（平台不自动撑合）',
  deal: '本场已成交',
  failed: '本场已流拍（无人有效出价或发起方放弃）',
}
