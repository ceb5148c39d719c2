/*
 * Defines the tab 我的 as plain data, and answers which quality features a person can use. `link`
 * and `service` build the entries of `MINE_ITEMS`, which the routes for designed pages send under
 * the key `type30`. Those routes don't filter by `roles` or `visible`: they send the whole list
 * along with these conditions, so it is up to the app to apply them.
 */
import { Hono } from 'hono'
import type { DiyItem } from '@/api/diy'
import type { PageUrl } from '@/routes'
import type { Tour } from '../app'
import { ok } from '../envelope'
import { signedIn, type Demo } from '../session'

/**
 * Undefined opens the tab as a guest. Account 12 is here because it gets no designed items at all,
 * so its visit covers the app's built-in layout instead of `MINE_ITEMS`.
 */
const ACCOUNTS = [undefined, '01', '02', '03', '05', '07', '11', '12']

export const TOUR: Tour[] = ACCOUNTS.map((as) => ({ url: '/pages/mine/index', as }))

/**
 * Without `roles`, the entry is meant for everybody: the field is then undefined, and JSON leaves
 * it out. Callers spread the result to add more fields, such as `imgUrl`.
 */
function link(text: string, linkUrl: PageUrl, roles?: string[]) {
  return { text, linkUrl, roles }
}

/**
 * `sign` is the name of a drawing without folder and extension: "quality" becomes
 * "/signs/quality.svg". Several entries can share a drawing, as those for warehouses do.
 */
function service(text: string, sign: string, linkUrl: PageUrl, roles?: string[]) {
  return { ...link(text, linkUrl, roles), imgUrl: `/signs/${sign}.svg` }
}

/**
 * Shared by several items and entries, so a change here affects all of them. Where buyers should
 * see an entry too, the list is spread into a new array, which leaves this one as it is.
 */
const TRADERS = ['seller', 'farmer', 'broker']
const ARCHIVISTS = ['qc_inspector', 'superadmin']

/** The items of the tab 我的. */
export const MINE_ITEMS: DiyItem[] = [
  { type: 'basicInfo' },
  {
    type: 'navBar',
    params: {
      items: [
        { ...link('商户中心', '/pages-user/merchant/index', TRADERS), imgUrl: '/static/home/nav/shop.png' },
        { ...link('我的工单', '/pages-user/ticket/index'), imgUrl: '/static/tillpay/home/message.svg' },
        { ...link('添加入驻', '/pages-user/enterprise/apply'), imgUrl: '/static/tillpay/home/info-card.svg' },
      ],
    },
    style: { marginTop: 12, rowsNum: 5, iconSize: 40, paddingTop: 16, paddingBottom: 16 },
  },
  { type: 'myOrder', params: { title: '买方订单' } },
  {
    type: 'myOrder',
    roles: TRADERS,
    params: {
      title: '销售订单',
      countView: 'sell',
      items: [
        link('待确认', '/pages-trade/order/sell?tab=awaitConfirm'),
        link('待发货', '/pages-trade/order/sell?tab=awaitShip'),
        link('待签收', '/pages-trade/order/sell?tab=awaitReceive'),
        link('待收款', '/pages-trade/order/sell?tab=awaitCollect'),
      ],
    },
  },
  { type: 'inquiryStat' },
  {
    type: 'linkList',
    params: {
      items: [
        service('消息中心', 'messages', '/pages-message/index/index'),
        service('物流中心', 'logistics', '/pages-logistics/index/index', ['driver', 'seller']),
        service('司机主页', 'logistics', '/pages-logistics/driver/mine/index', ['driver']),
        service('物流管理', 'logistics', '/pages-logistics/admin/home/index', ['superadmin']),
        service('仓储中心', 'warehouse', '/pages-logistics/warehouse/home/index', ['warehouse_keeper', 'seller']),
        service('库管单', 'warehouse', '/pages-logistics/warehouse/order/index', ['warehouse_keeper']),
        service('巡检打卡', 'warehouse', '/pages-logistics/inspection-checkin/index', ['warehouse_keeper']),
        service('市场仓储看板', 'warehouse', '/pages-logistics/warehouse/market/index', ['superadmin']),
        service('质检中心', 'quality', '/pages-quality/work/index'),
        service('预约出场', 'gate', '/pages-logistics/driver/booking/index?direction=2', TRADERS),
        service('司机通讯录', 'contacts', '/pages-logistics/driver/contacts/index', TRADERS),
        service('商户档案', 'archives', '/pages-archive/merchant/search', ARCHIVISTS),
        service('车辆档案', 'logistics', '/pages-archive/vehicle/search', ARCHIVISTS),
        service('我的结算', 'finance', '/pages-settlement/index/index', [...TRADERS, 'buyer']),
        service('金融中心', 'finance', '/pages-finance/index', ['finance_admin', 'seller']),
        service('融资管理', 'finance', '/pages-finance/admin/index', ['finance_admin', 'superadmin']),
        service('风险管理', 'finance', '/pages-finance/risk/index', ['finance_admin', 'superadmin']),
        {
          ...service('进销存', 'inventory', '/pages-inventory/index/index', ['seller', 'farmer']),
          // Hides this entry from administrators, whose company has type 1. The roles above don't do that, since
          // administrators count as having every role.
          visible: { tenantTypes: '2' },
        },
        service('我的商品', 'products', '/pages-trade/listing/manage', TRADERS),
        service('长协合约', 'agreements', '/pages-trade/agreement/list', [...TRADERS, 'buyer']),
        { ...service('企业资质', 'certificates', '/pages-user/cert/index'), tag: '及时更新' },
        service('我的收藏', 'favourites', '/pages-trade/shop/follow'),
        service('常用地址', 'addresses', '/pages-user/address/index'),
        service('资料设置', 'settings', '/pages-user/info/index'),
      ],
    },
    style: { paddingTop: 2, paddingBottom: 2 },
  },
]

export const routes = new Hono<Demo>()

// The default applies only to a person without a `capabilities` field. An empty list is kept, so a
// person can also be given no capabilities at all.
routes.get('/app/quality/capabilities', (c) => ok(c, signedIn(c).person.capabilities ?? ['trace', 'bookingMy']))
