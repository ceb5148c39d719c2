/*
 * Checks a sheet's style: null without a bar, otherwise the padding twice, `env()` last so that it
 * wins where browsers know it.
 */
import { expect, it } from 'vitest'
import { safeAreaPadStyle } from './safe-area'

// The default base of 24rpx becomes 0.24rem and 160rpx becomes 1.6rem; a base of null drops its
// term.
it.each([
  { extra: '', options: {}, style: null },
  { extra: '0px', options: { maxVh: 88 }, style: null },
  {
    extra: '160rpx',
    options: { maxVh: 88 },
    style: [
      'padding-bottom:calc(0.24rem + constant(safe-area-inset-bottom) + 1.6rem)',
      'padding-bottom:calc(0.24rem + env(safe-area-inset-bottom) + 1.6rem)',
      'max-height:calc(88vh - 1.6rem)',
    ].join(';'),
  },
  {
    extra: '12px',
    options: { base: null },
    style: [
      'padding-bottom:calc(constant(safe-area-inset-bottom) + 12px)',
      'padding-bottom:calc(env(safe-area-inset-bottom) + 12px)',
    ].join(';'),
  },
])('adds "$extra" to the bottom padding of a sheet with $options', ({ extra, options, style }) => {
  expect(safeAreaPadStyle(extra, options)).toBe(style)
})
