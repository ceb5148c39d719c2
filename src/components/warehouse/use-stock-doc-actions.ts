import { confirmStockDoc, type StockDoc, voidStockDoc } from '@/api/stock-docs'
import { useAction } from '@/core/action/use-action'

/**
 * Functions to confirm or void a stock document that is open: see `isStockDocOpen`. `refresh` updates the page
 * afterwards.
 */
export function useStockDocActions(refresh: () => unknown, voidReason: 'App 现场作废' | 'App 待办作废') {
  const act = useAction(refresh)

  return {
    confirmDoc: (doc: StockDoc) =>
      act({
        record: doc,
        ask: { title: '确认单据', content: '确认后会变动库存，确定吗？', confirmText: '确认' },
        send: (errand) => confirmStockDoc(doc.type, doc.id, errand),
        success: '已确认',
      }),
    voidDoc: (doc: StockDoc) =>
      act({
        record: doc,
        ask: { title: '作废单据', content: '作废后不可恢复，确定吗？', confirmText: '作废', danger: true },
        send: (errand) => voidStockDoc(doc.type, doc.id, voidReason, errand),
        success: '已作废',
      }),
  }
}
