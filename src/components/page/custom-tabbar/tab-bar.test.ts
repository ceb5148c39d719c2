/*
 * Checks how a configuration from the back end becomes a tab bar: whether it is used at all, which
 * items, icons, texts and colours it yields, and which built-in picture a path has. The tested
 * functions depend on their arguments and on constants, so the cases need no setup and can run in
 * any order.
 */
import { describe, expect, it } from 'vitest'
import { builtInIcon, isUsable, tabBarFrom } from './tab-bar'

const HOME = { linkUrl: '/pages/index/index', text: '首页' }
const HIDDEN = { linkUrl: '/pages/mine/index', text: '我的', isShow: 0 }

// A missing `isAuto` counts as switched on, since just 0 and '0' switch it off. The list must have
// at least one item, be it a hidden one.
it.each([
  { config: { list: [HOME] }, usable: true },
  { config: { isAuto: 1, list: [HIDDEN] }, usable: true }, // no tab is visible: the back end wants an empty bar
  { config: { isAuto: 0, list: [HOME] }, usable: false },
  { config: { isAuto: '0', list: [HOME] }, usable: false },
  { config: { isAuto: 1, list: [] }, usable: false },
  { config: {}, usable: false },
])('uses the configuration $config: $usable', ({ config, usable }) => {
  expect(isUsable(config)).toBe(usable)
})

describe('a configured bar', () => {
  it('shows its own items in their order, without the hidden ones', () => {
    // HIDDEN stands between the other two, so the result also shows that dropping it keeps their
    // order.
    const list = [{ linkUrl: '/pages-trade/order/list', text: '采购', isCenter: 1 }, HIDDEN, HOME]
    expect(tabBarFrom({ list }).items).toEqual([
      { path: '/pages-trade/order/list', text: '采购', iconUrl: '', selectedIconUrl: '', center: true },
      { path: '/pages/index/index', text: '首页', iconUrl: '', selectedIconUrl: '', center: false },
    ])
  })

  // Types are compared as numbers, so '3' works like 3. A missing type becomes NaN, which equals
  // neither 2 nor 3, and so both icons and texts stay.
  it.each([
    { type: undefined, hasIcons: true, hasTexts: true },
    { type: 0, hasIcons: true, hasTexts: true },
    { type: 1, hasIcons: true, hasTexts: true },
    { type: 2, hasIcons: true, hasTexts: false },
    { type: 3, hasIcons: false, hasTexts: true },
    { type: '3', hasIcons: false, hasTexts: true },
  ])('of type $type shows icons: $hasIcons, texts: $hasTexts', ({ type, ...shown }) => {
    expect(tabBarFrom({ type, list: [HOME] })).toMatchObject(shown)
  })

  it('uses the default colours where it has none', () => {
    expect(tabBarFrom({ textHoverColor: '#e2231a', list: [HOME] })).toMatchObject({
      background: '#ffffff',
      color: '#6c726f',
      activeColor: '#e2231a',
    })
  })
})

// The last path is not among the app's own tabs, so there is no picture for it, not even an
// inactive one.
it.each([
  { path: '/pages/task/index', active: false, icon: '/static/tabbar/task.png' },
  { path: '/pages/task/index', active: true, icon: '/static/tabbar/task-on.png' },
  { path: '/pages-trade/order/list', active: false, icon: '' },
])('shows the picture "$icon" for $path, active: $active', ({ path, active, icon }) => {
  expect(builtInIcon(path, active)).toBe(icon)
})
