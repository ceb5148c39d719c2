import { Hono } from 'hono'
import type { LogisticsPermissions } from '@/api/logistics-admin'
import { LOGISTICS_PERMISSIONS } from '@/domain/logistics-const'
import { ok } from '../envelope'
import { signedIn, type Demo } from '../session'
import { marketOfAdmin } from './billing'
import { isAdmin } from './waybills'

export const routes = new Hono<Demo>()

routes.get('/app/logistics/admin/perm/list', (c) => {
  const admins = marketOfAdmin(c).people.filter(isAdmin)
  const { userId } = signedIn(c).person
  return ok<LogisticsPermissions>(c, {
    admins: admins.map((person) => ({
      id: person.userId,
      name: person.nickName,
      userName: `admin${person.userId}`,
      phone: person.phonenumber,
      adminTitle: '系统管理员/运营调度',
      isSelf: person.userId === userId,
      accountDisabled: false,
      permissions: LOGISTICS_PERMISSIONS.map(({ key }) => key),
    })),
    matrix: LOGISTICS_PERMISSIONS.map((permission) => ({ ...permission, perms: ['logistics:admin:view'] })),
  })
})
