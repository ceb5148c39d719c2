import type { Id } from '@/core/format/id'
import type { Errand } from '@/core/request/errand'
import { del, post, put } from '@/core/request/request'
import { distinct } from '@/domain/warehouse'
import { getList } from './lists'
import { listMyLeasedSites, type LeasedSite } from './warehouse-leases'

export interface Warehouse {
  whId: Id
  whName?: string | null
  whNo?: string | null
  address?: string | null
}

/** Some records have `id` and `name` instead of `whId` and `whName`. */
export async function listWarehouses(): Promise<Warehouse[]> {
  const rows = await getList<Warehouse & { id: Id; name?: string | null }>('app/warehouse/wh/list')
  return rows.map(({ id, name, ...row }) => ({ ...row, whId: row.whId ?? id, whName: row.whName || name }))
}

/** The warehouses that the market runs itself. Goods there get a warrant: see `WarehouseWarrant`. */
export function listStoreWarehouses(): Promise<Warehouse[]> {
  return getList('app/warehouse/third/warehouses')
}

/** A room in a warehouse, or a slot in a room. */
export interface WarehouseLocation {
  locationId: Id
  locationNo?: string | null
  locationCode?: string | null
}

export function listWarehouseLocations(whId: Id): Promise<WarehouseLocation[]> {
  return getList('app/warehouse/location/list', { whId })
}

// ---- slots: parts into which users divide their rooms

export interface StorageSlot {
  /** No other room or slot has the same id. */
  locationId: Id
  locationNo?: string | null
  remark?: string | null
}

export interface SiteWithSlots extends StorageSlot {
  whName?: string | null
  slots?: StorageSlot[] | null
}

export function listMySitesWithSlots(): Promise<SiteWithSlots[]> {
  return getList('app/warehouse/location/mine')
}

/** One of the user's rooms. Goods can be put into the room itself, or into one of its slots. */
export interface OwnSite extends LeasedSite {
  slots: StorageSlot[]
}

export async function loadMySitesAndSlots(): Promise<OwnSite[]> {
  return withSlots(...(await Promise.all([listMyLeasedSites(), listMySitesWithSlots()])))
}

export function withSlots(sites: readonly LeasedSite[], divided: readonly SiteWithSlots[]): OwnSite[] {
  const slots = new Map(divided.map((site) => [String(site.locationId), site.slots ?? []]))
  return sites.map((site) => ({ ...site, slots: slots.get(String(site.locationId)) ?? [] }))
}

export function addSlot(siteId: Id, slot: { locationNo: string; remark: string }, errand: Errand): Promise<unknown> {
  return post('app/warehouse/location/slot', { siteId, ...slot }, { errand })
}

export function changeSlot(slotId: Id, slot: { locationNo: string; remark: string }, errand: Errand): Promise<unknown> {
  return put('app/warehouse/location/slot', { slotId, ...slot }, { errand })
}

export function deleteSlot(slotId: Id, errand: Errand): Promise<unknown> {
  return del(`app/warehouse/location/slot/${slotId}`, undefined, { errand })
}

/**
 * Creates slots with the numbers `from` to `to`, except those that exist already. Resolves to the number of new slots.
 */
export async function makeSlots(siteId: Id, from: number, to: number, errand: Errand): Promise<number> {
  return Number(await post('app/warehouse/location/slot/batch', { siteId, from, to }, { errand })) || 0
}

// ---- specifications, as suggestions in forms for goods

/** The inspection centre's specifications, followed by those that the company has typed before. */
export async function listStockSpecs(): Promise<string[]> {
  const mute = { showError: false }
  const [official, typed] = await Promise.all([
    getList<{ label?: string | null; value?: string | null }>('app/quality/specs', {}, mute).catch(() => []),
    getList<string>('app/warehouse/spec/list', {}, mute).catch(() => []),
  ])
  return distinct([...official.map(({ label, value }) => label || value), ...typed])
}

export function rememberStockSpec(specName: string): Promise<unknown> {
  return post('app/warehouse/spec/remember', { specName }, { showError: false, errand: null })
}
