/*
 * Lists the shortcuts for drivers and for shippers, each with its text, picture and target page.
 */
import type { PageUrl } from '@/routes'

export interface Shortcut {
  text: string
  /** The name of a PNG file in `logistics/hub/`. */
  picture: string
  /**
   * Typed as `PageUrl`, so an address that doesn't fit that type is a compile error.
   */
  url: PageUrl
  /**
   * Names a count and doesn't hold one. Leave it out for a shortcut without a number, as the
   * driver's list does throughout.
   */
  counter?: 'pending' | 'unread'
}

export const DRIVER_SHORTCUTS: readonly Shortcut[] = [
  { text: '车辆维护', picture: 'ic-truck', url: '/pages-logistics/driver/vehicle/index' },
  { text: '查看运单', picture: 'ic-order', url: '/pages-logistics/driver/order/index' },
  { text: '预约入场', picture: 'ic-entry', url: '/pages-logistics/driver/booking/index' },
  { text: '入出场预约', picture: 'ic-booking', url: '/pages-quality/booking-my/index' },
]

/**
 * Waybills and messages carry a counter here, `pending` and `unread`.
 */
export const SHIPPER_SHORTCUTS: readonly Shortcut[] = [
  { text: '发布需求', picture: 'ic-publish', url: '/pages-logistics/merchant/ship/index' },
  { text: '查看运单', picture: 'ic-order', url: '/pages-logistics/merchant/order/index', counter: 'pending' },
  { text: '消息通知', picture: 'ic-message', url: '/pages-logistics/merchant/message/index', counter: 'unread' },
  { text: '常用地址', picture: 'ic-address', url: '/pages-user/address/index' },
]
