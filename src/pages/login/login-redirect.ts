import { leaveAfter } from '@/core/form/submit'
import {
  clearLoginRedirect,
  getLoginRedirect,
  isLoginPath,
  readLoginNav,
  setLoginRedirect,
  writeLoginNav,
} from '@/core/session/login-navigation'
import { pageStack, relaunch, replace, switchTab } from '@/platform/pages'
import { isTabPage, type PageUrl, pathOf } from '@/routes'
import { useUserStore } from '@/store/user'

/**
 * Stores where to go after the sign-in: the `redirect` in the login page's address, unless a page is stored already.
 */
export function rememberRedirect(redirect = ''): void {
  if (!getLoginRedirect()) setLoginRedirect(/^%2f/i.test(redirect) ? decoded(redirect) : redirect)
}

/** Some links come encoded twice. */
function decoded(address: string): string {
  try {
    return decodeURIComponent(address)
  } catch {
    return ''
  }
}

/** Opens the stored page, or else the user's home page. Waits a moment, so that the success message can be read. */
export function returnAfterLogin(): Promise<void> {
  const address = getLoginRedirect()
  clearLoginRedirect()
  return leaveAfter(600, () => (address ? landAfterLogin(address) : useUserStore().gotoHome()))
}

async function landAfterLogin(address: string): Promise<void> {
  const path = pathOf(address)
  const nav = readLoginNav()
  if (nav.back) writeLoginNav({ ...nav, land: path, ts: nav.ts || Date.now() })

  // An address from outside may not be a page of the app. Then these calls reject, and the home page opens.
  const url = (isTabPage(path) ? path : address) as PageUrl
  await (isTabPage(path) ? switchTab(path) : replace(url, countPastPages(url)))
    .catch(() => relaunch(url))
    .catch(() => useUserStore().gotoHome())
}

/**
 * Counts the pages on top of the stack to which the user should not go back: login pages, and the target page as it was
 * shown to a guest.
 */
function countPastPages(url: string): number {
  const pages = [...pageStack()].reverse()
  const others = pages.findIndex(({ fullPath }) => !isLoginPath(fullPath) && fullPath !== url)
  return others < 0 ? pages.length : others
}
