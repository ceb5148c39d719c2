/**
 * Lists the app's pages and turns addresses into them. `ROUTES` feeds both sides: the compiler
 * derives the allowed paths from it, and a map built from it at load answers lookups at run time.
 * Paths in the list and the map have no leading "/", while the addresses of type `PageUrl` have
 * one, so a lookup strips it first. Addresses written in the code are checked by the compiler.
 * Texts that come from elsewhere go through `linkFrom`, which falls back to the not-found page,
 * and links in QR codes through `landingFor`, which falls back to ''.
 */
export interface Route {
  /**
   * Without a leading "/" and without a query. It is the key in `routes`, so an entry written as
   * `/pages/...` would not be found by `routeOf`, which strips the slash from what it looks up.
   */
  path: string
  /**
   * May be '', as for `pages/common/webview`. Titles are not unique: `pages-tillpay/entry/index`
   * and `pages-tillpay/home/index` share one, so a page can't be identified by its title.
   */
  title: string
  /** The page can be pulled down to reload it. */
  pullDown?: true
  /** The page's background colour, if it is not the usual one. */
  background?: string
}

/** All pages, the five tab pages first. The back end refers to pages by these paths. */
export const ROUTES = [
  { path: 'pages/index/index', title: '', pullDown: true },
  { path: 'pages/hall/purchase', title: '市场', pullDown: true },
  { path: 'pages/publish/index', title: '发布交易' },
  { path: 'pages/task/index', title: '订单', pullDown: true },
  { path: 'pages/mine/index', title: '' },
  { path: 'pages/login/index', title: '登录' },
  { path: 'pages/register/index', title: '注册并申请入驻' },
  { path: 'pages/common/webview', title: '' },
  { path: 'pages/app/pay', title: '订单支付' },
  { path: 'pages/not-found/index', title: '页面提示' },
  { path: 'pages-qrcode/index', title: '扫码识别' },
  { path: 'pages-tillpay/entry/index', title: '禾田付' },
  { path: 'pages-tillpay/register/role', title: '选择角色' },
  { path: 'pages-tillpay/register/form', title: '申请注册' },
  { path: 'pages-tillpay/register/confirm', title: '确认注册信息' },
  { path: 'pages-tillpay/onboarding/face', title: '人脸实名认证' },
  { path: 'pages-tillpay/onboarding/bank', title: '绑定银行卡' },
  { path: 'pages-tillpay/onboarding/qualification', title: '农户资质登记' },
  { path: 'pages-tillpay/qualification/index', title: '我的资质' },
  { path: 'pages-tillpay/home/index', title: '禾田付', pullDown: true },
  { path: 'pages-tillpay/account/index', title: '账户中心' },
  { path: 'pages-tillpay/partner/index', title: '合作企业' },
  { path: 'pages-tillpay/profile/index', title: '我的信息' },
  { path: 'pages-tillpay/bank/detail', title: '银行卡详情' },
  { path: 'pages-tillpay/order/list', title: '采购订单', pullDown: true },
  { path: 'pages-tillpay/order/detail', title: '订单详情' },
  { path: 'pages-tillpay/mine/index', title: '我的' },
  { path: 'pages-tillpay/message/index', title: '禾田付消息' },
  { path: 'pages-tillpay/broker/sign', title: '经纪人签约' },
  { path: 'pages-tillpay/broker/home', title: '禾田付', pullDown: true },
  { path: 'pages-tillpay/broker/product/index', title: '商品档案' },
  { path: 'pages-tillpay/broker/order/list', title: '订单列表', pullDown: true },
  { path: 'pages-tillpay/broker/order/form', title: '创建采购单' },
  { path: 'pages-tillpay/broker/order/detail', title: '订单详情' },
  { path: 'pages-tillpay/broker/pay/index', title: '确认支付' },
  { path: 'pages-tillpay/broker/account/index', title: '账户中心' },
  { path: 'pages-tillpay/broker/mine/index', title: '我的' },
  { path: 'pages-archive/merchant/search', title: '商户档案' },
  { path: 'pages-archive/merchant/detail', title: '商户档案' },
  { path: 'pages-archive/merchant/vehicles', title: '入出场记录' },
  { path: 'pages-archive/merchant/items', title: '明细' },
  { path: 'pages-archive/merchant/vehicle', title: '入出场记录' },
  { path: 'pages-archive/merchant/weigh-detail', title: '入出场详情' },
  { path: 'pages-archive/merchant/booking-detail', title: '预约详情' },
  { path: 'pages-archive/merchant/qc-detail', title: '检测详情' },
  { path: 'pages-archive/merchant/trade-detail', title: '交易详情' },
  { path: 'pages-archive/merchant/contract-detail', title: '合同详情' },
  { path: 'pages-archive/vehicle/detail', title: '车辆详情' },
  { path: 'pages-archive/vehicle/weigh-list', title: '入出场记录' },
  { path: 'pages-archive/vehicle/qc-list', title: '检测记录' },
  { path: 'pages-archive/vehicle/booking-list', title: '预约记录' },
  { path: 'pages-archive/vehicle/search', title: '车辆档案' },
  { path: 'pages-trade/market/index', title: '行情指数', pullDown: true },
  { path: 'pages-trade/search/index', title: '搜索', pullDown: true },
  { path: 'pages-trade/hall/supply', title: '找货', pullDown: true },
  { path: 'pages-trade/hall/detail', title: '商品详情' },
  { path: 'pages-trade/product/publish', title: '发布商品' },
  { path: 'pages-trade/friend/index', title: '我的好友' },
  { path: 'pages-trade/friend/add', title: '添加好友' },
  { path: 'pages-trade/draft/index', title: '草稿箱' },
  { path: 'pages-trade/product/cert', title: '证明材料' },
  { path: 'pages-trade/product/desc', title: '商品详情' },
  { path: 'pages-trade/product/select', title: '选择我的商品' },
  { path: 'pages-trade/listing/manage', title: '我的商品', pullDown: true },
  { path: 'pages-trade/purchase/publish', title: '发布采购需求' },
  { path: 'pages-trade/purchase/manage', title: '采购需求', pullDown: true },
  { path: 'pages-trade/purchase/detail', title: '需求详情', pullDown: true },
  { path: 'pages-trade/quote/create', title: '去报价' },
  { path: 'pages-trade/quote/list', title: '采购报价', pullDown: true },
  { path: 'pages-trade/quote/finished', title: '已结束的报价' },
  { path: 'pages-trade/quote/detail', title: '报价详情' },
  { path: 'pages-trade/auction/detail', title: '竞拍详情', pullDown: true },
  { path: 'pages-trade/auction/publish', title: '发布竞拍' },
  { path: 'pages-trade/auction/started', title: '我发起的竞拍', pullDown: true },
  { path: 'pages-trade/auction/received', title: '竞拍报价', pullDown: true },
  { path: 'pages-trade/auction/quote-detail', title: '出价详情' },
  { path: 'pages-trade/auction/mine', title: '我参与的竞拍', pullDown: true },
  { path: 'pages-trade/shop/index', title: '店铺' },
  { path: 'pages-trade/shop/reviews', title: '店铺评价' },
  { path: 'pages-trade/shop/list', title: '优选店铺', pullDown: true },
  { path: 'pages-trade/shop/follow', title: '我的收藏', pullDown: true },
  { path: 'pages-trade/diy-page/index', title: '' },
  { path: 'pages-trade/order/list', title: '我的订单', pullDown: true },
  { path: 'pages-trade/order/sell', title: '销售订单', pullDown: true },
  { path: 'pages-trade/order/buy', title: '采购下单' },
  { path: 'pages-trade/order/detail', title: '订单详情' },
  { path: 'pages-trade/order/pending', title: '确认订单详情', pullDown: true },
  { path: 'pages-trade/order/contract', title: '交易合同' },
  { path: 'pages-trade/order/review', title: '评价订单' },
  { path: 'pages-trade/order/after-sale', title: '售后与争议' },
  { path: 'pages-trade/order/after-sale-detail', title: '售后进度', pullDown: true },
  { path: 'pages-trade/agreement/list', title: '长协合约' },
  { path: 'pages-trade/agreement/contract', title: '框架协议' },
  { path: 'pages-trade/agreement/start', title: '发起长协' },
  { path: 'pages-trade/agreement/detail', title: '长协详情' },
  { path: 'pages-trade/agreement/plan', title: '期次计划' },
  { path: 'pages-trade/agreement/fulfill', title: '履约台账', pullDown: true },
  { path: 'pages-trade/order/evidence', title: '当面成交录单' },
  { path: 'pages-user/account/reset-password', title: '重置密码', background: '#ffffff' },
  { path: 'pages-user/security/gesture', title: '重置手势', background: '#ffffff' },
  { path: 'pages-user/signature/index', title: '签章管理', pullDown: true, background: '#f5f6f7' },
  { path: 'pages-user/doc/agreement', title: '协议正文', background: '#ffffff' },
  { path: 'pages-user/inquiry/index', title: '我的采购需求' },
  { path: 'pages-user/merchant/index', title: '店铺管理', pullDown: true },
  { path: 'pages-user/info/index', title: '资料设置' },
  { path: 'pages-user/cert/index', title: '企业资质' },
  { path: 'pages-user/subaccount/index', title: '子账号管理' },
  { path: 'pages-user/enterprise/apply', title: '入驻申请' },
  { path: 'pages-user/enterprise/detail', title: '申请详情' },
  { path: 'pages-user/enterprise/add-tenant', title: '入驻新企业' },
  { path: 'pages-user/enterprise/profile', title: '企业信息' },
  { path: 'pages-user/enterprise/identity-change', title: '新增身份' },
  { path: 'pages-user/org-switch/index', title: '切换组织' },
  { path: 'pages-user/tenant-switch/index', title: '企业切换' },
  { path: 'pages-user/address/index', title: '常用地址', pullDown: true },
  { path: 'pages-user/address/edit', title: '编辑地址' },
  { path: 'pages-user/notice/detail', title: '公告详情' },
  { path: 'pages-user/ticket/index', title: '我的工单' },
  { path: 'pages-message/index/index', title: '消息中心' },
  { path: 'pages-message/detail/index', title: '消息详情' },
  { path: 'pages-message/todo/index', title: '待办中心' },
  { path: 'pages-logistics/index/index', title: '物流中心', pullDown: true },
  { path: 'pages-logistics/billing-detail/index', title: '运费账单明细' },
  { path: 'pages-logistics/merchant/ship/index', title: '运输需求' },
  { path: 'pages-logistics/merchant/order/index', title: '运单管理', pullDown: true },
  { path: 'pages-logistics/merchant/message/index', title: '消息通知', pullDown: true },
  { path: 'pages-logistics/driver/hall/index', title: '货源大厅', pullDown: true },
  { path: 'pages-logistics/driver/vehicle/index', title: '车辆维护', pullDown: true },
  { path: 'pages-logistics/driver/order/index', title: '我的运单', pullDown: true },
  { path: 'pages-logistics/driver/receipt/index', title: '回单管理', pullDown: true },
  { path: 'pages-logistics/driver/message/index', title: '消息通知', pullDown: true },
  { path: 'pages-logistics/driver/mine/index', title: '我的' },
  { path: 'pages-logistics/driver/booking/index', title: '预约入场', pullDown: true },
  { path: 'pages-logistics/driver/contacts/index', title: '司机通讯录' },
  { path: 'pages-logistics/driver/merchants/index', title: '商户通讯录' },
  { path: 'pages-logistics/driver/batches/index', title: '我的批次', pullDown: true },
  { path: 'pages-logistics/admin/home/index', title: '物流管理', pullDown: true },
  { path: 'pages-logistics/admin/stat/index', title: '统计大盘', pullDown: true },
  { path: 'pages-logistics/admin/billing/index', title: '商户月结', pullDown: true },
  { path: 'pages-logistics/admin/order/index', title: '订单监控', pullDown: true },
  { path: 'pages-logistics/admin/perm/index', title: '系统权限', pullDown: true },
  { path: 'pages-logistics/order/detail/index', title: '运单详情', pullDown: true },
  { path: 'pages-logistics/scan/index', title: '扫码作业' },
  { path: 'pages-logistics/inspection-checkin/index', title: '巡检打卡' },
  { path: 'pages-logistics/warehouse/appointment/index', title: '仓单预约', pullDown: true },
  { path: 'pages-logistics/warehouse/appointment/keeper', title: '仓单作业', pullDown: true },
  { path: 'pages-logistics/warehouse/warrant/index', title: '我的仓单', pullDown: true },
  { path: 'pages-logistics/warehouse/third/stock', title: '第三方仓库存', pullDown: true },
  { path: 'pages-logistics/warehouse/third/stocktake', title: '盘点记录', pullDown: true },
  { path: 'pages-logistics/warehouse/home/index', title: '仓储中心', pullDown: true },
  { path: 'pages-logistics/warehouse/doc/index', title: '库存记录', pullDown: true },
  { path: 'pages-logistics/warehouse/doc/detail', title: '单据详情' },
  { path: 'pages-logistics/warehouse/todo/index', title: '待办', pullDown: true },
  { path: 'pages-logistics/warehouse/self/inbound', title: '入库登记' },
  { path: 'pages-logistics/warehouse/self/outbound', title: '出库登记' },
  { path: 'pages-logistics/warehouse/self/move', title: '移库' },
  { path: 'pages-logistics/warehouse/self/stocktake', title: '盘点' },
  { path: 'pages-logistics/warehouse/stock/log', title: '库存流水' },
  { path: 'pages-logistics/warehouse/order/index', title: '库管单', pullDown: true },
  { path: 'pages-logistics/warehouse/stock/index', title: '在库明细', pullDown: true },
  { path: 'pages-logistics/warehouse/stock/detail', title: '品类库存详情', pullDown: true },
  { path: 'pages-logistics/warehouse/market/index', title: '市场仓储看板', pullDown: true },
  { path: 'pages-logistics/warehouse/lease/apply', title: '申请租赁' },
  { path: 'pages-logistics/warehouse/lease/hall', title: '租赁大厅', pullDown: true },
  { path: 'pages-logistics/warehouse/lease/mine', title: '我的租赁需求', pullDown: true },
  { path: 'pages-logistics/warehouse/lease/info', title: '租赁信息', pullDown: true },
  { path: 'pages-logistics/warehouse/lease/sign', title: '租赁合同签署' },
  { path: 'pages-logistics/warehouse/location/index', title: '货位管理' },
  { path: 'pages-logistics/warehouse/report/index', title: '仓储管理', pullDown: true },
  { path: 'pages-settlement/index/index', title: '我的结算', pullDown: true },
  { path: 'pages-settlement/invoice/apply', title: '开票资料' },
  { path: 'pages-settlement/invoice/list', title: '我的发票' },
  { path: 'pages-settlement/detail/index', title: '结算详情' },
  { path: 'pages-settlement/manual-charge', title: '补录收费单' },
  { path: 'pages-settlement/payment/register', title: '收付款登记' },
  { path: 'pages-settlement/reconcile/index', title: '对账确认' },
  { path: 'pages-quality/work/index', title: '质量检测' },
  { path: 'pages-quality/home/index', title: '质检中心', pullDown: true },
  { path: 'pages-quality/manage/index', title: '质检中心', pullDown: true },
  { path: 'pages-quality/apply/index', title: '送检申请' },
  { path: 'pages-quality/owner/index', title: '我的检测', pullDown: true },
  { path: 'pages-quality/owner/detail', title: '检测单详情' },
  { path: 'pages-quality/trace', title: '扫码查询' },
  { path: 'pages-quality/booking-detail/index', title: '预约详情' },
  { path: 'pages-quality/booking-my/index', title: '入出场历史', pullDown: true },
  { path: 'pages-quality/booking-cert/index', title: '凭证详情' },
  { path: 'pages-quality/test', title: '送检录入' },
  { path: 'pages-finance/index', title: '金融中心', pullDown: true },
  { path: 'pages-finance/admin/index', title: '融资管理', pullDown: true },
  { path: 'pages-finance/risk/index', title: '风险管理', pullDown: true },
  { path: 'pages-finance/warrant/index', title: '仓单管理', pullDown: true },
  { path: 'pages-finance/warrant/detail/index', title: '仓单详情', pullDown: true },
  { path: 'pages-finance/warrant/request', title: '仓单流转申请' },
  { path: 'pages-finance/documents/index', title: '融资资料' },
  { path: 'pages-finance/flow/index', title: '交易流转', pullDown: true },
  { path: 'pages-finance/pledge/index', title: '质押融资', pullDown: true },
  { path: 'pages-finance/pledge/apply', title: '申请质押融资' },
  { path: 'pages-finance/warehouse-check/apply', title: '仓库核验' },
  { path: 'pages-finance/insurance/apply', title: '保险资料' },
  { path: 'pages-finance/manual-warrant', title: '补录仓单' },
  { path: 'pages-finance/deposit/index', title: '我的保证金' },
  { path: 'pages-finance/postloan/apply', title: '贷后自查' },
  { path: 'pages-finance/risk/report', title: '风险事件上报' },
  { path: 'pages-finance/repay/index', title: '还款解押', pullDown: true },
  { path: 'pages-inventory/index/index', title: '进销存', pullDown: true },
  { path: 'pages-inventory/purchase/list', title: '进货记录', pullDown: true },
  { path: 'pages-inventory/purchase/form', title: '进货登记' },
  { path: 'pages-inventory/purchase/detail', title: '进货详情' },
  { path: 'pages-inventory/sale/list', title: '销售记录', pullDown: true },
  { path: 'pages-inventory/sale/form', title: '销售登记' },
  { path: 'pages-inventory/sale/detail', title: '销售详情' },
  { path: 'pages-inventory/check/list', title: '库存盘点', pullDown: true },
  { path: 'pages-inventory/check/form', title: '新建盘点' },
  { path: 'pages-inventory/check/detail', title: '盘点详情' },
  { path: 'pages-inventory/stock/list', title: '库存台账', pullDown: true },
  { path: 'pages-inventory/stock/form', title: '库存调整' },
  { path: 'pages-inventory/ledger/list', title: '库存流水', pullDown: true },
  { path: 'pages-inventory/product/list', title: '商品档案' },
] as const satisfies readonly Route[]

