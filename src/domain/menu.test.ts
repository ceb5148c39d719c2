/*
 * Gives `withLogoutItem` menus with no, one or two sign-out items and compares the complete list,
 * so the order counts too.
 */
import { expect, it } from 'vitest'
import { withLogoutItem } from './menu'

const help = { text: '帮助中心' }
const logout = { text: '退出登录', action: 'logout' }

// The item with spaces around `退出登录` has no action and is recognised by its trimmed text, `安全退出`
// by its action.
it.each([
  { menu: 'without one', items: [help], isSignedIn: true, shown: [help, logout] },
  { menu: 'with one in the middle', items: [{ text: ' 退出登录 ' }, help], isSignedIn: true, shown: [help, logout] },
  {
    menu: 'with two',
    items: [logout, help, { text: '安全退出', action: 'logout' }],
    isSignedIn: true,
    shown: [help, logout],
  },
  { menu: 'for a guest', items: [help, logout], isSignedIn: false, shown: [help] },
])('shows one sign-out at the end, for signed-in users only: a menu $menu', ({ items, isSignedIn, shown }) => {
  expect(withLogoutItem<{ text?: string; action?: string }>(items, isSignedIn)).toEqual(shown)
})
