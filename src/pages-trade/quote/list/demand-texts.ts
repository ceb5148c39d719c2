import type { PurchaseDemand } from '@/api/purchases'
import { unitPriceText } from '@/components/trade/order-texts'
import { parseTimeMs } from '@/core/format/server-clock'
import { shortTimeText } from '@/core/format/text'

/** The terms of a demand. Name and quantity are shown elsewhere. */
export function demandRows(demand: PurchaseDemand): [label: string, value: string][] {
  const { expectPrice, unit, expectOrigin, receiveAddress, validUntil, deliveryTimeText } = demand
  return [
    ['期望价', Number(expectPrice) ? unitPriceText(expectPrice, unit) : '面议'],
    ['期望货源地', expectOrigin || '不限'],
    ['收货地', shortAddress(receiveAddress)],
    ['截止时间', validUntil?.slice(5, 10) || '不设限'],
    ['要货时间', deliveryTimeText || '未要求'],
  ]
}

const CITY = /^.{2,8}?(?:市(?!场)|[州盟])/
const DISTRICT = /^.{1,8}?(?:市(?!场)|[区县旗])/

/** The start of an address, up to its city and district. If it names neither, its first eight characters. */
export function shortAddress(address?: string | null): string {
  const text = address?.trim() ?? ''
  const [city = ''] = CITY.exec(text) ?? []
  const [district = ''] = DISTRICT.exec(text.slice(city.length)) ?? []
  return city + district || text.slice(0, 8) || '未填'
}

/** 12-24 23:59 */
export function momentText(time: string | null | undefined): string {
  return Number.isNaN(parseTimeMs(time)) ? '' : shortTimeText(time)
}

/** The result of a demand that ended in a deal. Shown if the back end no longer returns its quotes. */
export function resultRows(demand: PurchaseDemand): [label: string, value: string][] {
  const { selectedSupplierName, dealPrice, unit, completeTime } = demand
  return [
    ['成交供应商', selectedSupplierName || '—'],
    ['成交价', unitPriceText(dealPrice, unit) || '—'],
    ['成交时间', momentText(completeTime)],
  ]
}
