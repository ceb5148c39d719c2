import { currentPagePath } from '@/core/page/top-page'
import { isLoggedIn } from '@/core/session/current-user'
import { clearLoginNav, isLoginPath, readLoginNav, requireLogin } from '@/core/session/login-navigation'
import { emit } from '@/platform/events'
import { back, confirmPageLeave, pageStack, push, replace, switchTab } from '@/platform/pages'
import { readQuery } from '@/platform/query'
import { HOME_PAGE_PATH, isTabPage, NOT_FOUND_PAGE_PATH, type PageUrl, pathOf, type RoutePath, routeOf } from '@/routes'

export type PageParams = Readonly<Record<string, string | number | boolean | null | undefined>>

// ---- what needs a sign-in

interface LoginRequiredRoute {
  prefix: string
  tip: string
}

/**
 * Areas for which guests have to sign in, and what they are told. The first match counts. Other pages may require a
 * sign-in by their option `guest`.
 */
const LOGIN_REQUIRED_ROUTES: readonly { prefix: string; tip: string | ((address: string) => string) }[] = [
  { prefix: '/pages-trade/order', tip: '登录后即可查看订单' },
  { prefix: '/pages-trade/quote', tip: '登录后即可报价、查看收到的报价' },
  { prefix: '/pages-trade/listing', tip: '登录后即可发布、管理我的挂单' },
  { prefix: '/pages-trade/product', tip: '登录后即可发布、管理商品' },
  { prefix: '/pages-trade/purchase/manage', tip: '登录后即可管理采购需求' },
  { prefix: '/pages-trade/purchase/publish', tip: '登录后即可发布采购需求' },
  { prefix: '/pages-trade/auction/mine', tip: '登录后即可查看我参与的竞拍' },
  { prefix: '/pages-trade/auction/publish', tip: '登录后即可发起竞价' },
  { prefix: '/pages-trade/auction/received', tip: '登录后即可查看收到的出价' },
  { prefix: '/pages-trade/auction/started', tip: '登录后即可查看我发起的竞拍' },
  { prefix: '/pages-user/address', tip: '登录后即可管理常用地址' },
  { prefix: '/pages-user/cert', tip: '登录后即可管理证照' },
  { prefix: '/pages-user/enterprise', tip: '登录后即可办理入驻与身份' },
  { prefix: '/pages-user/info', tip: '登录后即可修改资料' },
  { prefix: '/pages-user/inquiry', tip: '登录后即可查看我的需求' },
  { prefix: '/pages-user/merchant', tip: '登录后即可进入商户中心' },
  { prefix: '/pages-user/org-switch', tip: '登录后即可切换组织' },
  { prefix: '/pages-user/subaccount', tip: '登录后即可管理子账号' },
  { prefix: '/pages-message', tip: '登录后即可查看消息与待办' },
  {
    prefix: '/pages-logistics/driver/booking',
    tip: (address) => (/(^|[?&])direction=2(&|$)/.test(address) ? '登录后即可预约出场' : '登录后即可预约入场'),
  },
  { prefix: '/pages-logistics', tip: '登录后即可使用物流 / 仓储功能' },
  { prefix: '/pages-finance', tip: '登录后即可查看授信、仓单与还款信息' },
  { prefix: '/pages-quality/trace', tip: '登录后即可扫码溯源' },
  { prefix: '/pages-quality/test', tip: '登录后即可使用质量安全监测功能' },
  { prefix: '/pages-quality/work', tip: '登录后即可使用质量检测功能' },
  { prefix: '/pages-quality/home', tip: '登录后即可使用质量检测功能' },
  { prefix: '/pages-quality/manage', tip: '登录后即可使用质量检测功能' },
  { prefix: '/pages-quality/owner', tip: '登录后即可查看本企业的检测结果' },
  { prefix: '/pages-quality/apply', tip: '登录后即可提交送检申请' },
  { prefix: '/pages-archive/merchant', tip: '登录后即可查看商户档案' },
  { prefix: '/pages-archive/vehicle', tip: '登录后即可查看车辆档案' },
]

/** The entry of `LOGIN_REQUIRED_ROUTES` for an address, or null. The page itself may still require a sign-in. */
export function loginRouteFor(address: string): LoginRequiredRoute | null {
  const path = pathOf(address.trim()).replace(/^\/?/, '/').replace(/\/+$/, '')
  const route = LOGIN_REQUIRED_ROUTES.find(({ prefix }) => path === prefix || path.startsWith(`${prefix}/`))
  if (!route) return null
  const { prefix, tip } = route
  return { prefix, tip: typeof tip === 'string' ? tip : tip(address) }
}

function mayOpen(address: string): boolean {
  const guard = loginRouteFor(address)
  return !guard || requireLogin({ tip: guard.tip, redirect: address })
}

// ---- parameters that can't be in an address: for tab pages, and for lists that may already be open

const pageParamStash = new Map<string, PageParams>()

