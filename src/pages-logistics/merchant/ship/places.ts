import type { NewAddress } from '@/api/addresses'
import { withoutBrought } from '@/core/form/autofill'
import { ADDRESS_IN_MARKET } from '@/domain/address-const'
import { LONG_HAUL_CITIES } from '@/domain/logistics-const'
import type { DemandForm } from './form'
import { type Side, SIDES } from './sides'

// ---- addresses of the book

/** In one line. A stall that the user picks himself stands behind its market, all else behind its place. */
export function addressText(address: NewAddress, isPicked: boolean): string {
  const [place, region, detail] = [address.locationText, address.regionText, address.detailAddr].map(
    (text) => text?.trim() ?? '',
  )
  const isStall = isPicked && address.addrType === ADDRESS_IN_MARKET
  const parts = isStall ? [detail, place] : [place || region, detail]
  return [...new Set(parts)].filter(Boolean).join(' ')
}

export interface BookPlace {
  /** It may name the city. */
  region: string
  /** Address and person, by field. */
  brought: Partial<DemandForm>
}

/** What the form gets of an address. What that does not say is left out. */
export function placeFrom(side: Side, address: NewAddress, isPicked = false): Partial<DemandForm> {
  const { detail, book, contact, phone } = SIDES[side].fields
  const values = {
    [detail]: addressText(address, isPicked),
    [contact]: address.contactName,
    [phone]: address.contactPhone,
  }
  const brought = Object.fromEntries(Object.entries(values).filter(([, value]) => value))
  return { ...brought, [book]: { region: address.regionText ?? '', brought } }
}

/** Whoever stands in an address of the book belongs there, also when the user says more of the place, but to no other. */
export function withDetail(side: Side, form: DemandForm, text: string): Partial<DemandForm> {
  const { detail, book } = SIDES[side].fields
  const { brought } = form[book] ?? {}
  if (!brought || text.includes(brought[detail] ?? '')) return { [detail]: text }
  return { ...withoutBrought(form, brought), [detail]: text, [book]: null }
}

export type PlaceToSave = Required<Pick<NewAddress, 'addrUsage' | 'detailAddr' | 'contactName' | 'contactPhone'>>

/** The ends of a transport that the address book lacks. The same place with another phone is another address. */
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

// ---- the city that a driver reads

/** Without a 省 behind it, the name of a province runs into the next one: 陕西安康 is not 西安. */
const PROVINCE =
  /(^|[^一-龥])(?:河北|山西|辽宁|吉林|黑龙江|江苏|浙江|安徽|福建|江西|山东|河南|湖北|湖南|广东|海南|四川|贵州|云南|陕西|甘肃|青海|内蒙古|广西|西藏|宁夏|新疆)(?!市)/g

/** Not that of a street, such as 北京路. */
const CITIES = LONG_HAUL_CITIES.map((city) => ({ city, name: new RegExp(`${city}(?![东南西北中]?大?[路街道])`) }))

/** Of 超市, 早市, 夜市, 菜市 and 城市. Cities whose own name ends in 城 have two signs. */
const NO_CITY = /[超早夜菜]$|..城$/

/** The one city in an address; '' when it names several of the usual ones, or none. */
export function cityOf(address: string): string {
  const text = address.replace(PROVINCE, '$1 ')
  const found = CITIES.filter(({ name }) => name.test(text))
  if (found.length) return found.length === 1 ? found[0]!.city : ''
  const names = Array.from(text.matchAll(/([^\s省市区县]{2,})市(?!场|部|广场)/g), ([, name]) => name!)
  return names.find((name) => !NO_CITY.test(name)) ?? ''
}
