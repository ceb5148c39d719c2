/*
 * Publishes transport demands: a shipper's form becomes a waybill that waits to be accepted. The
 * post route looks up the order behind the demand, if there is one, decides which company ships,
 * and lets `publish` validate and store the waybill. It then links the order and the waybill to
 * each other. The two get routes supply choices of region and vehicle model.
 */
import { Hono } from 'hono'
import type { VehicleModel } from '@/api/vehicles'
import type { TransportDemand } from '@/api/waybills'
import type { Tour, Write } from '../app'
import { datedNumber, timeText } from '../dates'
import { ok, refuse } from '../envelope'
import { doOnce } from '../idempotency'
import type { Market } from '../market'
import { signedIn, type Demo, type Session } from '../session'
import { tenantCodeOf, orderToChange } from '../trade/orders'
import type { DemoWaybill } from './waybills'

const PAGE = '/pages-logistics/merchant/ship/index'
const BROCCOLI = 'orderNo=DD005&cargoName=临海西兰花&destAddr=北京市丰台区槐序中央厨房&weightTon=0.600'

export const TOUR: Tour[] = [
  { url: PAGE },
  { url: PAGE, as: '01', note: '场内调货' },
  { url: `${PAGE}?scene=1`, as: '06', note: '场外长途' },
  { url: `${PAGE}?orderId=4005&${BROCCOLI}`, as: '01', note: '来自订单' },
  { url: PAGE, as: '12', note: '没有企业' },
]

export const WRITES: Write[] = [
  {
    url: PAGE,
    as: '01',
    fill: {
      卸货详细地址: 'B1-022',
      收货联系人: '孔师傅',
      收货联系电话: '13800000021',
      货物品名: '大白菜',
      '重量 (吨)': '0.8',
      需求车型: ['农用三轮平板'],
      '意向运价 (元)': '30',
    },
    tap: ['确认发布 呼叫运力'],
    look: publishedDemands,
    result: [['100101', '', 'B1-022', '大白菜', 0.8, 30, undefined]],
  },
  {
    url: `${PAGE}?orderId=4005&${BROCCOLI}`,
    as: '01',
    open: '场外长途 市场 → 外埠城市，干线长途',
    fill: {
      发货详细地址: 'A16档口',
      收货联系人: '厨房值班',
      收货联系电话: '13800000027',
      需求车型: ['4.2米冷藏车'],
      '意向运价 (元)': '420',
    },
    tap: ['确认发布 呼叫运力'],
    look: publishedDemands,
    result: [['100102', '北京', '北京市丰台区槐序中央厨房', '临海西兰花', 0.6, 420, 4005]],
  },
]

function publishedDemands({ waybills }: Market) {
  // Leaves out the low ids that the demo data uses, such as 5008, so that a scenario sees just the
  // waybills numbered above 100,000.
  return waybills
    .filter(({ id }) => id > 100_000)
    .map((demand: DemoWaybill) => {
      const { tenantCode, destCity, destDetail, cargoName, weightTon, freight, orderId } = demand
      return [tenantCode, destCity, destDetail, cargoName, weightTon, freight, orderId]
    })
}

export const routes = new Hono<Demo>()

routes.get('/app/logistics/region/list', (c) =>
  ok(
    c,
    c.var.market.stalls.map(({ regionName }) => ({ name: regionName })),
  ),
)

routes.get('/app/logistics/vehicle-model/list', (c) => {
  // Scene 2 offers models that carry at most 3 tons, with exactly 3 included. Any other scene, or
  // none, offers all models.
  const isShort = c.req.query('scene') === '2'
  const models = c.var.market.models.filter(({ maxLoadTon }) => !isShort || maxLoadTon <= 3)
  return ok<VehicleModel[]>(c, models)
})

routes.post('/app/logistics/order/publish', async (c) => {
  const demand = await c.req.json<TransportDemand>()
  // All changes sit in this callback, so that the waybill and both links are made together or not
  // at all when `doOnce` decides whether to run it.
  await doOnce(c, demand, () => {
    // Looked up before anything is stored. If this throws, no waybill is left behind without its
    // order.
    const source = demand.sourceId ? orderToChange(c, demand.sourceId, 'canCallTruck') : undefined
    const session = signedIn(c)
    // With a source order, the company on the user's side of that order ships, not the one in the
    // session. That is why user 01 publishes for 100102 from order 4005, but for 100101 from the
    // empty form.
    const tenantCode = source ? tenantCodeOf(source.order, source.by.side) : session.tenantCode
    const waybill = publish(c.var.market, session, tenantCode, demand)
    // The order gets the waybill's id and the waybill the order's. Without a source order,
    // `orderId` stays undefined.
    if (source) Object.assign(source.order, { waybillId: waybill.id })
    waybill.orderId = source?.order.id
  })
  return ok(c, null)
})

function publish(market: Market, { person }: Session, tenantCode: string, demand: TransportDemand): DemoWaybill {
  // The request fields are taken out here so that the spread below doesn't store them on the
  // waybill. `needReceipt` is taken out because it's stored as a number.
  const { requestId: _, sourceType: _type, sourceId: _id, needReceipt, ...form } = demand
  if (!tenantCode || !person.perms.some((perm) => ['*:*:*', 'logistics:demand:view'].includes(perm))) {
    refuse('当前账号没有可以发货的企业')
  }
  // `!(x > 0)` also refuses a missing weight or NaN, which `x <= 0` would let through.
  if (!form.originDetail || !form.destDetail || !form.cargoName || !(form.weightTon > 0)) refuse('请完善发货信息')
  // A freight of 0 is accepted, a missing one is not.
  if (!(form.freight >= 0)) refuse('运费不能为负数')
  const id = market.nextId()
  // The form is spread first, so a form field named `id`, `tenantCode` or `status` can't replace
  // the values set here. The distance is borrowed from the first waybill to the same city. It
  // stays undefined if there is none or if the demand names no city, as for transport within the
  // market.
  const waybill: DemoWaybill = {
    ...form,
    id,
    orderNo: datedNumber('YD', id),
    tenantCode,
    status: 'PENDING_ACCEPT',
    needReceipt: Number(needReceipt),
    receiptStatus: needReceipt ? 'NONE' : undefined,
    distanceKm: market.waybills.find(({ destCity }) => destCity && destCity === form.destCity)?.distanceKm,
    createdAt: timeText(),
  }
  market.waybills.push(waybill)
  return waybill
}