/**
 * The union of all paths in `ROUTES`; a new entry extends it by itself. This needs the `as const
 * satisfies` on the list, which checks the entries against `Route` but keeps their literal texts.
 * If the list were declared as `readonly Route[]`, this type would be `string`, and `PageUrl`
 * would accept any text that starts with "/".
 */
export type RoutePath = (typeof ROUTES)[number]['path']

/** A page address in our own code. A misspelt path does not compile. */
export type PageUrl = `/${RoutePath}` | `/${RoutePath}?${string}`

/**
 * These have the leading "/" that `ROUTES` leaves out. `satisfies` rejects a path that is not in
 * `ROUTES`, but nothing compares the order or the number with the first five entries there, so
 * change both lists together. `isTabPage` looks only at this one.
 */
export const TAB_PAGE_PATHS = [
  '/pages/index/index',
  '/pages/hall/purchase',
  '/pages/publish/index',
  '/pages/task/index',
  '/pages/mine/index',
] as const satisfies readonly PageUrl[]

/**
 * Follows the order of the tabs: whichever path is put first above becomes the home page.
 */
export const HOME_PAGE_PATH = TAB_PAGE_PATHS[0]
/**
 * Keep this without a type annotation. As a constant it has its exact text as its type, which lets
 * the compiler check the address that `linkFrom` builds from it. If the route is renamed in
 * `ROUTES` only, `linkFrom` no longer compiles.
 */
