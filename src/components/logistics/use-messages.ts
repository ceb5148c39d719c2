import { ref, watch } from 'vue'
import {
  fetchLogisticsMessagePage,
  type LogisticsMessage,
  markAllLogisticsMessagesRead,
  markLogisticsMessageRead,
} from '@/api/logistics-messages'
import { useAction } from '@/core/action/use-action'
import { usePagedList } from '@/core/data/use-paged-list'
import { onPagePullDown, onPageShow } from '@/platform/pages'
import { useLogisticsRole, useLogisticsStore } from '@/store/logistics'
import { openPage } from '@/utils/router'

/** The messages of a shipper or driver: `const { list, act, readAll, open } = useMessages('driver', 20)`. */
export function useMessages(role: 'merchant' | 'driver', pageSize: number) {
  void useLogisticsRole(role)
  const logistics = useLogisticsStore()
  const list = usePagedList((paging) => fetchLogisticsMessagePage({ role, ...paging }), { pageSize })

  const refresh = () => Promise.all([list.refresh(), logistics.refreshUnread()])
  const act = useAction(refresh)

  // Each time the page is shown, all messages are marked as read, once they have loaded.
  const shouldMarkRead = ref(false)
  onPageShow(async () => {
    await logistics.refreshUnread()
    shouldMarkRead.value = true
  })
  watch(
    () => shouldMarkRead.value && !list.isRefreshing && (list.rows.length > 0 || list.state === 'end'),
    (hasLoaded) => hasLoaded && markAllRead().catch(() => {}),
  )

  async function markAllRead() {
    shouldMarkRead.value = false
    const { unread } = logistics
    if (unread) await markAllLogisticsMessagesRead(role)
    for (const message of list.rows) message.unread = false
    if (unread) await logistics.refreshUnread()
  }
  onPagePullDown(logistics.refreshUnread)

  function readAll(success: string) {
    return act({ record: null, send: () => markAllLogisticsMessagesRead(role), success })
  }

  /** Marks the message as read and opens its waybill. Returns false if it is not about a waybill. */
  function open(message: LogisticsMessage): boolean {
    if (message.unread) {
      message.unread = false
      void markLogisticsMessageRead(message.id).then(logistics.refreshUnread, () => {})
    }
    const id = message.demandId || message.orderId
    if (id) void openPage('/pages-logistics/order/detail/index', { id, role })
    return Boolean(id)
  }

  return { list, act, readAll, open }
}
