import { Hono } from 'hono'
import type { SubAccount } from '@/api/staff'
import type { Id } from '@/core/id'
import type { Tour, Write } from '../app'
import { ok, refuse } from '../envelope'
import { ownRecords, same } from '../market'
import { signedIn, type Demo } from '../session'

export const TOUR: Tour[] = [
  { url: '/pages-user/subaccount/index' },
  { url: '/pages-user/subaccount/index', as: '01' },
  { url: '/pages-user/subaccount/index', as: '02', note: '没有子账号' },
]

export const WRITES: Write[] = [
  {
    url: '/pages-user/subaccount/index',
    as: '01',
    tap: ['正常'],
    look: (market) => staff(market)['100101']!.map(({ status }) => status),
    result: ['1', '0', '1'],
  },
]

/** By the company that they work for. */
const staff = ownRecords((): Record<string, SubAccount[]> => ({
  100101: [
    { id: 1301, userId: 1351, nickName: '秦小满', phone: '13800000061', roleName: '档口销售', status: '0' },
    { id: 1302, userId: 1352, userName: 'qinji-kuguan', phone: '13800000062', roleName: '库管', status: '0' },
    { id: 1303, userId: 1353, phone: '13800000063', status: '1' },
  ],
  100102: [{ id: 1304, userId: 1354, nickName: '贺青苗', phone: '13800000064', roleName: '财务', status: '0' }],
}))

export const routes = new Hono<Demo>()

routes.get('/app/subaccount/list', (c) => ok(c, { list: staff(c.var.market)[signedIn(c).tenantCode] ?? [] }))

routes.post('/app/subaccount/toggle', async (c) => {
  const { userId, status } = await c.req.json<{ userId: Id; status: string }>()
  const accounts = staff(c.var.market)[signedIn(c).tenantCode] ?? []
  const account = accounts.find((one) => same(one.userId, userId)) ?? refuse('子账号不存在')
  account.status = status
  return ok(c, null)
})
