import { addressAdd, addressesFor } from '@/api/addresses'
import { createErrand } from '@/core/request/errand'
import { confirm, toast } from '@/core/ui/feedback'
import { ADDRESS_IN_MARKET, ADDRESS_USAGE } from '@/domain/address-const'
import { getStored, setStored } from '@/platform/storage'

/** An address that the transport pages stored on the phone before there was an address book. */
interface OldContact {
  zone?: string
  detail?: string
  contact?: string
  phone?: string
}

const SIDES = [
  { key: 'origin', addrUsage: ADDRESS_USAGE.SHIP },
  { key: 'dest', addrUsage: ADDRESS_USAGE.RECEIVE },
] as const

type Side = (typeof SIDES)[number]

/**
 * Offers to move the addresses that the transport pages once stored on the phone into the address book: one for sending
 * goods, and one for receiving them. Leaves out an address if the book already has one of its kind. Resolves to true if
 * the user agrees.
 */
export async function offerOldContacts(): Promise<boolean> {
  if (!SIDES.some(readContact)) return false
  const addresses = await addressesFor().catch(() => null)
  if (!addresses) return false
  const missing = SIDES.filter(
    (side) => readContact(side) && !addresses.some(({ addrUsage }) => Number(addrUsage) === side.addrUsage),
  )
  if (!missing.length || !(await askUser())) return false

  try {
    for (const side of missing) await move(side)
    toast('已把旧的常用信息搬迁到地址簿')
  } catch {
    // What could not be moved stays on the phone, and is offered again.
  }
  return true
}

function askUser(): Promise<boolean> {
  return confirm(
    '检测到地址簿是空的，但物流模块里还留着旧的常用收发货信息。是否把它们搬成两条常用地址？（发货 → 常用发货地址，收货 → 常用送货地址）',
    '搬迁旧的常用信息',
    { confirmText: '搬迁', cancelText: '暂不', queued: true },
  )
}

async function move(side: Side): Promise<void> {
  const contact = readContact(side)
  if (!contact) return // the user has signed out meanwhile
  const zone = contact.zone?.trim() ?? ''
  const address = {
    addrUsage: side.addrUsage,
    addrType: ADDRESS_IN_MARKET,
    locationText: zone,
    detailAddr: contact.detail?.trim() || zone,
    contactName: contact.contact?.trim() ?? '',
    contactPhone: contact.phone?.trim() ?? '',
    isDefault: 1,
    ownerType: 1,
  }
  await addressAdd(address, createErrand())
  const contacts = getStored('logistics_common_addr')
  if (contacts) setStored('logistics_common_addr', { ...contacts, [side.key]: null })
}

/** Reads the storage each time, because it is cleared when the user signs out. */
function readContact({ key }: Side): OldContact | null {
  return (getStored('logistics_common_addr') || { origin: null, dest: null })[key]
}
