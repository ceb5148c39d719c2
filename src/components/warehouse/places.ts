import { computed, reactive, toRefs } from 'vue'
import { listMyStock, type StockBatch } from '@/api/stock'
import { type LeasedSite, listMyLeasedSites } from '@/api/warehouse-leases'
import { listMySitesWithSlots, loadMySitesAndSlots, type OwnSite, type StorageSlot, withSlots } from '@/api/warehouses'
import { type LoadedRecord, useRecord } from '@/core/data/use-record'
import { type Id, includesId } from '@/core/format/id'
import { confirm } from '@/core/ui/feedback'
import { siteSlotLabel } from '@/domain/warehouse'

/** The place of goods in a form: a storage room, or one of its slots. */
export interface Place {
  locationId: Id
  /** The id of the warehouse. */
  whId: Id
  label: string
}

export function placeOf(site: LeasedSite, slot?: StorageSlot): Place {
  const { locationId } = slot ?? site
  return { locationId, whId: site.whId!, label: siteSlotLabel(site, slot) }
}

/**
 * Loads the user's storage rooms, with their slots. `preselect` is called if there is only one room, to fill it in:
 * `useOwnSites((place) => fill({ place }))`.
 */
export function useOwnSites(preselect: (place: Place) => void): LoadedRecord<OwnSite[]> {
  const sites = useRecord(async () => preselectSingle(await loadMySitesAndSlots(), preselect))
  void sites.load()
  return sites
}

/**
 * Like `useOwnSites`, but the rooms appear before their slots have loaded. For incoming goods, which don't need a slot.
 */
export function useRoomsAtOnce(preselect: (place: Place) => void): LoadedRecord<OwnSite[]> {
  const rooms = useRecord(async () => preselectSingle(await listMyLeasedSites(), preselect))
  const sitesWithSlots = useRecord(listMySitesWithSlots)
  const value = computed(() => rooms.value && withSlots(rooms.value, sitesWithSlots.value ?? []))
  const load = async () => void (await Promise.all([rooms.load(), sitesWithSlots.load()]))
  void load()
  return reactive({ ...toRefs(rooms), value, load }) as LoadedRecord<OwnSite[]>
}

function preselectSingle<Site extends LeasedSite>(sites: Site[], preselect: (place: Place) => void): Site[] {
  if (sites.length === 1) preselect(placeOf(sites[0]!))
  return sites
}

export function isSamePlace(a: Pick<Place, 'locationId'> | null, b: Pick<Place, 'locationId'> | null): boolean {
  return String(a?.locationId) === String(b?.locationId)
}

/** For `mayChange` of a `place-field`: asks whether to choose another place, because this clears the form's lines. */
export function mayChangePlace(what = '已填的明细'): Promise<boolean> {
  return confirm(`换位置会清空${what}，确定吗？`, '更换位置', { confirmText: '更换', danger: true })
}

/** The batches in a room and its slots, or in a single slot. */
export function batchesAt(
  place: Pick<Place, 'locationId'>,
  slots: readonly StorageSlot[],
  batches: readonly StockBatch[],
): StockBatch[] {
  const ids = [place, ...slots].map(({ locationId }) => locationId)
  return batches.filter(({ locationId }) => includesId(ids, locationId ?? ''))
}

/** The batches at a place that still have an available quantity. */
export async function fetchAvailableBatches(place: Place, sites: LoadedRecord<OwnSite[]>): Promise<StockBatch[]> {
  const [batches] = await Promise.all([listMyStock(), sites.value ?? sites.load()])
  // Without the rooms, their slots are unknown, and the batches in the slots would be missing from the result.
  if (!sites.value) throw new Error('[warehouse] 仓库加载失败')
  const slots = sites.value.find((site) => isSamePlace(site, place))?.slots ?? []
  return batchesAt(place, slots, batches).filter(({ availQuantity }) => Number(availQuantity) > 0)
}
