import type { Agreement } from '@/api/agreements'
import { dayOf } from '@/core/format/days'
import { type Numeric, formatAmountOrDash, toNumberOrNull, trimNumberText } from '@/core/format/numbers'

/** ￥2.80 */
export function priceText(price: Numeric): string {
  return price == null ? '—' : `￥${formatAmountOrDash(price)}`
}

/**
 * The price and its unit, for `price-text`. Without a price, the unit is part of the text (—/斤), because `price-text`
 * shows a unit only beside a number.
 */
export function unitPrice(price: Numeric, unit: string): { text: string; unit?: string } {
  return price == null ? { text: `—/${unit}` } : { text: priceText(price), unit }
}

/** 12.5, without the unit. */
export function quantityText(quantity: Numeric): string {
  return trimNumberText(quantity, 3) || '—'
}

/** How much of the agreed quantity has been supplied: 12.5（40%） */
export function fulfilledText({ fulfilledQty, fulfillRate }: Agreement): string {
  return `${quantityText(fulfilledQty)}（${fulfillRate || 0}%）`
}

/** 2026-12-31 ~ 2027-12-31 */
export function daysText(start: string | null | undefined, end: string | null | undefined): string {
  return `${dayOf(start) || '—'} ~ ${dayOf(end) || '—'}`
}

const SOON_DAYS = 30

/** How soon an active agreement ends. '' if it ends in more than 30 days, or is not active. */
export function expiryText({ agreementStatus, expireInDays }: Agreement): string {
  const days = agreementStatus === 2 ? toNumberOrNull(expireInDays) : null
  if (days === null || days > SOON_DAYS) return ''
  if (days < 0) return '已过期'
  return days === 0 ? '今天到期' : `还剩 ${days} 天到期`
}

/**
 * The CSS classes for tags of agreements, by tone (see `agreementStatusTone`). Beware: the tones `go` and `wait` have
 * other colours than the classes of the same name.
 */
export const TONE_TAGS = { go: 'wait', wait: 'go', ok: 'full', done: '', danger: 'bad' } as const
