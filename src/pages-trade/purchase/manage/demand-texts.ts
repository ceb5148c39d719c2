import type { PurchaseDemand } from '@/api/purchases'
import { formatDecimal2, isEmptyValue } from '@/core/format/numbers'
import { parseTimeMs } from '@/core/format/server-clock'
import { PURCHASE_STATUS } from '@/domain/purchase-const'
import type { PageQuery } from '@/platform/pages'

const { PENDING, OPEN, PARTLY_DEALT, DEALT, CLOSED, EXPIRED } = PURCHASE_STATUS
const ONGOING: readonly number[] = [PENDING, OPEN, PARTLY_DEALT]
const ENDED: readonly number[] = [CLOSED, EXPIRED]

export const DEMAND_TABS = [
  { value: '', label: '全部' },
  { value: 'ongoing', label: '进行中' },
  { value: 'done', label: '已成交' },
  { value: 'ended', label: '已结束' },
] as const

export type DemandTab = (typeof DEMAND_TABS)[number]['value']

/** The tab that a link names, either directly or by a status code. */
export function tabOf({ tab, status }: PageQuery): DemandTab {
  const named = DEMAND_TABS.find(({ value }) => value === (tab === 'all' ? '' : tab))
  if (named) return named.value
  const code = Number(status)
  if (ONGOING.includes(code)) return 'ongoing'
  if (code === DEALT) return 'done'
  return ENDED.includes(code) ? 'ended' : ''
}

export function isOngoing({ status }: Pick<PurchaseDemand, 'status'>): boolean {
  return ONGOING.includes(Number(status))
}

export function demandState({ status }: PurchaseDemand): { state: string; isActive: boolean } {
  const code = Number(status)
  if (code === DEALT) return { state: '已成交', isActive: true }
  if (ENDED.includes(code)) return { state: '已结束', isActive: false }
  return { state: '进行中', isActive: isOngoing({ status }) }
}

export function demandName({ variety, categoryName, grade }: PurchaseDemand): string {
  return [variety || categoryName || '—', grade?.trim()].filter(Boolean).join(' · ')
}

/** The category; '' if the name of the demand says it already. */
export function categoryBadge({ variety, categoryName }: PurchaseDemand): string {
  const bare = (text: string) => text.replace(/[\s·・/\\|()（）[\]【】]/g, '')
  const category = categoryName ?? ''
  return bare(category) === bare(variety || category) ? '' : category
}

/** 每周 · 期望￥2.8/斤 · 产地不限 */
export function termsText({ freqText, expectPrice, unit, expectOrigin }: PurchaseDemand): string {
  const price = Number(expectPrice) > 0 ? `期望￥${formatDecimal2(expectPrice)}${unit ? `/${unit}` : ''}` : '价格面议'
  return [freqText?.trim(), price, expectOrigin?.trim() || '产地不限'].filter(Boolean).join(' · ')
}

/** The chosen supplier, else the number of quotes, else how long the demand has been published. */
export function quotesLine(
  demand: PurchaseDemand,
  now: number,
): { left: string; right: string; tone: 'go' | 'hot' | '' } {
  const { selectedSupplierName, dealPrice, quoteCount, lowestUnitPrice, createTime } = demand
  const yuan = (label: string, price: typeof dealPrice) =>
    isEmptyValue(price) ? '' : `${label}￥${formatDecimal2(price)}`
  if (selectedSupplierName) {
    return { left: `已选定 ${selectedSupplierName}`, right: yuan('成交', dealPrice), tone: 'go' }
  }
  if (Number(quoteCount) > 0) {
    return { left: `已收到 ${quoteCount}家报价`, right: yuan('最低', lowestUnitPrice), tone: 'hot' }
  }
  return { left: '未收到报价', right: ageText(createTime, now), tone: '' }
}

function ageText(createTime: string | null | undefined, now: number): string {
  const hours = Math.floor((now - parseTimeMs(createTime)) / 3_600_000)
  if (Number.isNaN(hours)) return ''
  if (hours < 1) return '已挂刚刚'
  return hours < 24 ? `已挂${hours}小时` : `已挂${Math.floor(hours / 24)}天`
}

/** 截至时间 12-31, or 完成时间 12-31 if the demand is over. */
export function endText(demand: PurchaseDemand): string {
  const { validUntil, completeTime } = demand
  const monthAndDay = (time: string | null | undefined) => time?.slice(5, 10)
  return isOngoing(demand)
    ? `截至时间 ${monthAndDay(validUntil) || '不设限'}`
    : `完成时间 ${monthAndDay(completeTime || validUntil) || '—'}`
}
