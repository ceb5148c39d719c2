import type { Component } from 'vue'

/**
 * The widgets that are not loaded with the app, by type. Import this module dynamically, too: the build adds a long
 * list of the files that each widget needs.
 */
export const widgetFiles: Record<string, () => Promise<{ default: Component }>> = {
  banner: () => import('./banner.vue'),
  blank: () => import('./blank.vue'),
  categoryGrid: () => import('./category-grid.vue'),
  guide: () => import('./guide.vue'),
  imageSingle: () => import('./image-single.vue'),
  inquiryStat: () => import('./inquiry-stat.vue'),
  linkList: () => import('./link-list.vue'),
  listing: () => import('./listing.vue'),
  marketStat: () => import('./market-stat.vue'),
  myOrder: () => import('./my-order.vue'),
  promise: () => import('./promise.vue'),
  richText: () => import('./rich-text.vue'),
  search: () => import('./search.vue'),
  shop: () => import('./shop.vue'),
  merchantStat: () => import('./stat-card.vue'),
  statDriverTop: () => import('./stat-driver-top.vue'),
  statFilter: () => import('./stat-filter.vue'),
  statKpi: () => import('./stat-kpi.vue'),
  statMerchantTop: () => import('./stat-merchant-top.vue'),
  statMetrics: () => import('./stat-metrics.vue'),
  statScene: () => import('./stat-scene.vue'),
  statSettle: () => import('./stat-settle.vue'),
  statTrend: () => import('./stat-trend.vue'),
  textImage: () => import('./text-image.vue'),
  title: () => import('./title.vue'),
  topProducts: () => import('./top-products.vue'),
  basicInfo: () => import('./user-info.vue'),
  window: () => import('./window.vue'),
}
