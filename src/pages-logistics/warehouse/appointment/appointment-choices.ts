import { listMyLeasedSites, type LeasedSite } from '@/api/warehouse-leases'
import { listPickableWarrants, type StoredBatch } from '@/api/warehouse-warrants'
import { listStoreWarehouses, type Warehouse } from '@/api/warehouses'
import type { Id } from '@/core/format/id'
import type { Option } from '@/core/format/options'
import { formatWhQty } from '@/domain/warehouse'

export interface ArrivalChoice extends Option<Id> {
  sourceModule: 'self' | 'third'
}

/**
 * The warehouses that goods can be brought to, each once: first those in which the user rents a room, then the market's
 * own.
 */
export function arrivalChoices(
  sites: readonly Pick<LeasedSite, 'whId' | 'whName'>[],
  marketWarehouses: readonly Warehouse[],
): ArrivalChoice[] {
  const found = new Map<string, ArrivalChoice>()
  const add = (value: Id | null | undefined, label: string, sourceModule: ArrivalChoice['sourceModule']) => {
    if (value && !found.has(String(value))) found.set(String(value), { value, label, sourceModule })
  }
  for (const { whId, whName } of sites) add(whId, whName || '仓库', 'self')
  for (const { whId, whName } of marketWarehouses) add(whId, `${whName || '仓库'}（平台仓）`, 'third')
  return [...found.values()]
}

/**
 * Loads the choices. If the market's own warehouses can't be loaded, the user can still choose those in which they rent
 * a room.
 */
export async function fetchArrivalChoices(): Promise<ArrivalChoice[]> {
  const [sites, marketWarehouses] = await Promise.all([listMyLeasedSites(), listStoreWarehouses().catch(() => null)])
  if (!marketWarehouses && !sites.length) throw new Error('[appointment] 仓库加载失败')
  return arrivalChoices(sites, marketWarehouses ?? [])
}

export interface PickUpChoice extends Option<Id> {
  batch: StoredBatch
}

/** CD2026120101 · 洛川红富士·80毫米 · 30000斤 */
export function pickUpChoice(batch: StoredBatch): PickUpChoice {
  const { stockId, warrantNo, cargoName, specText, quantity, unitName } = batch
  const goods = [cargoName || '—', specText].filter(Boolean).join('·')
  const label = [warrantNo || '—', goods, `${formatWhQty(quantity)}${unitName ?? ''}`].join(' · ')
  return { value: stockId, label, batch }
}

export async function fetchPickUpChoices(): Promise<PickUpChoice[]> {
  return (await listPickableWarrants()).map(pickUpChoice)
}
