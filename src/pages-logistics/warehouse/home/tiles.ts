/*
 * Holds the link tiles of the warehouse home page as fixed lists, and picks those that suit a user
 * with or without a warehouse. Tiles that occur in several places are constants of their own, so
 * they can't drift apart. The lists are readonly because callers get the shared arrays themselves,
 * not copies.
 */
import type { PageUrl } from '@/routes'

export interface Tile {
  text: string
  /** The name of a PNG file in `warehouse/home/`. */
  picture: string
  /**
   * May carry a query, such as `?scope=mine` for 查看在库.
   */
  url: PageUrl
}

const LEASING: Tile = { text: '申请租赁', picture: 'ico-lease', url: '/pages-logistics/warehouse/lease/apply' }
const SCANNING: Tile = { text: '扫码作业', picture: 'ico-scan', url: '/pages-logistics/scan/index' }

const OWN_ROOMS: readonly Tile[] = [
  LEASING,
  { text: '入库', picture: 'ico-appt-in', url: '/pages-logistics/warehouse/self/inbound' },
  { text: '出库', picture: 'ico-scan', url: '/pages-logistics/warehouse/self/outbound' },
  { text: '移库', picture: 'act-move', url: '/pages-logistics/warehouse/self/move' },
  { text: '盘点', picture: 'ico-appt', url: '/pages-logistics/warehouse/self/stocktake' },
  { text: '查看在库', picture: 'ico-stock', url: '/pages-logistics/warehouse/stock/index?scope=mine' },
  { text: '库存记录', picture: 'ico-bill', url: '/pages-logistics/warehouse/doc/index' },
  { text: '数据统计', picture: 'ico-stats', url: '/pages-logistics/warehouse/report/index' },
]

const STORE: readonly Tile[] = [
  { text: '我的仓单', picture: 'ico-mine', url: '/pages-logistics/warehouse/warrant/index' },
  { text: '第三方仓库存', picture: 'ico-stock', url: '/pages-logistics/warehouse/third/stock' },
  { text: '盘点记录', picture: 'ico-appt', url: '/pages-logistics/warehouse/third/stocktake' },
]
const BOOKING: Tile = { text: '仓单预约', picture: 'ico-task', url: '/pages-logistics/warehouse/appointment/index' }

export const KEEPER_TILES: readonly Tile[] = [
  { text: '仓单作业', picture: 'ico-bell', url: '/pages-logistics/warehouse/appointment/keeper' },
  SCANNING,
]

/**
 * Without a warehouse, only the tile for renting one is left. Pass false only if that is known:
 * after a failed request, it would tell tenants to rent a room they already have.
 */
export function ownTiles(hasWarehouse: boolean): readonly Tile[] {
  return hasWarehouse ? OWN_ROOMS : [LEASING]
}

/** Links for the supervised warehouse, which the market runs itself. */
export function supervisedWarehouseTiles(hasWarehouse: boolean): readonly Tile[] {
  // Five tiles with a warehouse, with booking first and scanning last. Without one, just the three
  // of `STORE`.
  return hasWarehouse ? [BOOKING, ...STORE, SCANNING] : STORE
}
