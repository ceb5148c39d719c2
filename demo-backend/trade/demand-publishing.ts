import { Hono } from 'hono'
import type { PurchaseBody, StoredPurchase } from '@/api/purchase-form'
import type { Id } from '@/core/format/id'
import { parseTimeMs } from '@/core/format/server-clock'
import { CLOSABLE_STATUSES, EDITABLE_STATUSES, PURCHASE_STATUS } from '@/domain/purchase-const'
import { ORDER_STATUS, QUOTE_STATUS_CODE } from '@/domain/trade-const'
import { publisherOf } from '../accounts/companies'
import type { Tour, Write } from '../app'
import { datedNumber, timeText } from '../dates'
import { ok, refuse } from '../envelope'
import { perMarket, isSameId, type Market } from '../market'
import { staffOf, notify } from '../messages/news'
import { signedIn, type Demo, type Session } from '../session'
import { draftTitles } from './drafts'
import { isShownTo } from './friends'

type Demand = Market['demands'][number]

/**
 * The values that the publish form has sent, by the id of the demand. None for sample demands that nobody has edited.
 */
const sentForms = perMarket(() => new Map<number, PurchaseBody>())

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
  const demand = ownDemand(market, signedIn(c), c.req.query('id'))
  if (!demand) return ok(c, null)
  const { visibility: _, visibleUserIds: __, ...published } = sentForms(market).get(demand.id) ?? {}
  return ok<StoredPurchase>(c, {
    ...published,
    ...demand,
    quoteCount: quotesOn(market, demand).length,
    editable: EDITABLE_STATUSES.includes(demand.status),
  })
})

routes.post('/app/trade/purchase/create', async (c) => {
  const { market } = c.var
  const session = signedIn(c)
  const purchase = await c.req.json<PurchaseBody>()
  const tenantCode = publisherOf(session, purchase.tenantCode)
  const id = market.nextId()
  market.demands.push({
    id,
    purchaseNo: datedNumber('CG', id),
    tenantCode,
    publisherUserId: session.person.userId,
    createTime: timeText(),
    ...fieldsOf(market, purchase),
  })
  sentForms(market).set(id, purchase)
  return ok(c, id)
})

routes.put('/app/trade/purchase/update', async (c) => {
  const { market } = c.var
  const { purchaseId, ...purchase } = await c.req.json<PurchaseBody & { purchaseId: Id }>()
  const demand = ownDemand(market, signedIn(c), purchaseId) ?? refuse('采购需求不存在')
  if (!EDITABLE_STATUSES.includes(demand.status)) refuse('这条需求不能再修改')
  Object.assign(demand, fieldsOf(market, purchase), { completeTime: undefined, auditRemark: undefined })
  sentForms(market).set(demand.id, { ...sentForms(market).get(demand.id), ...purchase })
  return ok(c, null)
})

export function ownDemand(market: Market, { person }: Session, id: unknown): Demand | undefined {
  return demandsNow(market).find((demand) => isSameId(demand.id, id) && person.tenants.includes(demand.tenantCode))
}

/** The fields of a demand, from what the form has sent. The demand is open at once, without a review. */
function fieldsOf({ units, varieties }: Market, purchase: PurchaseBody) {
  const { categoryId } =
    varieties.find((variety) => isSameId(variety.categoryId, purchase.categoryId)) ?? refuse('请选择所属类目')
  const unit = units.find(({ unitId }) => isSameId(unitId, purchase.unitId)) ?? refuse('请选择单位')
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

/** All demands. Those whose last day is over are first marked as expired, and so are the open quotes on them. */
export function demandsNow(market: Market): Demand[] {
  const { demands } = market
  const isOver = ({ status, validUntil }: Demand) =>
    CLOSABLE_STATUSES.includes(status) && parseTimeMs(validUntil) < Date.now()
  for (const demand of demands.filter(isOver)) {
    Object.assign(demand, { status: PURCHASE_STATUS.EXPIRED, completeTime: demand.validUntil })
    for (const quote of openQuotes(market, demand)) quote.quoteStatus = QUOTE_STATUS_CODE.EXPIRED
  }
  return demands
}

/** The quotes on a demand. Once an ended demand is open again, its expired and closed quotes are left out. */
export function quotesOn({ quotes }: Market, demand: Demand): Market['quotes'] {
  const isLapsed = (state: number) => takesQuotes(demand) && state >= QUOTE_STATUS_CODE.EXPIRED
  return quotes.filter(({ purchaseId, quoteStatus }) => purchaseId === demand.id && !isLapsed(quoteStatus))
}

/** The quotes on a demand that the buyer has not decided on. */
export function openQuotes({ quotes }: Market, { id }: Demand): Market['quotes'] {
  return quotes.filter(({ purchaseId, quoteStatus }) => purchaseId === id && quoteStatus === QUOTE_STATUS_CODE.PENDING)
}

/**
 * Ends all quotes on a demand that the buyer has not decided on: gives them this `state`, and sends their suppliers a
 * message with this `title`.
 */
export function endOpenQuotes(market: Market, demand: Demand, state: number, title: string): void {
  for (const quote of openQuotes(market, demand)) {
    quote.quoteStatus = state
    notify(market, {
      to: staffOf(market, quote.sellerTenantCode),
      title,
      content: `报价编号：${quote.bizNo}`,
      sourceModule: 'buy',
      businessType: 'TRADE_PURCHASE',
      businessId: demand.id,
      businessNo: demand.purchaseNo,
    })
  }
}

/**
 * Opens a demand again after the order of the chosen supplier was rejected or cancelled, unless the demand was closed
 * or has expired meanwhile. The buyer can then choose another quote. After a cancellation, they can also choose the
 * same one again.
 */
export function reopenDemand({ quotes, demands }: Market, { sourceId, status }: Market['orders'][number]): void {
  const { PENDING, SELECTED, NOT_SELECTED, WITHDRAWN } = QUOTE_STATUS_CODE
  const quote = quotes.find(({ id }) => id === sourceId)!
  const demand = demands.find(({ id }) => id === quote.purchaseId)!
  quote.quoteStatus = status === ORDER_STATUS.REJECTED ? WITHDRAWN : PENDING
  if (demand.status !== PURCHASE_STATUS.DEALT && demand.status !== PURCHASE_STATUS.PARTLY_DEALT) return
  const all = quotes.filter(({ purchaseId }) => purchaseId === demand.id)
  if (demand.status === PURCHASE_STATUS.DEALT) {
    for (const other of all) if (other.quoteStatus === NOT_SELECTED) other.quoteStatus = PENDING
    Object.assign(demand, { remainingQuantity: demand.quantity, completeTime: undefined })
  }
  const isPartlyDealt = all.some(({ quoteStatus }) => quoteStatus === SELECTED)
  demand.status = isPartlyDealt ? PURCHASE_STATUS.PARTLY_DEALT : PURCHASE_STATUS.OPEN
}

export function takesQuotes({ status }: Demand): boolean {
  return status === PURCHASE_STATUS.OPEN || status === PURCHASE_STATUS.PARTLY_DEALT
}

/** Whether the viewer may see the demand. Some are only for friends of the publisher, or for chosen users. */
export function maySeeDemand(market: Market, { id, tenantCode }: Demand, viewer?: Session): boolean {
  return isShownTo(market, viewer, tenantCode, sentForms(market).get(id))
}
