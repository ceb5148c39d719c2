/*
 * Answers the permission page of the logistics administrators with a list of accounts and a matrix
 * of permissions. The accounts are the administrators of the market, followed by the fixed
 * `COLLEAGUES`. The matrix takes the app's permissions and adds the back end's codes to each.
 * Nothing is stored or changed here.
 */
import { Hono } from 'hono'
import type { LogisticsAdmin, LogisticsPermissions } from '@/api/logistics-admin'
import { LOGISTICS_PERMISSIONS } from '@/domain/logistics-const'
import type { Tour } from '../app'
import { ok } from '../envelope'
import type { Person } from '../market'
import { signedIn, type Demo } from '../session'
import { marketOfAdmin } from './billing'
import { administratorFields } from './identity'
import { isAdmin } from './waybills'

export const TOUR: Tour[] = [{ url: '/pages-logistics/admin/perm/index', as: '10' }]

/** Administrators who only appear in this list. They have no account in the sample market. */
const COLLEAGUES: LogisticsAdmin[] = [
  {
    id: 1180,
    name: '田海宁',
    userName: 'tianhaining',
    phone: '13800000080',
    adminTitle: '运营调度',
    permissions: ['view_statistics', 'order_dispatch_manage'],
  },
  {
    id: 1181,
    name: '',
    userName: 'yuejie',
    phone: '13800000081',
    adminTitle: '月结会计',
    permissions: ['query_monthly_bills'],
  },
  {
    id: 1182,
    name: '方晓峰',
    userName: 'fangxiaofeng',
    phone: null,
    adminTitle: null,
    accountDisabled: true,
    permissions: [],
  },
]

/** The back end's permission codes, by the `key` of the permission in the app. */
const PLATFORM_CODES: Readonly<Record<string, string[]>> = {
  view_statistics: ['logistics:admin:view', 'logistics:stat:query'],
  query_monthly_bills: ['logistics:bill:query'],
  order_dispatch_manage: ['logistics:admin:view', 'logistics:order:list'],
}

export const routes = new Hono<Demo>()

routes.get('/app/logistics/admin/perm/list', (c) => {
  // Built on each request from the market's people, so a change to them shows in the next answer.
  const own = marketOfAdmin(c).people.filter(isAdmin).map(accountOf)
  // Marks the caller's own row through `isSelf`. In the answer, accounts without `accountDisabled`
  // count as enabled, and permissions missing from `PLATFORM_CODES` get an empty list.
  const { userId } = signedIn(c).person
  return ok<LogisticsPermissions>(c, {
    admins: [...own, ...COLLEAGUES].map((admin) => ({
      ...admin,
      isSelf: admin.id === userId,
      accountDisabled: admin.accountDisabled ?? false,
    })),
    matrix: LOGISTICS_PERMISSIONS.map((permission) => ({
      ...permission,
      perms: PLATFORM_CODES[permission.key] ?? [],
      note: permission.key === 'admin_account_grant' ? '仅系统管理员' : null,
    })),
    readOnlyTip: null,
    pcPath: null,
  })
})

/**
 * The user name is derived from the id: 101 becomes "admin101". `administratorFields` comes last,
 * so its values win over the ones before it, and all administrators of the market share them.
 */
function accountOf({ userId, nickName, phonenumber }: Person): LogisticsAdmin {
  return { id: userId, name: nickName, userName: `admin${userId}`, phone: phonenumber, ...administratorFields }
}
