/*
 * Turns stock batches, leased sites and room requests into the short texts of the warehouse home
 * page. The functions keep no state and don't depend on each other. Missing fields are left out or
 * replaced by a general word, so that a sparse record still gives a readable text.
 */
import type { StockBatch } from '@/api/stock'
import type { LeasedSite, LeaseDemand } from '@/api/warehouse-leases'
import {
  daysLeftText,
  endsSoon,
  isLeasedFromMarket,
  periodText,
  tempTypeText,
} from '@/components/warehouse/lease-texts'
import { distinct, formatWhDate, formatWhQty, sumQuantities } from '@/domain/warehouse'
import { TEMP_TYPE } from '@/domain/warehouse-const'

export interface Headline {
  /**
   * A string only for the dash; otherwise a number.
   */
  value: string | number
  unit: string
}

/** The whole stock as one number: its quantity, or the number of products if their units differ. */
export function stockHeadline(batches: readonly StockBatch[], hasWarehouse: boolean): Headline {
  if (!batches.length) return { value: hasWarehouse ? '—' : 0, unit: '' }
  // `Number` is needed because a quantity can be a string such as '100.1'. Missing quantities and
  // zeros drop out here.
  const quantities = batches.map(({ quantity }) => quantity).filter((quantity) => Number(quantity) > 0)
  if (!quantities.length) return { value: '—', unit: '' }

  const units = distinct(batches.map(({ unitName }) => unitName))
  // Also taken if no batch has a unit. 梨 in both 斤 and 吨 is one product; if no batch has a name,
  // the batches themselves are counted.
  if (units.length !== 1) {
    return { value: distinct(batches.map(({ cargoName }) => cargoName)).length || batches.length, unit: '个品种' }
  }
  const sum = sumQuantities(quantities)
  return { value: sum >= 100 ? Math.round(sum) : Math.round(sum * 10) / 10, unit: units[0]! }
}

/** 砂糖橘 · 冷藏仓 */
export function wantedRoomText({ cargoCategory, tempType }: LeaseDemand): string {
  return [cargoCategory || '货物', tempTypeText(tempType)].filter(Boolean).join(' · ')
}

/** 砂糖橘 · 20吨 */
export function requestedGoodsText({ cargoCategory, expectQty, qtyUnit, tempType }: LeaseDemand): string {
  const quantity = formatWhQty(expectQty)
  // `formatWhQty` gives a dash for a missing quantity, which must not end up in front of a unit.
  const texts = [cargoCategory, quantity !== '—' && `${quantity}${qtyUnit || '吨'}`].filter(Boolean)
  return texts.join(' · ') || TEMP_TYPE[String(tempType)] || '库房'
}

export function leaseText(site: LeasedSite): string {
  // Without a start, the lease counts as unregistered, even if an end is known.
  const period = site.leaseStart ? periodText(site.leaseStart, site.leaseEnd) : '未登记'
  return `${isLeasedFromMarket(site) ? '我的租期' : '租期'} ${period}`
}

/** The lease of a merchant to whom the room has been let, or is about to be. */
export interface Sublease {
  text: string
  until: string
  endsSoon: boolean
  contractText: string
}

export function subleaseOf(site: LeasedSite): Sublease | undefined {
  const { occupied, subleasePending, sublesseeName, subleaseEnd, subleaseDaysLeft } = site
  const end = `至 ${formatWhDate(subleaseEnd)}`
  // Comes before the check for a pending sublease, so a site with both flags shows the current
  // tenant.
  if (occupied) {
    return {
      text: `已租给 ${sublesseeName || '商户'}`,
      until: [end, daysLeftText(subleaseDaysLeft)].filter(Boolean).join(' · '),
      endsSoon: endsSoon(subleaseDaysLeft),
      contractText: '看合同',
    }
  }
  if (subleasePending) return { text: '已接单，待双方签署', until: end, endsSoon: false, contractText: '去签署' }
}
