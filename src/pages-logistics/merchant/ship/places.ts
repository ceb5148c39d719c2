import type { NewAddress } from '@/api/addresses'
import { clearAutofilled } from '@/core/form/autofill'
import { ADDRESS_IN_MARKET } from '@/domain/address-const'
import { LONG_HAUL_CITIES } from '@/domain/logistics-const'
import type { DemandForm } from './form'
import { type Side, SIDES } from './sides'

// ---- entries of the address book

/**
 * The address in one line, such as "A12 丰屿湾市场" for a stall. If the user has picked the stall from the address book
 * (`isPicked`), the market comes first: "丰屿湾市场 A12".
 */
export function addressText(address: NewAddress, isPicked: boolean): string {
  const [stall, region, detail] = [address.locationText, address.regionText, address.detailAddr].map(
    (text) => text?.trim() ?? '',
  )
  const hasMarketFirst = isPicked && address.addrType === ADDRESS_IN_MARKET
  const parts = hasMarketFirst ? [detail, stall] : [stall || region, detail]
  return [...new Set(parts)].filter(Boolean).join(' ')
}

export interface BookPlace {
  /** Used to find the city if the address doesn't contain it. */
  region: string
  /** The fields that the entry has filled in: address, contact and phone number. */
  brought: Partial<DemandForm>
}

/** The fields to fill in from an entry of the address book. Fields that it has no value for are left out. */
export function patchForAddress(side: Side, address: NewAddress, isPicked = false): Partial<DemandForm> {
  const { detail, book, contact, phone } = SIDES[side].fields
  const values = {
    [detail]: addressText(address, isPicked),
    [contact]: address.contactName,
    [phone]: address.contactPhone,
  }
  const brought = Object.fromEntries(Object.entries(values).filter(([, value]) => value))
  return { ...brought, [book]: { region: address.regionText ?? '', brought } }
}

/**
 * Changes the address. The contact from the address book stays if the user only adds something to its address. For
 * another address, the contact is removed.
 */
export function patchForDetail(side: Side, form: DemandForm, text: string): Partial<DemandForm> {
  const { detail, book } = SIDES[side].fields
  const { brought } = form[book] ?? {}
  if (!brought || text.includes(brought[detail] ?? '')) return { [detail]: text }
  return { ...clearAutofilled(form, brought), [detail]: text, [book]: null }
}

export type PlaceToSave = Required<Pick<NewAddress, 'addrUsage' | 'detailAddr' | 'contactName' | 'contactPhone'>>

/**
 * The addresses of a transport that are not in the address book. The same place with another phone number counts as
 * another address.
 */
export function placesToSave(form: DemandForm, book: readonly NewAddress[]): PlaceToSave[] {
  const places = Object.values(SIDES).map(({ usage, fields }) => ({
    addrUsage: usage,
    detailAddr: form[fields.detail].trim(),
    contactName: form[fields.contact].trim(),
    contactPhone: form[fields.phone].trim(),
  }))
  return places.filter((place) => place.detailAddr && !book.some((address) => isSame(place, address)))
}

function isSame({ detailAddr, contactPhone }: PlaceToSave, address: NewAddress): boolean {
  const texts = [address.detailAddr, addressText(address, true), addressText(address, false)]
  const isPlace = texts.some((text) => withoutBlanks(text) === withoutBlanks(detailAddr))
  return isPlace && (!contactPhone || contactPhone === address.contactPhone?.trim())
}

function withoutBlanks(text: string | null | undefined): string {
  return (text ?? '').replace(/\s/g, '')
}

// ---- the city that drivers see

/**
 * The names of provinces, which are removed before a city is looked for. Without 省, their last character could form a
 * city with the next one: 陕西安康 is not 西安.
 */
const PROVINCE =
  /(^|[^一-龥])(?:河北|山西|辽宁|吉林|黑龙江|江苏|浙江|安徽|福建|江西|山东|河南|湖北|湖南|广东|海南|四川|贵州|云南|陕西|甘肃|青海|内蒙古|广西|西藏|宁夏|新疆)(?!市)/g

/** The usual destinations of long hauls. Streets that are named after them, such as 北京路, don't count. */
const CITIES = LONG_HAUL_CITIES.map((city) => ({ city, name: new RegExp(`${city}(?![东南西北中]?大?[路街道])`) }))

/**
 * Matches what comes before 市 in words that are no cities: 超市, 早市, 夜市, 菜市 and 城市. Some cities end in 城市, too, such as
 * 盐城市. These have only one character before 城.
 */
const NO_CITY = /[超早夜菜]$|..城$/

/** The city in an address. '' if there is none, or if several of `CITIES` are in it. */
export function cityOf(address: string): string {
  const text = address.replace(PROVINCE, '$1 ')
  const found = CITIES.filter(({ name }) => name.test(text))
  if (found.length) return found.length === 1 ? found[0]!.city : ''
  const names = Array.from(text.matchAll(/([^\s省市区县]{2,})市(?!场|部|广场)/g), ([, name]) => name!)
  return names.find((name) => !NO_CITY.test(name)) ?? ''
}
