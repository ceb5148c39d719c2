import { onScopeDispose } from 'vue'
import type { ShopAddress } from '@/api/addresses'
import type { AppEvents } from '@/app-events'
import { ADDRESS_USAGE, isAddressUsage } from '@/domain/address-const'
import { off, on } from '@/platform/events'
import { pageStack, push } from '@/platform/pages'
import { buildPageUrl } from '@/utils/router'

type Picked = AppEvents['address:picked']

/** Opens the address book, where the user picks an address for the field of a form that `chan` names. */
export function pickAddress({ usage, chan }: { usage: number; chan: string }): void {
  if (!chan) return console.warn('[address-pick] 缺少 chan，已取消跳转（回调无法认领）')
  const query = { pick: 1, usage: isAddressUsage(usage) ? usage : ADDRESS_USAGE.RECEIVE, chan }
  void push(buildPageUrl('/pages-user/address/index', query)).catch(() => {})
}

/** For the setup of a form: takes what the user picks after `pickAddress` with the same `chan`. */
export function onAddressPicked(chan: string, take: (address: ShopAddress | null, picked: Picked) => void): void {
  const form = pageStack().at(-1)

  function listener(picked: Picked) {
    // The same form may be open twice: the address is for the one right below the address book.
    if (picked.chan !== chan || pageStack().at(-2) !== form) return
    try {
      take((picked.address as ShopAddress | undefined) ?? null, picked)
    } catch (error) {
      console.error(`[address-pick] 回填失败 chan=${chan}`, error)
    }
  }

  on('address:picked', listener)
  onScopeDispose(() => off('address:picked', listener))
}
