import { watch } from 'vue'
import { fetchOrderTimeline, type Order, type OrderTimelineEntry, type OrderView } from '@/api/orders'
import type { Id } from '@/core/format/id'
import { type LoadedRecord, useRecord } from '@/core/data/use-record'

/**
 * What has happened to an order. It is asked for again when the order has changed, or when the order comes and this has
 * not, not whenever somebody looks at it.
 */
export function useOrderTimeline(
  id: Id | undefined,
  view: OrderView,
  order: LoadedRecord<Order, unknown>,
): LoadedRecord<OrderTimelineEntry[]> {
  const timeline = useRecord(() => fetchOrderTimeline(id!, view))
  if (id) void timeline.load()
  watch(
    () => order.value && JSON.stringify(order.value),
    (now, before) => now && before && timeline.load(),
  )
  watch(
    () => order.state,
    (state) => state === 'there' && timeline.state === 'failed' && timeline.load(),
  )
  return timeline
}
