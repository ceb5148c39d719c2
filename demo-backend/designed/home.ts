/*
 * Tells the app what to show around its pages: the tab bar, the theme, and which optional pages
 * the visitor can open. The bootstrap route combines these in one answer, and other routes return
 * them one by one. Both use the same constants and the same `visibleRoutes`, so their answers
 * agree.
 */
import { Hono } from 'hono'
import type { BootstrapInfo, VisibleRoute } from '@/api/home'
import type { UpdateInfo } from '@/api/version'
import type { PageUrl } from '@/routes'
import { publishTenants } from '../accounts/companies'
import { ok } from '../envelope'
import { companyOf, type Market } from '../market'
import type { Demo, Session } from '../session'

const THEME = { theme: 1 }

const TAB_BAR = {
  type: 1,
  isAuto: 1,
  list: [
    { linkUrl: '/pages/index/index', text: '首页', isShow: 1 },
    { linkUrl: '/pages/hall/purchase', text: '需求', isShow: 1 },
    { linkUrl: '/pages/publish/index', text: '发布', isShow: 1, isCenter: 1 },
    { linkUrl: '/pages/task/index', text: '订单', isShow: 1 },
    { linkUrl: '/pages/mine/index', text: '我的', isShow: 1 },
  ],
}

/**
 * Keys are the entries that `publishTenants` is asked about. The pages of an entry are visible if
 * it returns at least one tenant for the visitor.
 */
const PUBLISH_PAGES: Record<string, PageUrl[]> = {
  purchase: ['/pages-trade/purchase/publish', '/pages-trade/auction/publish?mode=tender'],
  supply: ['/pages-trade/product/publish', '/pages-trade/auction/publish?mode=auction'],
}

export const routes = new Hono<Demo>()

routes.get('/app/home/bootstrap', (c) =>
  ok<BootstrapInfo>(c, {
    loggedIn: Boolean(c.var.session),
    routes: visibleRoutes(c.var.market, c.var.session),
    tabbar: TAB_BAR,
    theme: THEME,
  }),
)

routes.get('/app/route/visible', (c) => ok(c, visibleRoutes(c.var.market, c.var.session)))
routes.get('/app/home/tabbar', (c) => ok(c, TAB_BAR))
routes.get('/app/home/theme', (c) => ok(c, THEME))
routes.get('/app/version/latest', (c) => ok<UpdateInfo>(c, { updateMode: 'none' }))

function visibleRoutes(market: Market, session: Session | undefined): VisibleRoute[] {
  if (!session) return []
  const pages = Object.entries(PUBLISH_PAGES).flatMap(([entry, urls]) =>
    publishTenants(market, session, entry).length ? urls : [],
  )
  // `flatMap` has made a new array, so this push leaves `PUBLISH_PAGES` unchanged.
  if (companyOf(market, session.tenantCode)?.store) pages.push('/pages-inventory/index/index')
  return pages.map((routePath) => ({ routePath }))
}
