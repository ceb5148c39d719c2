/*
 * Checks both conversions: numbers become px by the app's width, while strings and objects become
 * rem by a fixed divisor.
 */
import { expect, it, vi } from 'vitest'
import { rpxToPx } from './rpx'

// 24 * 375 / 750 = 12, and 24 * 540 / 750 = 17.28.
it.each([
  { screen: 375, px: 12 },
  { screen: 1200, px: 17.28 }, // on wide screens, the app is a column of 540 px
])('24rpx are $px px on a window of $screen px', ({ screen, px }) => {
  vi.stubGlobal('window', { innerWidth: screen })
  expect(rpxToPx(24)).toBe(px)
  vi.unstubAllGlobals()
})

it.each([
  { given: '24rpx 48rpx', turned: '0.24rem 0.48rem' },
  {
    given: 'calc(100% - 1.5rpx + env(safe-area-inset-bottom))',
    turned: 'calc(100% - 0.015rem + env(safe-area-inset-bottom))',
  },
  { given: 'translateX(-.5rpx)', turned: 'translateX(-0.005rem)' },
  { given: '58.6%', turned: '58.6%' },
  { given: '', turned: '' },
  { given: { height: '80rpx', zIndex: 3 }, turned: { height: '0.8rem', zIndex: 3 } },
])('turns $given into $turned', ({ given, turned }) => {
  // The rows mix strings and an object, which no single overload accepts, hence the cast.
  expect(rpxToPx(given as string)).toEqual(turned)
})
