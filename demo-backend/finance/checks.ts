/*
 * Takes requests to check goods in a warehouse, lists them for the user's company, and offers the
 * places in a warehouse to choose from. `checks` holds one list per market, which starts with two
 * samples. A new request is added with the status '10'; a scheduled step later sets it to '20' and
 * tells the company.
 */
import { Hono } from 'hono'
import type { NewWarehouseCheck, WarehouseCheck } from '@/api/finance-support'
import type { Tour, Write } from '../app'
import { datedNumber, resolveDates } from '../dates'
import { ok } from '../envelope'
import { doOnce } from '../idempotency'
import { perMarket } from '../market'
import { scheduleSteps } from '../scheduled-steps'
import type { Demo } from '../session'
import { warehouseOf } from '../warehouse/places'
import { okOwn, ownCompany, notifyCompany } from './access'
import { inputOverrides } from './invoices'

export const TOUR: Tour[] = [
  { url: '/pages-finance/warehouse-check/apply', as: '06' },
  { url: '/pages-finance/warehouse-check/apply', as: '12', note: '没有企业' },
]

/**
 * Resolved when the module loads, because the number of the order contains a date and the form's
 * option has to match it.
 */
const ORDER = resolveDates('DD{0}002', new Date())

export const WRITES: Write[] = [
  {
    url: '/pages-finance/warehouse-check/apply',
    as: '06',
    fill: {
      仓库名称: ['1号冷藏库 · 市场东侧1号库'],
      仓库库位: ['A01'],
      品名: ['水果', '苹果和梨', '红富士苹果', '确认'],
      关联订单: [`${ORDER} · 栖霞红富士 75# 膜袋 筐装`],
      联系电话: '13900000006',
      修改说明: '换了号码',
    },
    tap: ['提交仓库核验申请'],
    // Looks at the last check, since new ones are added at the end. The expected count of 3 is the
    // two samples plus the one from this form, and the single reason belongs to the changed phone
    // number.
    look(market) {
      const { warehouseName, cargoName, suggestedAmount } = checks(market).at(-1)!
      const reasons = inputOverrides(market).flatMap(({ records }) => records.map(({ reason }) => reason))
      return [checks(market).length, warehouseName, cargoName, suggestedAmount, reasons]
    },
    result: [3, '1号冷藏库', '栖霞红富士 75# 膜袋 筐装', '10887.50', ['换了号码']],
  },
]

/**
 * `tenantCode` lets `okOwn` pick a company's records; it is removed from the answer.
 */
type Check = WarehouseCheck & { tenantCode: string }

/**
 * Must stay oldest first, because `okOwn` reverses the records. The samples show one check that
 * has passed and one that was refused with a reason.
 */
export const checks = perMarket((): Check[] => [
  {
    tenantCode: '100103',
    checkId: 8601,
    checkNo: 'HY{-71}001',
    status: '20',
    cargoName: '皇冠梨',
    quantity: 15,
    unitName: '吨',
    warehouseName: '4号监管库',
    requestedAmount: 40000,
    suggestedAmount: 37050,
  },
  {
    tenantCode: '100103',
    checkId: 8602,
    checkNo: 'HY{-15}002',
    status: '30',
    cargoName: '丹东红颜草莓',
    quantity: 600,
    unitName: '斤',
    warehouseName: '1号冷藏库',
    requestedAmount: 8000,
    suggestedAmount: 0,
    rejectReason: '鲜草莓不耐储存，不能开立仓单',
  },
])

export const routes = new Hono<Demo>()

routes.get('/app/finance/warehouse-check/list', (c) => okOwn(c, checks(c.var.market)))

/** Requests a check of goods in a warehouse. The check passes automatically after a minute. */
routes.post('/app/finance/warehouse-check', async (c) => {
  const { market } = c.var
  // Comes before the write, so a user without a company is refused before a check is created.
  const tenantCode = ownCompany(c)
  const body = await c.req.json<NewWarehouseCheck & { requestId: string }>()
  const { checkNo } = await doOnce(c, body, () => {
    const checkId = market.nextId()
    // Fields are picked by name, so the `requestId` does not end up in the record, and the number,
    // status and company are set here rather than by the request.
    const { cargoName, quantity, unitName, warehouseName, requestedAmount, suggestedAmount } = body
    const about = { cargoName, quantity, unitName, warehouseName, requestedAmount, suggestedAmount }
    const check: Check = { ...about, tenantCode, checkId, checkNo: datedNumber('HY', checkId), status: '10' }
    checks(market).push(check)
    // The step changes the same object that was added to the list, which is why the list shows the
    // new status. Storing a copy instead would leave the listed check at '10'.
    scheduleSteps(market, () => {
      check.status = '20'
      notifyCompany(market, tenantCode, {
        title: '仓库核验已通过',
        content: `核验单：${check.checkNo}\n货物：${cargoName}`,
        eventCode: 'finance.warrant.check',
        businessId: checkId,
        businessNo: check.checkNo!,
      })
    })
    return check
  })
  return ok(c, { checkNo })
})

routes.get('/app/warehouse/location/list', (c) => {
  // An unknown warehouse gives an empty list, not an error.
  const rooms = warehouseOf(c.var.market, c.req.query('whId'))?.rooms ?? []
  // Puts each room directly before its own slots, so that a whole room can be chosen as well as a
  // single slot.
  const places = rooms.flatMap((room) => [room, ...room.slots])
  return ok(
    c,
    places.map(({ locationId, locationNo }) => ({ locationId, locationNo })),
  )
})
