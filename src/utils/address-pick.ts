import type { ShopAddress } from '@/api/addresses'
import { ADDRESS_USAGE, isAddressUsage } from '@/domain/address-const'
import { push } from '@/platform/pages'
import { type PageResults, onPageResult } from './page-result'
import { buildPageUrl } from './router'

type Picked = PageResults['address']

/** Opens the address book, where the user picks an address for a form. `chan` names the field that it is for. */
export function pickAddress({ usage, chan }: { usage: number; chan: string }): void {
  if (!chan) return console.warn('[address-pick] 缺少 chan，已取消跳转（回调无法认领）')
  const query = { pick: 1, usage: isAddressUsage(usage) ? usage : ADDRESS_USAGE.RECEIVE, chan }
  void push(buildPageUrl('/pages-user/address/index', query)).catch(() => {})
}

/** For the setup of a form: `take` gets the address that the user picks after `pickAddress` with the same `chan`. */
export function onAddressPicked(chan: string, take: (address: ShopAddress | null, picked: Picked) => void): void {
  onPageResult('address', (picked) => {
    if (picked.chan !== chan) return false
    take((picked.address as ShopAddress | undefined) ?? null, picked)
  })
}

/**
 * For forms with a delivery address. Returns a function that opens the address book; `take` gets the address that the
 * user picks.
 */
export function useDeliveryAddress(chan: string, take: (address: ShopAddress | null) => void): () => void {
  onAddressPicked(chan, take)
  return () => pickAddress({ usage: ADDRESS_USAGE.RECEIVE, chan })
}
