import { watch } from 'vue'
import { fetchOrderTimeline, type Order, type OrderTimelineEntry, type OrderView } from '@/api/orders'
import { type LoadedRecord, useRecord } from '@/core/data/use-record'
import type { Id } from '@/core/format/id'

/**
 * The history of an order. It doesn't refresh each time the user returns to the page, only when the order has changed.
 * If it has failed to load, it tries again when the order has loaded.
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
    (state) => state === 'loaded' && timeline.state === 'failed' && timeline.load(),
  )
  return timeline
}