export function stashPageParams(path: string, params?: PageParams | null): void {
  if (params && Object.keys(params).length) pageParamStash.set(path, { ...params })
}

/** Returns the parameters that wait for a page, and forgets them. */
export function takePageParams(path: string): PageParams | null {
  const params = pageParamStash.get(path) ?? null
  pageParamStash.delete(path)
  return params
}

// ---- navigation: exported functions never reject. They resolve when the new page is there, or if it doesn't open.

/** Adds the parameters to the query of an address. Leaves out empty ones, but not 0 and false. */
export function buildPageUrl<T extends string>(path: T, params?: PageParams | null): T {
  const pairs = Object.entries(params ?? {})
    .filter(([, value]) => value !== undefined && value !== null && value !== '')
    .map(([key, value]) => `${encodeURIComponent(key)}=${encodeURIComponent(String(value))}`)
  if (!pairs.length) return path
  return `${path}${path.includes('?') ? '&' : '?'}${pairs.join('&')}` as T
}

/** Opens a page on top of the current one, or switches to it if it is a tab page. Guests may have to sign in first. */
export async function openPage(url: PageUrl | '', params?: PageParams | null): Promise<void> {
  if (!url) return
  const address = buildPageUrl(url, params)
  if (!mayOpen(address)) return

  await (toTab(url, params) ?? push(address)).catch(ignoreRefusal)
}

/**
 * Switches to a tab page. Its address can't have a query, so all parameters wait for `takePageParams`. Returns
 * undefined for other pages.
 */
function toTab(url: PageUrl, params?: PageParams | null): Promise<void> | undefined {
  const path = pathOf(url)
  if (!isTabPage(path)) return undefined
  stashPageParams(path, { ...readQuery(url), ...params })
  return switchTab(path)
}

/** Replaces the current page with another one. If that is a tab page, switches to it. */
export async function redirectPage(
  url: PageUrl | '',
  params?: PageParams | null,
  onFail: (error: unknown) => void = ignoreRefusal,
): Promise<void> {
  if (!url) return
  const address = buildPageUrl(url, params)
  if (mayOpen(address)) await (toTab(url, params) ?? replace(address)).catch(onFail)
}

/**
 * Leaves a page for another one, such as a form for its list. Goes back if the other page is right below, otherwise
 * replaces the current page. The other page takes the parameters with `takePageParams`.
 */
export async function returnOrRedirect(url: PageUrl | '', params?: PageParams | null): Promise<void> {
  if (!url) return
  const path = pathOf(url)
  if (isTabPage(path)) return openPage(url, params)

  stashPageParams(path, params)
  await (previousPagePath() === path ? goBack() : redirectPage(url))
}

/** Preloads a page that will probably be opened next. */
export function preloadRoute(address: PageUrl): void {
  emit('fyw:page:likely', routeOf(address)!.path as RoutePath)
}

function ignoreRefusal() {}

function openHome(): Promise<void> {
  return switchTab(HOME_PAGE_PATH).catch(ignoreRefusal)
}

// ---- going back

/** For how long `goBack` can return to the page where a sign-in began. Counted from the start of the sign-in. */
const LANDING_RETURN_MS = 30 * 60_000

/**
 * Goes back. If a sign-in has opened this page, the user returns to where the sign-in began instead of the login page.
 * Opens the home tab if there is nothing to go back to.
 */
export async function goBack(count = 1): Promise<void> {
  const below = pageStack().length - 1
  const previous = previousPagePath()
  const skipsPrevious = previous === NOT_FOUND_PAGE_PATH || (isLoginPath(previous) && isLoggedIn())
  if (previous && !skipsPrevious) {
    return back(Math.min(count, below)).catch(ignoreRefusal)
  }

  const target = takeLandingReturn()
  if (!target) return openHome()
  const path = pathOf(target)
  return isTabPage(path) ? switchTab(path).catch(ignoreRefusal) : replace(target as PageUrl).catch(openHome)
}

/** For buttons that lead back, like the navbar's arrow. The page may ask the user first, so that no input is lost. */
export async function leavePage(): Promise<void> {
  if (await confirmPageLeave()) await goBack()
}

/**
 * The address where the sign-in began, if the sign-in has opened the current page. Otherwise ''. Forgets the address,
 * so that it is used only once.
 */
function takeLandingReturn(): string {
  const { back: start, land, ts } = readLoginNav()
  if (!start || !land) return ''
  const expired = Date.now() - ts > LANDING_RETURN_MS
  const here = pathOf(currentPagePath())
  if (!expired && land !== here) return ''
  clearLoginNav()
  return expired || pathOf(start) === here ? '' : start
}

/** Leaves a detail page for its search page, or for the home tab if it was opened from elsewhere. */
export async function backToOrHome(url: PageUrl): Promise<void> {
  await (previousPagePath() === pathOf(url) ? goBack() : openHome())
}

/** The path of the page below the top one; '' if there is none. */
export function previousPagePath(): string {
  const page = pageStack().at(-2)
  return page ? `/${page.route}` : ''
}
