interface MenuItem {
  text?: string
  action?: string
}

const LOGOUT_ITEM = { text: '退出登录', action: 'logout' } as const

/**
 * Puts "退出登录" at the end of a menu, for signed-in users only. The back end's menus may have it in another place, twice
 * or not at all.
 */
export function withLogoutItem<T extends MenuItem>(
  items: readonly T[],
  isSignedIn: boolean,
): (T | typeof LOGOUT_ITEM)[] {
  const others = items.filter(({ text, action }) => action !== LOGOUT_ITEM.action && text?.trim() !== LOGOUT_ITEM.text)
  return isSignedIn ? [...others, LOGOUT_ITEM] : others
}