export const NOT_FOUND_PAGE_PATH = '/pages/not-found/index'
/**
 * Also has its exact text as its type, so it fits wherever a `PageUrl` is wanted. The declaration
 * itself is not compared with `ROUTES`, so rename both together.
 */
export const LOGIN_PAGE_PATH = '/pages/login/index'

/**
 * Typed with `string` and `Route` instead of the literal types, so that any text can be looked up
 * and `pullDown` and `background` can be read from every result, also where an entry leaves them
 * out. If two entries had the same path, the later one would win here.
 */
const routes = new Map<string, Route>(ROUTES.map((route) => [route.path, route]))
// An extra page for development. As it is missing in `ROUTES`, it is no `RoutePath`: `/dev/parts`
// written in the code as a `PageUrl` does not compile, but `routeOf` and `linkFrom` find it at run
// time. The `?.` is for environments that run this module without `import.meta.env`, where reading
// `DEV` would throw while loading.
if (import.meta.env?.DEV) routes.set('dev/parts', { path: 'dev/parts', title: '部件' })

/** The route of an address, with or without its leading "/" and its query. */
export function routeOf(address: string): Route | undefined {
  // `/pages-trade/order/detail?id=7` is looked up as `pages-trade/order/detail`. The rest must
  // match exactly: a "/" at the end or other capitals give undefined, and so does an empty
  // address. The `s` flag lets the dot match line breaks; without it, a query that contains one
  // would not be cut off. The result is the entry itself and not a copy, so callers must not
  // change it.
  return routes.get(address.replace(/^\/+/, '').replace(/[?#].*$/s, ''))
}

/** Where the page of a route lies in `src/`: `pages-message/detail/index` is `pages-message/detail.page.vue`. */
export function pageFileOf(route: string): string {
  // Drops a final `/index` only if at least two segments come before it. `pages/index/index`
  // becomes `pages/index.page.vue`, but `pages-qrcode/index` has just one and becomes
  // `pages-qrcode/index.page.vue`, which keeps the file inside its folder. Other paths only get
  // the ending. So two routes such as `a/b` and `a/b/index` can't exist side by side: both would
  // need the same file.
  return `${route.replace(/^(.+\/.+)\/index$/, '$1')}.page.vue`
}

/** The page to open when the user comes to the app by the link in a QR code; '' for any other link. */
export function landingFor(link: string): PageUrl | '' {
  // Splits the link at its first "?". Neither group accepts a "#", so a link with a fragment
  // doesn't match at all, and neither does another scheme such as `fengyuwan:`. Then `exec` gives
  // null, both parts become '', both tests below fail and the result is ''.
  const [, address = '', query = ''] = /^(https?:[^?#]*)\??([^#]*)$/i.exec(link) ?? []
  // The form `/q/<type>/<token>`, which must end the address: one more "/" after it and the test
  // fails. The whole address is passed on as `q`, encoded because its ":" and "/" are part of the
  // value. The link's own query is dropped, and this form wins even if that query has a `token`.
  if (/\/q\/[^/]+\/[^/]+$/.test(address)) return `/pages-qrcode/index?q=${encodeURIComponent(address)}`
  // The form with `q` or `token` in the query. The query is passed on as it is, since its values
  // are encoded already; encoding again would turn `%3A` into `%253A`. `(^|&)` makes the name
  // match as a whole: `freq=1` ends in `q=` but does not count.
  return /(^|&)(q|token)=/.test(query) ? `/pages-qrcode/index?${query}` : ''
}

/** The path of an address: no query, no fragment. */
export function pathOf(address: string): string {
  // Keeps the leading "/", unlike the lookup in `routeOf`, so the result can be given to
  // `isTabPage`: `/pages/mine/index?id=007` becomes `/pages/mine/index`. It does not check whether
  // the page exists.
  return address.replace(/[?#].*$/s, '')
}

/**
 * Expects a bare path with its leading "/", as from `pathOf`. With a query, or without the slash,
 * even a tab page gives false. Where it returns true, the compiler narrows `path` to the tab
 * paths.
 */
export function isTabPage(path: string): path is (typeof TAB_PAGE_PATHS)[number] {
  // The cast is needed because `includes` on the literal list would accept only the tab paths
  // themselves as its argument, and not any string.
  return (TAB_PAGE_PATHS as readonly string[]).includes(path)
}

/** The page for an address from the back end, a scanned code or storage. Unknown ones lead to the not-found page. */
export function linkFrom(text: string): PageUrl {
  // Brings the text to exactly one leading "/": `pages/mine/index`, `//pages/mine/index` and the
  // same with spaces around it all become `/pages/mine/index`. An empty text becomes "/", which is
  // no route.
  const address = `/${text.trim().replace(/^\/+/, '')}`
  // Only the path decides, and a known page keeps its query. The cast rests on the lookup just
  // before it. An unknown address is encoded whole, or its own "&" would start a new parameter of
  // the not-found page: `old/page?id=1&x=2` gives `from=%2Fold%2Fpage%3Fid%3D1%26x%3D2`. A full
  // web link ends there too, since it gets a "/" in front and matches no route.
  return routeOf(address) ? (address as PageUrl) : `${NOT_FOUND_PAGE_PATH}?from=${encodeURIComponent(address)}`
}
