/*
 * Runs the started app with a mocked native shell and calls the back key listener by hand,
 * checking the page stack after each press. The steps share one stack, so their order matters.
 */
import { expect, it, vi } from 'vitest'
import { actionSheet } from '@/platform/action-sheet'
import { pageStack, push, relaunch, switchTab } from '@/platform/pages'
import { useUserStore } from '@/store/user'
import { startApp } from '../../tests/app'

/**
 * `vi.mock` calls are moved above the imports, so the object that a factory returns has to be
 * hoisted as well.
 */
const phone = vi.hoisted(() => ({ addListener: vi.fn(), minimizeApp: vi.fn() }))
vi.mock('@/platform/shell', () => ({ platform: 'android', isNative: true }))
vi.mock('@capacitor/app', () => ({ App: phone }))
vi.mock('@/platform/app-package', () => ({ confirmPackage: async () => {} }))
startApp({})

const pages = () => pageStack().map(({ route }) => route)

it("closes an open sheet with the phone's back key, then the page, and finally leaves the app", async () => {
  await vi.waitFor(() => expect(phone.addListener).toHaveBeenCalled())
  // The handler is the second argument of the first `addListener` call. Calling it stands for one
  // press of the key.
  const [, press] = phone.addListener.mock.calls[0]!
  await switchTab('/pages/mine/index')
  await push('/pages-trade/order/list')
  const chosen = actionSheet({ items: ['甲', '乙'] })
  await press()
  expect(await chosen).toBeNull()
  expect(pages()).toEqual(['pages/mine/index', 'pages-trade/order/list'])

  await press()
  expect(pages()).toEqual(['pages/mine/index'])
  expect(phone.minimizeApp).not.toHaveBeenCalled()
  await press()
  expect(phone.minimizeApp).toHaveBeenCalledOnce()

  // With a signed-in user, going back from the order list must not end on the login page beneath
  // it, but on the home tab.
  useUserStore().setAuth({ token: 'some user' })
  await switchTab('/pages/mine/index')
  for (const path of ['/pages/login/index', '/pages-trade/order/list'] as const) await push(path)
  await press()
  expect(pages()).toEqual(['pages/index/index'])

  // After a relaunch the list has no page beneath it, yet the key leads to the home tab.
  await relaunch('/pages-trade/order/list')
  await press()
  expect(pages()).toEqual(['pages/index/index'])
})
