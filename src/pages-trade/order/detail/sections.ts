import { fetchDiyPage } from '@/api/diy'
import type { Order } from '@/api/orders'
import { ORDER_SOURCE } from '@/domain/trade-const'

/** What an order's page is made of, in the app's own order. */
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

/** No section of its own: the head shows the waybill in the place of the order's number. */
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

/** The type of the designed page that says which sections an order shows. */
export function pageTypeOf({ agreementId, sourceType }: Order): number {
  return agreementId ? PAGE_OF_PERIODS : (PAGES_BY_SOURCE[sourceType ?? 0] ?? PAGE_OF_ANY_ORDER)
}

/** What the market has designed for this type, else for all orders. Without either the app has a layout of its own. */
export async function fetchSectionKeys(pageType: number): Promise<string[]> {
  for (const type of new Set([pageType, PAGE_OF_ANY_ORDER])) {
    const items = await fetchDiyPage({ pageType: type }).catch(() => [])
    const keys = items.map((item) => item.type ?? '').filter((key) => key === WAYBILL_HEAD || isSection(key))
    if (keys.length) return keys
  }
  return []
}

/**
 * The market's layout may come when the app's own is being read. Then the advice above the goods stays there: all else
 * would jump.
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
