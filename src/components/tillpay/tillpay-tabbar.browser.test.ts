/*
 * Switches between the tabs of a broker in an app whose pages consist of the tab bar alone, and
 * watches the page stack. Whatever tab comes first, the stack may not grow with the number of
 * switches, and going home must leave just the entry page and the home page.
 */
import { expect, it } from 'vitest'
import { h } from 'vue'
import { tillpayTabRoutes } from '@/domain/tillpay'
import { pageStack, push, relaunch } from '@/platform/pages'
import { startApp } from '../../../tests/app'
import { connectDemo } from '../../../tests/demo'
import { tap } from '../../../tests/screen'
import TillpayTabbar from './tillpay-tabbar.vue'

type Tab = keyof typeof tillpayTabRoutes.FARMER

/**
 * Pages are registered without the leading slash that the tab routes have; `routes` puts it back
 * for the comparison.
 */
const { signIn } = startApp({
  'pages-tillpay/entry/index': () => h('p', '入口'),
  ...Object.fromEntries(
    Object.entries(tillpayTabRoutes).flatMap(([role, tabs]) =>
      Object.entries(tabs).map(([tab, path]) => [
        path.slice(1),
        () => h(TillpayTabbar, { role: role as keyof typeof tillpayTabRoutes, current: tab as Tab }),
      ]),
    ),
  ),
})

const routes = () => pageStack().map(({ route }) => `/${route}`)

it.each([
  ['with the home page below', 'home'],
  ['without the home page below', 'order'],
] as const)('keeps the page stack short when the user switches tabs, %s', async (_, first) => {
  signIn(connectDemo('04'), '04')
  const { BROKER } = tillpayTabRoutes
  await relaunch('/pages-tillpay/entry/index')
  await push(BROKER[first])
  for (const [label, tab] of [
    ['我的', 'mine'],
    ['订单', 'order'],
    ['首页', 'home'],
    ['订单', 'order'],
    ['我的', 'mine'],
    ['首页', 'home'],
  ] as const) {
    await tap(label)
    // Navigation finishes some time after the tap, so the top route is polled before the length is
    // checked.
    await expect.poll(() => routes().at(-1)).toBe(BROKER[tab])
    // Three leaves room for the entry page, the home page and one other tab.
    expect(routes().length).toBeLessThanOrEqual(3)
  }
  expect(routes()).toEqual(['/pages-tillpay/entry/index', BROKER.home])
})
