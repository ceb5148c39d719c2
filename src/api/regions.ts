import type { Id } from '@/core/format/id'
import type { RequestOptions } from '@/core/request/request'
import { getList } from './lists'
import { withNumbers } from './numbers'

export interface Region {
  regionId: Id
  regionName: string
  zipCode?: string | null
  /** 1 a province, 2 a city, 3 a district. */
  level?: number | null
}

/** Regions are asked for in the middle of a form: a weak network gets two more chances. */
export const regionRequestOptions: RequestOptions = { retry: 2 }

/** What lies in a region; without one, the provinces. */
export function fetchRegionChildren(parentId?: Id): Promise<Region[]> {
  return getList('app/region/children', parentId ? { parentId } : {}, regionRequestOptions)
}

export function fetchRegions(ids: readonly Id[]): Promise<Region[]> {
  return getList('app/region/by-ids', { ids: ids.join() }, regionRequestOptions)
}

/** The region of an official code with those that it lies in. */
export function fetchRegionsOfCode(zipCode: string): Promise<Region[]> {
  return withNumbers(getList('app/region/by-zip', { zipCode }, regionRequestOptions), { level: true })
}
