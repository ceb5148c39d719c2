import { labelOf, type Option } from '@/core/format/options'
import { config } from '@/env/config'

// The options of the address book. Codes may come from a page's query as text, so they are compared as numbers.

/** What an address is used for: goods are sent from it, or received there. */
export const ADDRESS_USAGE = { SHIP: 1, RECEIVE: 2 } as const

export const ADDRESS_USAGE_OPTIONS = [
  { value: 1, label: '常用发货地址', short: '发货', description: '装货 / 起运地点，发运输需求时默认带出' },
  { value: 2, label: '常用送货地址', short: '送货', description: '收货 / 到达地点，采购与下单时默认带出' },
] as const satisfies readonly (Option & { short: string })[]

export function isAddressUsage(value: unknown): boolean {
  return usageOption(value) !== undefined
}

export function addressUsageLabel(usage: unknown): string {
  return usageOption(usage)?.label ?? '未标记'
}

export function addressUsageShort(usage: unknown): string {
  return usageOption(usage)?.short ?? '—'
}

function usageOption(usage: unknown) {
  return ADDRESS_USAGE_OPTIONS.find(({ value }) => value === Number(usage))
}

/** The type of an address inside the market, such as a stall. */
export const ADDRESS_IN_MARKET = 1

export const ADDRESS_TYPE_OPTIONS = [
  { value: ADDRESS_IN_MARKET, label: '市场内档口/货位' },
  { value: 2, label: '外部仓库' },
  { value: 3, label: '门店' },
  { value: 4, label: '其他' },
] as const satisfies readonly Option[]

export function addressTypeLabel(type: unknown): string {
  return labelOf(ADDRESS_TYPE_OPTIONS, Number(type)) || '其他'
}

const MARKET = '丰屿湾蔬菜批发市场'

/** The market's own address. The codes are the back end's `regionId`s. */
export const MARKET_DEFAULT_ADDRESS = {
  provinceCode: '37',
  cityCode: '84',
  districtCode: '96',
  detailAddr: MARKET,
  fullText: `${config.homeRegion} · ${MARKET}`,
} as const
