import { computed, shallowRef, watch } from 'vue'
import { fetchWaybillMonitorPage, type WaybillMonitor } from '@/api/logistics-admin'
import { fetchWaybillCounts } from '@/api/waybills'
import { withOnRefresh } from '@/core/data/list-wrappers'
import { useFilteredList } from '@/core/data/use-filtered-list'
import { useRecord } from '@/core/data/use-record'
import { createRequestTicket } from '@/core/request/request-ticket'
import { ADMIN_WAYBILL_TABS } from '@/domain/logistics-const'
import { statPresetOf } from '@/domain/stat-presets'
import type { MonitorFilters } from './filters'

/**
 * The list of waybills for an administrator, with sums over all its pages. It reloads when `filters`, a reactive
 * object, changes.
 */
export function useMonitor(filters: { chosen: MonitorFilters; word: string; tabKey: string }) {
  /** The query that the list and the tab counts share. */
  const query = computed(() => {
    const { preset, vehicleRequirement, temperatureReq } = filters.chosen
    return {
      days: statPresetOf(preset).days,
      keyword: filters.word || undefined,
      vehicleRequirement: vehicleRequirement || undefined,
      temperatureReq: temperatureReq || undefined,
    }
  })

  const figures = shallowRef<WaybillMonitor>()
  /** Options for the filters. If an answer lacks the field for them, the former ones stay. */
  const vehicles = shallowRef<readonly string[]>([])
  const temperatures = shallowRef<readonly string[]>([])
  const tickets = createRequestTicket()

  const waybills = useFilteredList(filters, async ({ page, pageSize }) => {
    const ticket = tickets.begin()
    const { key: tabKey, statuses } = ADMIN_WAYBILL_TABS.find(({ key }) => key === filters.tabKey)!
    const answer = await fetchWaybillMonitorPage({ tabKey, statuses, ...query.value, page, pageSize })
    if (tickets.isCurrent(ticket)) {
      figures.value = answer
      vehicles.value = answer.vehicleOptions ?? vehicles.value
      temperatures.value = answer.temperatureOptions ?? temperatures.value
    }
    return answer
  })

  const counts = useRecord(() => fetchWaybillCounts({ role: 'admin', ...query.value }))
  watch(query, counts.load)
  /** The count on the tab 待接单. The other tabs have none. */
  const pending = computed(() => (counts.state === 'failed' ? 0 : (counts.value?.pending ?? 0)))

  return { list: withOnRefresh(waybills, counts.load), figures, vehicles, temperatures, pending }
}
