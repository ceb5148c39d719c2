import { fetchDiyPage } from '@/api/diy'
import type { Order } from '@/api/orders'
import { ORDER_SOURCE } from '@/domain/trade-const'

/** The sections of an order's page, in the app's default order. */
const SECTIONS = [
  'orderBidProcess',
  'orderAgreementGuide',
  'orderGoods',
  'orderAmount',
  'orderContract',
  'orderQuote',
  'orderReview',
  'orderInfo',
  'orderTrack',
] as const

export type Section = (typeof SECTIONS)[number]

/**
 * Not a section: if the page design contains this key, the head of the page shows the waybill, if there is one, in place
 * of the order's status and number.
 */
const WAYBILL_HEAD = 'orderLogistics'

const isSection = (key: string): key is Section => SECTIONS.includes(key as Section)

const PAGE_OF_ANY_ORDER = 70
const PAGE_OF_PERIODS = 75
const PAGES_BY_SOURCE: Readonly<Record<number, number>> = {
  [ORDER_SOURCE.LISTING]: 71,
  [ORDER_SOURCE.QUOTE]: 72,
  [ORDER_SOURCE.AUCTION]: 73,
  [ORDER_SOURCE.AGREEMENT]: 74,
  [ORDER_SOURCE.STALL]: 76,
}

/**
 * The type under which the back end has the page design for this kind of order. A design says which sections the page
 * shows.
 */
export function pageTypeOf({ agreementId, sourceType }: Order): number {
  return agreementId ? PAGE_OF_PERIODS : (PAGES_BY_SOURCE[sourceType ?? 0] ?? PAGE_OF_ANY_ORDER)
}

/**
 * The sections in the market's design for this page type, else in its design for all orders. [] if there is neither:
 * then the app's default sections are shown.
 */
export async function fetchSectionKeys(pageType: number): Promise<string[]> {
  for (const type of new Set([pageType, PAGE_OF_ANY_ORDER])) {
    const items = await fetchDiyPage({ pageType: type }).catch(() => [])
    const keys = items.map((item) => item.type ?? '').filter((key) => key === WAYBILL_HEAD || isSection(key))
    if (keys.length) return keys
  }
  return []
}

/**
 * Keeps the suggestion of an agreement at the top if the market's design arrives while the user is already reading the
 * default sections. Otherwise the sections below it would move.
 */
export function withoutJump(sections: readonly Section[], before: readonly Section[] = []): readonly Section[] {
  const advice = 'orderAgreementGuide'
  const stays = before === SECTIONS && sections.includes(advice)
  return stays ? [advice, ...sections.filter((section) => section !== advice)] : sections
}

export function layoutOf(keys: readonly string[]): { sections: readonly Section[]; hasWaybillHead: boolean } {
  const sections = [...new Set(keys.filter(isSection))]
  return {
    sections: sections.length ? sections : SECTIONS,
    hasWaybillHead: !keys.length || keys.includes(WAYBILL_HEAD),
  }
}
