import {
  clearLoginRedirect,
  getLoginRedirect,
  isLoginPath,
  readLoginNav,
  setLoginRedirect,
  writeLoginNav,
} from '@/core/session/session'
import { leaveAfter } from '@/core/form/submit'
import { pageStack, relaunch, replace, switchTab } from '@/platform/pages'
import { isTabPage, type PageUrl, pathOf } from '@/routes'
import { useUserStore } from '@/store/user'

/** A sign-in leads to the remembered page, else to that of the login page's own address. */
export function rememberTarget(redirect = ''): void {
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

/** When the success has been read: to the remembered page, else to the user's own home page. */
export function returnAfterLogin(): Promise<void> {
  const address = getLoginRedirect()
  clearLoginRedirect()
  return leaveAfter(600, () => (address ? landAfterLogin(address) : useUserStore().gotoHome()))
}

async function landAfterLogin(address: string): Promise<void> {
  const path = pathOf(address)
  const nav = readLoginNav()
  if (nav.back) writeLoginNav({ ...nav, land: path, ts: nav.ts || Date.now() })

  // An address from outside may name no page at all: then these moves are refused.
  const url = (isTabPage(path) ? path : address) as PageUrl
  await (isTabPage(path) ? switchTab(path) : replace(url, countPastPages(url)))
    .catch(() => relaunch(url))
    .catch(() => useUserStore().gotoHome())
}

/** On top of the stack, and not to be met on the way back: login pages, and below them the page as guests see it. */
function countPastPages(url: string): number {
  const pages = [...pageStack()].reverse()
  const others = pages.findIndex(({ fullPath }) => !isLoginPath(fullPath) && fullPath !== url)
  return others < 0 ? pages.length : others
}
