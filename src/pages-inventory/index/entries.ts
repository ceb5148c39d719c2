/*
 * Lists the shortcuts of the inventory home page, each with a label, a picture and the page it
 * opens.
 */
import type { PageUrl } from '@/routes'

/**
 * `PageUrl` lets the type checker reject a target outside the known routes. The pictures are plain
 * strings, so a wrong path there goes unnoticed.
 */
export const INVENTORY_HOME_ENTRIES: readonly { text: string; picture: string; url: PageUrl }[] = [
  { text: '进货登记', picture: 'inventory/in-purchase.png', url: '/pages-inventory/purchase/form' },
  { text: '销售登记', picture: 'inventory/in-sale.png', url: '/pages-inventory/sale/form' },
  { text: '库存盘点', picture: 'inventory/in-check.png', url: '/pages-inventory/check/form' },
  { text: '库存台账', picture: 'inventory/in-stock.png', url: '/pages-inventory/stock/list' },
  { text: '库存流水', picture: 'inventory/in-ledger.png', url: '/pages-inventory/ledger/list' },
  { text: '进货记录', picture: 'inventory/in-purchase-list.png', url: '/pages-inventory/purchase/list' },
  { text: '销售记录', picture: 'inventory/in-sale-list.png', url: '/pages-inventory/sale/list' },
  { text: '商品档案', picture: 'inventory/in-product.png', url: '/pages-inventory/product/list' },
]
