import type { Id } from '@/core/id'
import { get, type RequestOptions } from '@/core/request'
import { getList } from './lists'

export interface Region {
  regionId: Id
  regionName: string
  zipCode?: string | null
  /** 1 a province, 2 a city, 3 a district. */
  level?: number | null
}

/** Regions are asked for in the middle of a form: a weak network gets two more chances. */
export const regionRequestOptions: RequestOptions = { retry: 2 }

/** What lies in a region; without one, the provinces. Only a list is an answer: anything less doesn't say "nothing". */
export async function fetchRegionChildren(parentId?: Id): Promise<Region[]> {
  const regions = await get<Region[] | null>('app/region/children', parentId ? { parentId } : {}, regionRequestOptions)
  if (!Array.isArray(regions)) throw new TypeError('[region] 返回的不是列表')
  return regions
}

export function fetchRegions(ids: readonly Id[]): Promise<Region[]> {
  return getList('app/region/by-ids', { ids: ids.join() }, regionRequestOptions)
}

/** The region of an official code with those that it lies in. */
export function fetchRegionsOfCode(zipCode: string): Promise<Region[]> {
  return getList('app/region/by-zip', { zipCode }, regionRequestOptions)
}
