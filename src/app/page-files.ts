import type { Component } from 'vue'

/**
 * The pages by their files, each a chunk of its own. What belongs to one page only lies in a folder of the page's name
 * and stays out: it would be torn from the page's chunk.
 */
export const pageFiles = import.meta.glob<{ default: Component }>([
  '../pages*/*.vue',
  '../pages*/*/*.vue',
  '../pages-logistics/{admin,driver,merchant,warehouse}/*/*.vue',
  '../pages-tillpay/broker/{account,mine,order,pay,product}/*.vue',
  '../pages-{finance/warrant,logistics/order}/detail/index.vue',
  '!../pages-{finance,qrcode}/index/*.vue',
  '!../pages-{finance/manual-warrant,quality/test,quality/trace,settlement/manual-charge}/*.vue',
])
