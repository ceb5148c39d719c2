import { Hono } from 'hono'
import type { PurchaseBody, StoredPurchase } from '@/api/purchase-form'
import type { Id } from '@/core/id'
import { parseTimeMs } from '@/core/server-clock'
import { CLOSABLE_STATUSES, EDITABLE_STATUSES, PURCHASE_STATUS } from '@/domain/purchase-const'
import { QUOTE_STATUS_CODE } from '@/domain/trade-const'
import type { Tour, Write } from '../app'
import { dayText, timeText } from '../dates'
import { ok, refuse } from '../envelope'
import { companyOf, ownRecords, same, type Market } from '../market'
import { signedIn, type Demo, type Session } from '../session'
import { draftTitles } from './drafts'
import { areFriends } from './friends'

type Demand = Market['demands'][number]

/** What was published here, as its form sent it. */
const sent = ownRecords(() => new Map<number, PurchaseBody>())

const PUBLISH_PAGE = '/pages-trade/purchase/publish'

export const TOUR: Tour[] = [
  { url: PUBLISH_PAGE },
  { url: PUBLISH_PAGE, as: '02' },
  { url: `${PUBLISH_PAGE}?id=3012`, as: '02', note: '被驳回' },
  { url: `${PUBLISH_PAGE}?id=3001`, as: '02', note: '正在公示' },
  { url: `${PUBLISH_PAGE}?fromId=3011`, as: '27', note: '再发一次' },
  { url: `${PUBLISH_PAGE}?id=9`, as: '02', note: '没有这条' },
]

export const WRITES: Write[] = [
  {
    url: PUBLISH_PAGE,
    as: '02',
    fill: { 品种: '带泥油麦菜', 所属类目: ['蔬菜', '叶菜类', '油麦菜', '确认'], 采购数量: '800', 期望单价: '2.3' },
    tap: ['发 布'],
    look: ({ demands }) =>
      demands.flatMap(({ varietyText, quantity, unit, listPrice }) =>
        varietyText === '带泥油麦菜' ? `${quantity}${unit} ${listPrice}` : [],
      ),
    result: ['800斤 2.3'],
  },
  {
    url: `${PUBLISH_PAGE}?id=3010`,
    as: '02',
    fill: { 采购数量: '120' },
    tap: ['保存并重新提交'],
    look: ({ demands }) => demands.find(({ id }) => id === 3010)?.quantity,
    result: 120,
  },
  {
    url: PUBLISH_PAGE,
    as: '02',
    fill: { 品种: '油麦菜' },
    tap: ['保存'],
    look: (market) => draftTitles(market, 102),
    result: ['油麦菜'],
  },
]

export const routes = new Hono<Demo>()

routes.get('/app/trade/purchase/mine/detail', (c) => {
  const { market } = c.var
  const demand = findOwn(market, signedIn(c), c.req.query('id'))
  if (!demand) return ok(c, null)
  const { visibility: _, visibleUserIds: __, ...published } = sent(market).get(demand.id) ?? {}
  return ok<StoredPurchase>(c, {
    ...published,
    ...demand,
    quoteCount: market.quotes.filter(({ purchaseId }) => purchaseId === demand.id).length,
    editable: EDITABLE_STATUSES.includes(demand.status),
  })
})

routes.post('/app/trade/purchase/create', async (c) => {
  const { market } = c.var
  const session = signedIn(c)
  const purchase = await c.req.json<PurchaseBody>()
  const tenantCode = purchase.tenantCode ?? session.tenantCode
  if (!session.person.tenants.includes(tenantCode)) refuse('你不能以这家企业发布', 403)
  const id = market.nextId()
  market.demands.push({
    id,
    purchaseNo: `CG${dayText(new Date()).replaceAll('-', '')}${id}`,
    tenantCode,
    publisherUserId: session.person.userId,
    createTime: timeText(),
    ...fieldsOf(market, purchase),
  })
  sent(market).set(id, purchase)
  return ok(c, id)
})

