import { Hono } from 'hono'
import type { VehicleModel } from '@/api/vehicles'
import type { TransportDemand } from '@/api/waybills'
import { dayText, timeText } from '../dates'
import { doOnce } from '../do-once'
import { ok, refuse } from '../envelope'
import type { Market } from '../market'
import { signedIn, type Demo, type Session } from '../session'
import { codeOf, orderToChange } from '../trade/orders'
import type { Transport } from './waybills'

export const routes = new Hono<Demo>()

routes.get('/app/logistics/region/list', (c) =>
  ok(
    c,
    c.var.market.stalls.map(({ regionName }) => ({ name: regionName })),
  ),
)

routes.get('/app/logistics/vehicle-model/list', (c) => {
  const isShort = c.req.query('scene') === '2'
  const models = c.var.market.models.filter(({ maxLoadTon }) => !isShort || maxLoadTon <= 3)
  return ok<VehicleModel[]>(c, models)
})

routes.post('/app/logistics/order/publish', async (c) => {
  const demand = await c.req.json<TransportDemand>()
  await doOnce(c, demand, () => {
    const source = demand.sourceId ? orderToChange(c, demand.sourceId, 'canCallTruck') : undefined
    const session = signedIn(c)
    const tenantCode = source ? codeOf(source.order, source.by.side) : session.tenantCode
    const waybill = publish(c.var.market, session, tenantCode, demand)
    if (source) Object.assign(source.order, { waybillId: waybill.id })
    waybill.orderId = source?.order.id
  })
  return ok(c, null)
})

function publish(market: Market, { person }: Session, tenantCode: string, demand: TransportDemand): Transport {
  const { requestId: _, sourceType: _type, sourceId: _id, needReceipt, ...known } = demand
  if (!tenantCode || !person.perms.some((perm) => ['*:*:*', 'logistics:demand:view'].includes(perm))) {
    refuse('当前账号没有可以发货的企业')
  }
  if (!known.originDetail || !known.destDetail || !known.cargoName || !(known.weightTon > 0)) refuse('请完善发货信息')
  if (!(known.freight >= 0)) refuse('运费不能为负数')
  const id = market.nextId()
  const waybill: Transport = {
    ...known,
    id,
    orderNo: `YD${dayText(new Date()).replaceAll('-', '')}${id}`,
    tenantCode,
    status: 'PENDING_ACCEPT',
    needReceipt: Number(needReceipt),
    receiptStatus: needReceipt ? 'NONE' : undefined,
    distanceKm: market.waybills.find(({ destCity }) => destCity && destCity === known.destCity)?.distanceKm,
    createdAt: timeText(),
  }
  market.waybills.push(waybill)
  return waybill
}
