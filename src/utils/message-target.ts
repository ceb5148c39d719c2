import { fetchQualityCapabilities } from '@/api/auth'
import type { BusinessRef } from '@/api/messages'
import { fetchTillpayStatus } from '@/api/tillpay'
import type { Id } from '@/core/format/id'
import { markTopPage } from '@/core/page/top-page'
import { refusalText } from '@/core/request/request'
import { hideLoading, loading, toast } from '@/core/ui/feedback'
import { qualityHomeMode } from '@/domain/quality-const'
import type { PageUrl } from '@/routes'
import { buildPageUrl, openPage } from './router'

/** What the record behind a message is called. The keys are the message's `businessType`. */
export const BUSINESS_TYPE_LABELS: Readonly<Record<string, string>> = {
  TRADE_ORDER: '交易订单',
  SHOP_ORDER: '交易订单',
  ORDER: '交易订单',
  TRADE_PURCHASE: '采购需求',
  SHOP_PURCHASE: '采购需求',
  PURCHASE: '采购需求',
  TILLPAY_ORDER: '禾田付订单',
  TILLPAY_BROKER: '经纪人申请',
  LOGISTICS_ORDER: '物流运单',
  QUALITY: '质量业务',
}

export const WAREHOUSE_DOC_TYPE_BY_BUSINESS: Readonly<Record<string, string>> = {
  WAREHOUSE_INBOUND: 'inbound',
  WAREHOUSE_OUTBOUND: 'outbound',
  WAREHOUSE_MOVE: 'move',
  WAREHOUSE_STOCKTAKE: 'stocktake',
}

export const QUALITY_TEST_PATH = '/pages-quality/test'
export const PLEDGE_PATH = '/pages-finance/pledge/index'
const TILLPAY_ORDER_PATH = '/pages-tillpay/order/detail'

const orderPage = (id: Id) => buildPageUrl('/pages-trade/order/detail', { id, view: 'buy' })
const purchasePage = (id: Id) => buildPageUrl('/pages-trade/purchase/detail', { id })

/** The page of the record that a message is about, by its `businessType`. */
const OBJECT_PAGES: Readonly<Record<string, (id: Id) => PageUrl>> = {
  LOGISTICS_ORDER: (id) => buildPageUrl('/pages-logistics/order/detail/index', { id, role: 'auto' }),
  SHOP_ORDER: orderPage,
  TRADE_ORDER: orderPage,
  ORDER: orderPage,
  TRADE_PURCHASE: purchasePage,
  SHOP_PURCHASE: purchasePage,
  PURCHASE: purchasePage,
  TILLPAY_ORDER: (id) => buildPageUrl(TILLPAY_ORDER_PATH, { id }),
}

/**
 * Pages that depend on the `businessType` of a message and on how its `eventCode` begins. The first match counts. '':
 * there is no page.
 */
const EVENT_PAGES: Readonly<Record<string, readonly (readonly [event: string, page: PageUrl | ''])[]>> = {
  QUALITY: [
    ['quality.cert.expiring', ''],
    ['', QUALITY_TEST_PATH],
  ],
  FINANCE_DOC: [['', PLEDGE_PATH]],
  FINANCE: [
    ['finance.warrant.request', '/pages-finance/warrant/request'],
    ['finance.warrant.', '/pages-finance/warrant/index'],
    ['finance.pledge.', '/pages-finance/warrant/index'],
    ['finance.loan.', PLEDGE_PATH],
    ['finance.disburse.', PLEDGE_PATH],
    ['finance.repay.', '/pages-finance/repay/index'],
    ['finance.release.', '/pages-finance/repay/index'],
    ['', '/pages-finance/index'],
  ],
  WAREHOUSE_APPOINTMENT: [['', '/pages-logistics/warehouse/appointment/index']],
}

export function isBookingMessage({ businessType, eventCode }: BusinessRef): boolean {
  return businessType?.toUpperCase() === 'QUALITY' && Boolean(eventCode?.startsWith('quality.booking.'))
}

/** The page that a message or to-do item is about, or '' when the app has none. */
export function resolveMessageRoute(message: BusinessRef): PageUrl | '' {
  const { businessId: id, businessNo: no } = message
  const type = message.businessType?.toUpperCase() ?? ''
  const event = message.eventCode ?? ''

  if (isBookingMessage(message)) {
    return id || no
      ? buildPageUrl('/pages-quality/booking-detail/index', { id, no })
      : '/pages-quality/booking-my/index'
  }
  const areaPage = EVENT_PAGES[type]?.find(([start]) => event.startsWith(start))
  if (areaPage) return areaPage[1]
  if (!id) return ''

  const docType = WAREHOUSE_DOC_TYPE_BY_BUSINESS[type]
  if (docType) return buildPageUrl('/pages-logistics/warehouse/doc/detail', { type: docType, id })
  return OBJECT_PAGES[type]?.(id) ?? ''
}

/** Opens the page that a message is about. Returns false, and shows where to look instead, if there is none. */
export function openMessageTarget(message: BusinessRef): boolean {
  const url = resolveMessageRoute(message)
  if (url === QUALITY_TEST_PATH) void openFound(() => findTestPage(message))
  else if (url.startsWith(TILLPAY_ORDER_PATH)) void openFound(() => findTillpayOrderPage(message))
  else if (url) void openPage(url)
  else toast('该消息暂无小程序详情页，请到管理端查看', 2500)
  return url !== ''
}

/** Opens a page that depends on the user's role, which `findPage` has to fetch first. */
async function openFound(findPage: () => Promise<PageUrl>) {
  const isHere = markTopPage()
  loading()
  try {
    const page = await findPage()
    if (isHere()) void openPage(page)
  } catch {
    // the user has seen a message and can tap again
  } finally {
    hideLoading()
  }
}

/** The page for a message about a quality test. Quality staff enter results there, all others read their own. */
async function findTestPage({ eventCode, businessId }: BusinessRef): Promise<PageUrl> {
  const testId = eventCode?.startsWith('quality.test.') ? businessId : undefined
  const mode = qualityHomeMode(await fetchQualityCapabilities())
  if (mode === 'manage') return buildPageUrl(QUALITY_TEST_PATH, { testId })
  return testId ? buildPageUrl('/pages-quality/owner/detail', { testId }) : '/pages-quality/owner/index'
}

/** The page of an order in the farmer payment service. Farmers and brokers have different ones. */
async function findTillpayOrderPage({ businessId: id }: BusinessRef): Promise<PageUrl> {
  try {
    const status = await fetchTillpayStatus()
    return buildPageUrl(status?.roleType === 'BROKER' ? '/pages-tillpay/broker/order/detail' : TILLPAY_ORDER_PATH, {
      id,
    })
  } catch (error) {
    toast(refusalText(error, '网络异常，请稍后重试'))
    throw error
  }
}
