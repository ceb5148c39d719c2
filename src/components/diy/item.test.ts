/*
 * Tests the pure helpers that turn a designer's settings into CSS, column counts and rows. Most
 * cases concern values that are missing, empty, null or not numeric, since the helpers treat these
 * differently.
 */
import { expect, it } from 'vitest'
import type { DiyStyle } from '@/api/diy'
import { columnCount, designPxToRpx, diyBoxStyle, diyCardRadius, diyEntries } from './item'
import { diyTextStyle } from './text-style'

/** A font size that grows with the phone's text size. */
const text = (size: string) => `calc(${size} * var(--text-scale, 1))`

// Lengths are doubled. Null converts to the number 0 and so doesn't use the default, unlike
// undefined; `12px` is not a number, so the default 5 gives 10rpx.
it.each([
  [8, undefined, '16rpx'],
  ['7.5', undefined, '15rpx'],
  [null, 12, '0rpx'],
  [undefined, 12, '24rpx'],
  ['12px', 5, '10rpx'],
])('converts %j with the default %j to %s', (value, fallback, rpx) => {
  expect(designPxToRpx(value, fallback)).toBe(rpx)
})

// `cardRadio` goes before `radius`, and 12 applies when both are undefined. Null counts as given
// and becomes 0.
it.each<[DiyStyle | null | undefined, string]>([
  [{ cardRadio: 6, radius: 10 }, '12rpx'],
  [{ radius: 10 }, '20rpx'],
  [{ cardRadio: null, radius: 10 }, '0rpx'],
  [{}, '24rpx'],
  [null, '24rpx'],
])('finds the corner radius of cards in %j: %s', (style, radius) => {
  expect(diyCardRadius(style)).toBe(radius)
})

// The general `padding: 10` beats `paddingTop: 20`, and a left padding alone also sets the right
// one. The default `marginSides: 12` beats the given `margin: 6`, but only at the sides. A radius
// or margin such as `12px` is no valid length and yields to the default, whereas a font size that
// is no number becomes 0rpx. A shadow size of 0 is replaced by 8, hence 16rpx.
it.each<{ style?: DiyStyle; defaults?: DiyStyle; box: object }>([
  { style: undefined, box: {} },
  {
    style: { padding: 10, paddingTop: 20 },
    box: { paddingTop: '20rpx', paddingRight: '20rpx', paddingBottom: '20rpx', paddingLeft: '20rpx' },
  },
  { style: { paddingLeft: 12 }, box: { paddingLeft: '24rpx', paddingRight: '24rpx' } },
  {
    style: { margin: 6 },
    defaults: { marginSides: 12 },
    box: { marginTop: '12rpx', marginRight: '24rpx', marginBottom: '12rpx', marginLeft: '24rpx' },
  },
  { style: { marginTop: 0 }, defaults: { marginTop: 8 }, box: { marginTop: '0rpx' } },
  { style: { topRadio: 8 }, box: { borderRadius: '16rpx 16rpx 0rpx 0rpx' } },
  { style: { radius: '' }, defaults: { radius: 8 }, box: { borderRadius: '16rpx' } },
  {
    style: { radius: '12px', marginTop: '12px' },
    defaults: { radius: 8, marginTop: 4 },
    box: { borderRadius: '16rpx', marginTop: '8rpx' },
  },
  { style: { borderColor: 'red' }, box: { border: '0rpx solid red' } },
  { style: { borderWidth: 1, borderStyle: 'dashed' }, box: { border: '2rpx dashed transparent' } },
  { style: { shadowSize: 0 }, box: { boxShadow: '0 16rpx 16rpx rgba(0,0,0,0.06)' } },
  { style: { fontSize: '大' }, box: { fontSize: text('0rpx') } },
  { style: { fontSize: '', lineHeight: null, height: '', width: null }, box: {} },
  { style: { background: '' }, defaults: { background: '#fff' }, box: { background: '#fff' } },
])('merges the style $style with the defaults $defaults', ({ style, defaults, box }) => {
  // Properties without a value are left out of the result, but `0rpx` is a non-empty string and
  // stays.
  expect(diyBoxStyle(style, defaults)).toEqual(box)
})

it('uses only colour and size for a text, not the style of its box', () => {
  const defaults = { fontSize: 14, color: '#28312C' }
  expect(diyTextStyle({ textColor: 'red', background: 'blue', padding: 9 }, defaults)).toEqual({
    color: 'red',
    fontSize: text('28rpx'),
  })
  // The given margin of 9 is ignored, while the default margin of 4 is converted to 8rpx.
  expect(diyTextStyle({ fontSize: '', marginTop: 9 }, { ...defaults, marginTop: 4 })).toEqual({
    color: '#28312C',
    fontSize: text('28rpx'),
    marginTop: '8rpx',
  })
})

// 0 counts as missing and gives the default 5. Other numbers are held between 2 and 5, so 1
// becomes 2 and 8 becomes 5.
it.each([
  [undefined, 5],
  ['4', 4],
  [0, 5],
  [1, 2],
  [8, 5],
])('limits %j columns to %i', (value, columns) => {
  expect(columnCount(value, 5, [2, 5])).toBe(columns)
})

// An empty `items` list counts as not typed in, and an item with neither source yields an empty
// array.
it('prefers entries that the designer has typed in to those from the back end', () => {
  expect(diyEntries({ params: { items: [1] }, data: [2] })).toEqual([1])
  expect(diyEntries({ params: { items: [] }, data: [2] })).toEqual([2])
  expect(diyEntries({})).toEqual([])
})
