import type { StockBatch } from '@/api/stock'
import { loadMySitesAndSlots, type OwnSite, type StorageSlot } from '@/api/warehouses'
import { type Id, includesId } from '@/core/id'
import { type LoadedRecord, useRecord } from '@/core/record'
import { siteLabel, siteSlotLabel } from '@/domain/warehouse'

/** Where goods lie, as a form keeps it: a room, or one of its slots. */
export interface Place {
  locationId: Id
  /** Of its warehouse. */
  whId: Id
  label: string
}

export function placeOf(site: OwnSite, slot?: StorageSlot): Place {
  const { locationId } = slot ?? site
  return { locationId, whId: site.whId!, label: slot ? siteSlotLabel(site, slot) : siteLabel(site) }
}

/** From whom a room is rented: the market, or another merchant. */
export function leaseSourceText({ source }: Pick<OwnSite, 'source'>): string {
  return source === 'primary' ? '一级承租' : '转租'
}

/** The user's rooms. The only one is taken by itself: `useOwnSites((place) => fill({ place }))`. */
export function useOwnSites(take: (place: Place) => void): LoadedRecord<OwnSite[]> {
  const sites = useRecord(async () => {
    const found = await loadMySitesAndSlots()
    if (found.length === 1) take(placeOf(found[0]!))
    return found
  })
  void sites.load()
  return sites
}

/** What is free there: in a room with its slots, or in one slot. */
export function freeAt(
  place: Place | null,
  batches: readonly StockBatch[],
  sites: readonly OwnSite[] | null,
): StockBatch[] {
  if (!place) return []
  const site = sites?.find(({ locationId }) => String(locationId) === String(place.locationId))
  const ids = [place, ...(site?.slots ?? [])].map(({ locationId }) => locationId)
  return batches.filter(
    ({ locationId, availQuantity }) => includesId(ids, locationId ?? '') && Number(availQuantity) > 0,
  )
}
