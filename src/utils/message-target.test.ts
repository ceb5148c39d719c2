/*
 * Checks where a tap on a message leads. The table covers `resolveMessageRoute`, which picks a
 * page from the message alone and needs no requests. The later tests cover `openMessageTarget`,
 * which for quality tests and payment orders first asks the back end about the user and then opens
 * the page. It returns before that answer arrives, so those tests wait for the mocks to be called.
 */
import { expect, it, vi } from 'vitest'
import { fetchQualityCapabilities } from '@/api/auth'
import { fetchTillpayStatus } from '@/api/tillpay'
import { toast } from '@/core/ui/feedback'
import { openMessageTarget, resolveMessageRoute } from './message-target'
import { openPage } from './router'

vi.mock('@/api/auth')
vi.mock('@/api/tillpay')
vi.mock('@/core/ui/feedback')
// Only `openPage` is replaced. `buildPageUrl` stays real, because the expected addresses depend on
// how it encodes and drops parameters.
vi.mock('./router', async (importOriginal) => ({ ...(await importOriginal<object>()), openPage: vi.fn() }))

const BOOKING = 'quality.booking.approved'

// An unknown type, or a record page without a `businessId`, gives ''. A `businessNo` alone is
// enough only for bookings, where it is also encoded: "YY 1/2" becomes "YY%201%2F2". Types match
// in upper or lower case, as "trade_order" shows. For events the order of the prefixes matters:
// "finance.warrant.request.new" also begins with "finance.warrant.", so the longer prefix has to
// come first, and the entry with '' has to be last because it matches whatever is left.
it.each([
  [{ businessType: 'LOGISTICS_ORDER', businessId: 5003 }, '/pages-logistics/order/detail/index?id=5003&role=auto'],
  [{ businessType: 'LOGISTICS_ORDER' }, ''],
  [{ businessType: 'trade_order', businessId: '4001' }, '/pages-trade/order/detail?id=4001&view=buy'],
  [{ businessType: 'SHOP_ORDER', businessId: 4001 }, '/pages-trade/order/detail?id=4001&view=buy'],
  [{ businessType: 'ORDER', businessNo: 'DD20261231001' }, ''],
  [{ businessType: 'TRADE_PURCHASE', businessId: 3001 }, '/pages-trade/purchase/detail?id=3001'],
  [{ businessType: 'PURCHASE', businessId: 3001 }, '/pages-trade/purchase/detail?id=3001'],
  [{ businessType: 'TILLPAY_ORDER', businessId: 9401 }, '/pages-tillpay/order/detail?id=9401'],
  [{ businessType: 'TILLPAY_BROKER', businessId: 9402 }, ''],

  [
    { businessType: 'WAREHOUSE_STOCKTAKE', businessId: 6001 },
    '/pages-logistics/warehouse/doc/detail?type=stocktake&id=6001',
  ],
  [{ businessType: 'WAREHOUSE_INBOUND' }, ''],
  [{ businessType: 'WAREHOUSE_APPOINTMENT' }, '/pages-logistics/warehouse/appointment/index'],

  [
    { businessType: 'QUALITY', eventCode: BOOKING, businessId: 7001, businessNo: 'YY 1/2' },
    '/pages-quality/booking-detail/index?id=7001&no=YY%201%2F2',
  ],
  [{ businessType: 'QUALITY', eventCode: BOOKING, businessId: 7001 }, '/pages-quality/booking-detail/index?id=7001'],
  [{ businessType: 'QUALITY', eventCode: BOOKING }, '/pages-quality/booking-my/index'],
  [{ businessType: 'QUALITY', eventCode: 'quality.dispose.created' }, '/pages-quality/test'],
  [{ businessType: 'QUALITY', eventCode: 'quality.cert.expiring', businessId: 1 }, ''],
  [{ businessType: 'QUALITY' }, '/pages-quality/test'],

  [{ businessType: 'FINANCE_DOC' }, '/pages-finance/pledge/index'],
  [{ businessType: 'FINANCE', eventCode: 'finance.warrant.request.new' }, '/pages-finance/warrant/request'],
  [{ businessType: 'FINANCE', eventCode: 'finance.warrant.issued' }, '/pages-finance/warrant/index'],
  [{ businessType: 'FINANCE', eventCode: 'finance.pledge.registered' }, '/pages-finance/warrant/index'],
  [{ businessType: 'FINANCE', eventCode: 'finance.disburse.done' }, '/pages-finance/pledge/index'],
  [{ businessType: 'FINANCE', eventCode: 'finance.release.done' }, '/pages-finance/repay/index'],
  [{ businessType: 'FINANCE' }, '/pages-finance/index'],

  [{ businessType: 'WORKFLOW', businessId: 1 }, ''],
  [{}, ''],
])('%o leads to "%s"', (message, page) => {
  expect(resolveMessageRoute(message)).toBe(page)
})

it('shows where to look when the app has no page', () => {
  // "WORKFLOW" is in none of the page tables, so the route is '' and the toast is shown at once,
  // without a request.
  expect(openMessageTarget({ businessType: 'WORKFLOW' })).toBe(false)
  expect(toast).toHaveBeenCalledWith('该消息暂无小程序详情页，请到管理端查看', 2500)
})

// Both users tap the same message. The rights decide whether the page for entering results or the
// owner's own report opens, and the id goes along as `testId` in both cases.
it.each([
  [['test', 'testAudit'], '/pages-quality/test?testId=7201'],
  [['trace', 'bookingMy'], '/pages-quality/owner/detail?testId=7201'],
])('opens a finished test for a user with the rights %o at %s', async (capabilities, page) => {
  vi.mocked(fetchQualityCapabilities).mockResolvedValue(capabilities)
  openMessageTarget({ businessType: 'QUALITY', eventCode: 'quality.test.finished', businessId: 7201 })
  // `openPage` still holds the calls of earlier tests, so only the last one is compared.
  await vi.waitFor(() => expect(openPage).toHaveBeenLastCalledWith(page))
})

// The route found from the message alone is the farmer's page. It serves as the sign to ask for
// the role, and only "BROKER" changes the path.
it.each([
  ['FARMER', '/pages-tillpay/order/detail?id=9402'],
  ['BROKER', '/pages-tillpay/broker/order/detail?id=9402'],
] as const)('opens an order for a %s on the page for that role', async (roleType, page) => {
  vi.mocked(fetchTillpayStatus).mockResolvedValue({ roleType })
  openMessageTarget({ businessType: 'TILLPAY_ORDER', businessId: 9402 })
  await vi.waitFor(() => expect(openPage).toHaveBeenLastCalledWith(page))
})

it('opens no order while the role of the user is unknown', async () => {
  // Without this, calls from the tests above would make the last expectation fail.
  vi.mocked(openPage).mockClear()
  vi.mocked(fetchTillpayStatus).mockRejectedValue(new TypeError('Failed to fetch'))
  openMessageTarget({ businessType: 'TILLPAY_ORDER', businessId: 9402 })
  // Waiting for the toast comes first: checked right away, "not called" would hold even if the
  // page opened later.
  await vi.waitFor(() => expect(toast).toHaveBeenLastCalledWith('网络异常，请稍后重试'))
  expect(openPage).not.toHaveBeenCalled()
})
