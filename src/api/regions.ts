import type { Id } from '@/core/format/id'
import type { RequestOptions } from '@/core/request/request'
import { getList } from './lists'
import { withNumbers } from './numbers'

export interface Region {
  regionId: Id
  regionName: string
  /** The official code of the region, such as "130600". Not a postal code, despite the name. */
  zipCode?: string | null
  /** 1: a province, 2: a city, 3: a district. */
  level?: number | null
}

/** Retries twice on a weak network, because regions are loaded while the user fills in a form. */
export const regionRequestOptions: RequestOptions = { retry: 2 }

/** The regions in a province or city. Without `parentId`, the provinces. */
export function fetchRegionChildren(parentId?: Id): Promise<Region[]> {
  return getList('app/region/children', parentId ? { parentId } : {}, regionRequestOptions)
}

export function fetchRegions(ids: readonly Id[]): Promise<Region[]> {
  return getList('app/region/by-ids', { ids: ids.join() }, regionRequestOptions)
}

/** Finds a region by its official code, such as "130600". Also returns the province and city that it belongs to. */
export function fetchRegionsOfCode(zipCode: string): Promise<Region[]> {
  return withNumbers(getList('app/region/by-zip', { zipCode }, regionRequestOptions), { level: true })
}
