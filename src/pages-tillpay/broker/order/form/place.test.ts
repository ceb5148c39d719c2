/*
 * Checks that `findAddress` returns either a trimmed address or the right message for each kind of
 * failure. Position and address lookup are both mocked, so each case decides what the phone and
 * the back end answer.
 */
import { expect, it, vi } from 'vitest'
import { findAddress } from './place'

/**
 * Hoisted, because Vitest moves the `vi.mock` calls below above the imports.
 */
const { currentPosition, reverseGeocodeLocation } = vi.hoisted(() => ({
  currentPosition: vi.fn(),
  reverseGeocodeLocation: vi.fn(),
}))
vi.mock('@/platform/geolocation', () => ({ currentPosition }))
vi.mock('@/api/tillpay-broker-orders', () => ({ reverseGeocodeLocation }))

const HERE = { latitude: 39.02, longitude: 115.65 }
/**
 * Returns a function, so that the promise is rejected only when the mock is called. Rejected
 * already in the table, it would count as unhandled.
 */
const refuse = (reason: object) => () => Promise.reject(reason)

it.each([
  [HERE, () => ({ address: ' 村东地头 ' }), { address: '村东地头' }],
  [HERE, () => ({ address: '' }), { error: '未解析到具体地址，请手动输入交易地点' }],
  [HERE, () => null, { error: '未解析到具体地址，请手动输入交易地点' }],
  [HERE, refuse({ code: 500, msg: '地图服务已欠费' }), { error: '地图服务已欠费' }],
  [HERE, refuse({ code: 500, msg: '' }), { error: '地址解析失败，请手动输入交易地点' }],
  [HERE, refuse({ errMsg: 'request:fail timeout' }), { error: '无法获取定位，请开启定位或手动输入交易地点' }],
  [{ latitude: NaN, longitude: 115 }, vi.fn(), { error: '定位结果无效，请手动输入交易地点' }],
])('finds the address of %o, or explains why there is none', async (place, answer, found) => {
  currentPosition.mockResolvedValueOnce(place)
  reverseGeocodeLocation.mockImplementationOnce(answer)
  expect(await findAddress()).toEqual(found)
  // With an invalid position, the lookup is never called and its answer stays queued. The reset
  // keeps it from leaking into the next case.
  reverseGeocodeLocation.mockReset()
})

it('distinguishes a refused permission from a phone without a position', async () => {
  // Both failures differ only in the text of `errMsg`, which selects the message.
  currentPosition.mockRejectedValueOnce({ errMsg: 'getLocation:fail auth deny' })
  expect(await findAddress()).toEqual({ error: '请在浏览器中允许位置权限，或手动输入交易地点' })
  currentPosition.mockRejectedValueOnce({ errMsg: 'getLocation:fail timeout' })
  expect(await findAddress()).toEqual({ error: '无法获取定位，请开启定位或手动输入交易地点' })
})
