/*
 * Holds the seller's menu entries as plain data: order cells that pair an order tab with a
 * counter, and services that lead to a page. Counts are only named here; looking them up and
 * adding them is left to the code that reads the tables.
 */
import { ORDER_TAB } from '@/domain/trade-const'
import type { PageUrl } from '@/routes'

/** Orders that wait for the seller. */
export const MERCHANT_TODO_CELLS = [
  { text: '待确认', tab: ORDER_TAB.AWAIT_CONFIRM, counter: 'pending', picture: 'diy/order-pending.png' },
  { text: '待收款', tab: ORDER_TAB.AWAIT_COLLECT, counter: 'awaitCollect', picture: 'diy/order-awaitpay.png' },
  { text: '待发货', tab: ORDER_TAB.AWAIT_SHIP, counter: 'confirmed', picture: 'diy/order-confirmed.png' },
  { text: '待评价', tab: ORDER_TAB.AWAIT_REVIEW, counter: 'awaitReview', picture: 'diy/order-finished.png' },
] as const

interface Service {
  text: string
  /**
   * One character taken from `text`, such as 品 for 商品管理.
   */
  letter: string
  url: PageUrl
  /** The counts of auctions that are added up for the badge. */
  counters?: readonly ('draft' | 'pending' | 'running' | 'receivedQuotes')[]
}

export const SHOP_PAGE = '/pages-trade/shop/index'

/**
 * The started auctions name three counters: 2 drafts, 1 pending and 3 running would add up to a
 * badge of 6. An entry without `counters` has no counts to add.
 */
export const MERCHANT_SERVICES: readonly Service[] = [
  { text: '商品管理', letter: '品', url: '/pages-trade/listing/manage' },
  { text: '发布商品', letter: '发', url: '/pages-trade/product/publish' },
  { text: '我的店铺', letter: '店', url: SHOP_PAGE },
  { text: '企业资质', letter: '证', url: '/pages-user/cert/index' },
  { text: '企业信息', letter: '企', url: '/pages-user/enterprise/profile' },
  { text: '店铺评价', letter: '评', url: '/pages-trade/shop/reviews' },
  {
    text: '我的竞拍',
    letter: '竞',
    url: '/pages-trade/auction/started?mode=auction',
    counters: ['draft', 'pending', 'running'],
  },
  {
    text: '竞拍报价',
    letter: '报',
    url: '/pages-trade/auction/received?mode=auction',
    counters: ['receivedQuotes'],
  },
]
