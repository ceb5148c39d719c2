/*
 * Defines the filters of the waybill monitor, their neutral values and the chips for those in use.
 */
import { type StatDatePreset, statPresetOf } from '@/domain/stat-presets'

export interface MonitorFilters {
  preset: StatDatePreset['key']
  vehicleRequirement: string
  temperatureReq: string
}

/**
 * A filter counts as active if it differs from its value here. The order of the keys is also the
 * order of the chips.
 */
export const NO_FILTERS: MonitorFilters = { preset: 'all', vehicleRequirement: '', temperatureReq: '' }

/** The active filters, as chips that the user can remove. */
export function filterChips(filters: MonitorFilters) {
  // `Object.keys` returns plain strings, so the cast restores the names of the filters.
  const names = Object.keys(NO_FILTERS) as (keyof MonitorFilters)[]
  return names
    .filter((name) => filters[name] !== NO_FILTERS[name])
    .map((name) => ({ name, label: name === 'preset' ? statPresetOf(filters.preset).text : filters[name] }))
}
