interface MenuItem {
  text?: string
  action?: string
}

const LOGOUT_ITEM = { text: '退出登录', action: 'logout' } as const

/** Signing out comes last, once, and for those alone who are signed in; the back end's menus are not always so. */
export function withLogoutItem<T extends MenuItem>(
  items: readonly T[],
  isSignedIn: boolean,
): (T | typeof LOGOUT_ITEM)[] {
  const others = items.filter(({ text, action }) => action !== LOGOUT_ITEM.action && text?.trim() !== LOGOUT_ITEM.text)
  return isSignedIn ? [...others, LOGOUT_ITEM] : others
}
