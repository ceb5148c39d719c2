import { fetchRegionChildren, type Region } from '@/api/regions'
import type { Id } from '@/core/format/id'
import { getStored, setStored } from '@/platform/storage'

const ONE_DAY = 86_400_000

/** The cities of a province or the districts of a city. All lists are stored until a day after the last request. */
export async function regionsIn(parentId: Id): Promise<Region[]> {
  const stored = readLists()[parentId]
  if (Array.isArray(stored)) return stored as Region[]
  const regions = await fetchRegionChildren(parentId)
  setStored('fyw_region_cache_v1', { ts: Date.now(), data: { ...readLists(), [parentId]: regions } })
  return regions
}

function readLists(): Record<string, object[]> {
  const cache = getStored('fyw_region_cache_v1')
  return (cache && Date.now() - cache.ts < ONE_DAY && cache.data) || {}
}
