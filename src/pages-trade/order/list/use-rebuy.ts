import { reactive, ref, shallowRef } from 'vue'
import type { Order } from '@/api/orders'
import type { ListingSummary } from '@/api/products'
import { fetchRebuyTarget, type RebuyTarget } from '@/api/rebuy'
import { useLazySheet } from '@/components/sheet/use-lazy-sheet'
import { useAction } from '@/core/action/use-action'
import type { Id } from '@/core/format/id'
import { markTopPage } from '@/core/page/top-page'
import { hideLoading, loading, toast } from '@/core/ui/feedback'
import { addIntent } from '@/utils/intent-list'
import { openPage } from '@/utils/router'

/** To buy the goods again, or to put them on the intent list for later. */
export type RebuyMode = 'rebuy' | 'intent'

const NOTHING: Readonly<Record<RebuyMode, string>> = {
  rebuy: '商品已下架，暂无同款商品',
  intent: '商品已下架，暂无可加入意向的同款商品',
}

/** Finds the goods of an order again. If they are no longer on sale, a sheet offers similar ones. */
export function useRebuy() {
  const sheet = useLazySheet(() => import('./rebuy-sheet.vue'))
  const candidates = shallowRef<ListingSummary[]>([])
  const mode = ref<RebuyMode>('rebuy')
  const act = useAction()

  /** Blocks the page while the goods are looked up. */
  async function find({ id }: Order, requestedMode: RebuyMode) {
    const isHere = markTopPage()
    loading()
    try {
      const target = await fetchRebuyTarget(id)
      if (isHere()) await offer(target, requestedMode)
    } catch (error) {
      console.warn('[rebuy] 没有取到同款：', error)
    } finally {
      hideLoading()
    }
  }

  async function offer({ productId, candidates: found }: RebuyTarget, requestedMode: RebuyMode) {
    mode.value = requestedMode
    if (productId) return pick(productId)
    if (!found.length) return toast(NOTHING[requestedMode])
    candidates.value = found
    await sheet.open()
  }

  function pick(productId: Id) {
    sheet.shown = false
    if (mode.value === 'rebuy') return openPage('/pages-trade/hall/detail', { id: productId })
    return act({ record: { productId }, send: () => addIntent(productId), success: '已加入意向' })
  }

  return reactive({ sheet, candidates, mode, find, pick })
}