routes.put('/app/trade/purchase/update', async (c) => {
  const { market } = c.var
  const { purchaseId, ...purchase } = await c.req.json<PurchaseBody & { purchaseId: Id }>()
  const demand = findOwn(market, signedIn(c), purchaseId) ?? refuse('采购需求不存在')
  if (!EDITABLE_STATUSES.includes(demand.status)) refuse('这条需求不能再修改')
  Object.assign(demand, fieldsOf(market, purchase), { completeTime: undefined, auditRemark: undefined })
  sent(market).set(demand.id, { ...sent(market).get(demand.id), ...purchase })
  return ok(c, null)
})

function findOwn(market: Market, { person }: Session, id: unknown): Demand | undefined {
  return demandsNow(market).find((demand) => same(demand.id, id) && person.tenants.includes(demand.tenantCode))
}

/** Approved at once. */
function fieldsOf({ units, varieties }: Market, purchase: PurchaseBody) {
  const { categoryId } =
    varieties.find((variety) => same(variety.categoryId, purchase.categoryId)) ?? refuse('请选择所属类目')
  const unit = units.find(({ unitId }) => same(unitId, purchase.unitId)) ?? refuse('请选择单位')
  const quantity = Number(purchase.quantity)
  return {
    varietyText: purchase.varietyText,
    categoryId,
    grade: purchase.grade ?? '',
    specText: purchase.specText ?? '',
    quantityMode: purchase.quantityMode,
    quantity,
    remainingQuantity: quantity,
    unitId: unit.unitId,
    unit: unit.unitName,
    listPrice: Number(purchase.listPrice),
    buyFrequency: purchase.buyFrequency,
    frequencyDesc: purchase.frequencyDesc ?? undefined,
    purchaseMode: purchase.purchaseMode,
    agreementMonths: Number(purchase.agreementMonths) || undefined,
    expectExecPrice: Number(purchase.expectExecPrice) || undefined,
    expectSupplyPeriod: purchase.expectSupplyPeriod || undefined,
    expectOriginText: purchase.expectOriginText ?? '',
    deliveryType: purchase.deliveryType ?? 0,
    payTiming: purchase.payTiming,
    deliveryAddrText: purchase.deliveryAddrText ?? '',
    deliveryTimeText: purchase.deliveryTimeText ?? '',
    invoiceIncluded: purchase.invoiceIncluded,
    contactHidden: purchase.contactHidden,
    purpose: purchase.purpose ?? undefined,
    validUntil: purchase.validUntil,
    status: PURCHASE_STATUS.OPEN,
    auditStatus: 1,
  }
}

/** As they stand now: they end with their last day. */
export function demandsNow({ demands, quotes }: Market): Demand[] {
  const isOver = ({ status, validUntil }: Demand) =>
    CLOSABLE_STATUSES.includes(status) && parseTimeMs(validUntil) < Date.now()
  for (const demand of demands.filter(isOver)) {
    Object.assign(demand, { status: PURCHASE_STATUS.EXPIRED, completeTime: demand.validUntil })
    for (const quote of quotes) {
      const isWaiting = quote.purchaseId === demand.id && quote.quoteStatus === QUOTE_STATUS_CODE.PENDING
      if (isWaiting) quote.quoteStatus = QUOTE_STATUS_CODE.EXPIRED
    }
  }
  return demands
}

/** Whether it is shown to somebody who did not publish it. */
export function maySeeDemand(market: Market, { id, tenantCode }: Demand, viewer?: Session): boolean {
  const { visibility = 0, visibleUserIds = [] } = sent(market).get(id) ?? {}
  if (!visibility || viewer?.person.tenants.includes(tenantCode)) return true
  if (!viewer) return false
  const { userId } = viewer.person
  if (visibility === 2) return visibleUserIds.some((id) => same(id, userId))
  return areFriends(market, companyOf(market, tenantCode)?.contactUserId, userId)
}
