import type { Id } from '@/core/format/id'
import type { Errand } from '@/core/request/errand'
import { del, get, post, put, type RequestOptions } from '@/core/request/request'
import { ADDRESS_IN_MARKET, isAddressUsage } from '@/domain/address-const'
import { getList } from './lists'
import { withNumbers } from './numbers'

export interface NewAddress {
  /** 1: goods are loaded here, 2: goods are received here. See `ADDRESS_USAGE`. */
  addrUsage: number
  /** 1: inside the market. See `ADDRESS_TYPE_OPTIONS`. */
  addrType?: number | null
  /** For addresses inside the market: the stall or slot. */
  locationText?: string | null
  provinceCode?: string | null
  cityCode?: string | null
  districtCode?: string | null
  /** Province, city and district, such as 河北省保定市徐水区. Set by the back end. */
  regionText?: string | null
  detailAddr?: string | null
  contactName?: string | null
  contactPhone?: string | null
  remark?: string | null
  /** 1: the default address for its usage. */
  isDefault?: number | null
  /** The app always sends 1. */
  ownerType?: number | null
}

/** An entry of the user's address book. */
export interface ShopAddress extends NewAddress {
  addressId: Id
}

const NUMBERS = { addrUsage: true, addrType: true, isDefault: true, ownerType: true }

/** The addresses for one usage. Without `usage`, the whole address book. */
export function addressList(query: { usage?: number }, options?: RequestOptions): Promise<ShopAddress[]> {
  return withNumbers(getList('app/shop/address/list', query, options), NUMBERS)
}

export function addressDefault(usage: number): Promise<ShopAddress | null> {
  return withNumbers(get('app/shop/address/default', { usage }), NUMBERS)
}

export function addressAdd(address: NewAddress, errand: Errand): Promise<unknown> {
  return post('app/shop/address', address, { errand })
}

export function addressEdit(address: ShopAddress, errand: Errand): Promise<unknown> {
  return put('app/shop/address', address, { errand })
}

export function addressRemove(ids: Id | readonly Id[], errand: Errand): Promise<unknown> {
  return del(`app/shop/address/${[ids].join()}`, undefined, { errand })
}

export function addressSetDefault(id: Id): Promise<unknown> {
  return put(`app/shop/address/${id}/default`, undefined, { errand: null })
}

/** The addresses for one usage. The whole address book if `usage` is missing or not in `ADDRESS_USAGE`. */
export function addressesFor(usage?: number): Promise<ShopAddress[]> {
  return addressList(isAddressUsage(usage) ? { usage } : {})
}

/** Resolves to null if the requests fail, because the user can still type the address. */
export async function defaultAddressFor(usage: number): Promise<ShopAddress | null> {
  if (!isAddressUsage(usage)) return null
  const address = await addressDefault(usage).catch(() => null)
  if (address?.addressId) return address
  const addresses = await addressesFor(usage).catch(() => [])
  return addresses.find(isDefaultAddress) ?? null
}

export function isDefaultAddress({ isDefault }: NewAddress): boolean {
  return Number(isDefault) === 1
}

/** An address in one line, without repeated parts. */
export function formatAddressLine(address: NewAddress | null | undefined, withContact = false): string {
  if (!address) return ''
  const { regionText, locationText, detailAddr, contactName, contactPhone } = address
  const isInMarket = Number(address.addrType) === ADDRESS_IN_MARKET
  const parts = isInMarket ? [regionText, detailAddr, locationText] : [regionText, locationText, detailAddr]
  const line = joinTexts(new Set(parts.map((text) => text?.trim())))
  const contact = withContact ? joinTexts([contactName, contactPhone]) : ''
  return line + (contact && `（${contact}）`)
}

function joinTexts(texts: Iterable<string | null | undefined>): string {
  return [...texts].filter(Boolean).join(' ')
}
