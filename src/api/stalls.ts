import type { Id } from '@/core/format/id'
import { getList } from './lists'

/** An area of the market, with its stalls. */
export interface StallArea {
  regionId: Id
  regionName: string
  stalls?: Stall[] | null
}

export interface Stall {
  resourceId: Id
  /** The number on the sign of the stall. */
  resourceCode?: string | null
  resourceName: string
}

export function fetchStallAreas(): Promise<StallArea[]> {
  return getList('app/market/stalls')
}
