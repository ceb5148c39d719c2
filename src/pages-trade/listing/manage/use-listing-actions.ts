import { deleteProduct, type MyProductRow, putProductOnSale, takeProductOffSale } from '@/api/products'
import { useAction } from '@/core/action/use-action'
import { openPage } from '@/utils/router'
import type { ListingAction } from './listing-status'

export type ListingActions = ReturnType<typeof useListingActions>

export function useListingActions(refresh: () => unknown) {
  const act = useAction(refresh)

  return {
    publish: {
      label: '发布',
      run: (listing) =>
        act({
          record: listing,
          ask: { title: '确认发布', content: `确认发布「${listing.variety}」？` },
          send: () => putProductOnSale(listing),
          success: '已发布',
        }),
    },
    relist: {
      label: '重新上架',
      run: (listing) =>
        act({
          record: listing,
          ask: { title: '确认上架', content: `确认重新上架「${listing.variety}」？` },
          send: () => putProductOnSale(listing),
          success: '已上架',
        }),
    },
    takeOff: {
      label: '下架',
      run: (listing) =>
        act({
          record: listing,
          ask: { title: '确认下架', content: `确认下架「${listing.variety}」？`, danger: true },
          send: () => takeProductOffSale(listing),
          success: '已下架',
        }),
    },
    remove: {
      label: '删除',
      run: (listing) =>
        act({
          record: listing,
          ask: { title: '确认删除', content: `删除后不可恢复，确认删除「${listing.variety}」？`, danger: true },
          send: (errand) => deleteProduct(listing, errand),
          success: '已删除',
        }),
    },
    publishAgain: {
      label: '再发一次',
      run: ({ id, tenantCode }) => openPage('/pages-trade/product/publish', { fromId: id, tenantCode }),
    },
    openOrders: { label: '订单', run: ({ id }) => openPage('/pages-trade/order/sell', { productId: id }) },
  } satisfies Record<ListingAction, { label: string; run: (listing: MyProductRow) => unknown }>
}
