import type { ArchiveItemRow } from '@/api/archives'
import type { RowKey } from '@/core/data/use-paged-list'
import { formatAmount, toNumberOrNull } from '@/core/format/numbers'
import type { TextByCode } from '@/core/format/options'
import type { PageUrl } from '@/routes'

export const ITEM_TITLES: TextByCode = {
  location: '货位',
  coldStorage: '冷库',
  house: '房屋',
  contract: '合同',
  bill: '账单',
  trade: '交易',
  utility: '水电',
  inspection: '质检',
}

/**
 * The detail page for a row, by the type of the list. `fields` are the row's fields that go into the address of that
 * page: a row that lacks one can't be opened.
 */
export const ITEM_PAGES: Readonly<Record<string, { url: PageUrl; fields: readonly (keyof ArchiveItemRow)[] }>> = {
  contract: { url: '/pages-archive/merchant/contract-detail', fields: ['sourceType', 'businessId'] },
  trade: { url: '/pages-archive/merchant/trade-detail', fields: ['orderId'] },
  inspection: { url: '/pages-archive/merchant/qc-detail', fields: ['inspectionId'] },
}

/** The colour of the tag with the trade mode: a class of `.tag`, by the code of the mode. */
export const TRADE_MODE_TONES: TextByCode = { 1: 'go', 2: 'note', 3: 'wait' }

/**
 * The unique key of a row. Undefined for rows without an id, such as bills. The list then compares the row objects
 * themselves, since two bills may have the same content.
 */
export function itemKey({ inspectionId, orderId, sourceType, businessId }: ArchiveItemRow): RowKey {
  return (inspectionId ?? orderId ?? (businessId && `${sourceType}-${businessId}`))!
}

/** 12.5 reads ￥12.50, or 12.50 吨 */
export function itemAmountText({ amount, amountUnit }: ArchiveItemRow): string {
  const text = formatAmount(amount)
  if (toNumberOrNull(amount) === null) return text
  const unit = amountUnit?.trim() || '元'
  return unit === '元' ? `￥${text}` : `${text} ${unit}`
}
