/*
 * Divides supply agreements into periods, lets the two sides agree a price for each, and turns
 * periods into orders. Periods are created on first use and then kept, because prices are stored
 * in them and requests refer to their ids. What has been ordered or supplied isn't stored in a
 * period: periodRow works it out from the market's orders each time. A variable-price period
 * passes through a proposal by one side and a confirmation by the other before the seller can open
 * an order. The last route lists the resulting orders across agreements.
 */
import { Hono, type Context } from 'hono'
import type { AgreementPlan, createPlanOrder, FulfilRow, proposePlanPrice } from '@/api/agreements'
import { dateOf } from '@/core/format/calendar'
import { dayAfter, dayText } from '@/core/format/days'
import { formatYuan } from '@/core/format/numbers'
import { sumMoney } from '@/domain/money'
import { ORDER_SOURCE } from '@/domain/trade-const'
import { roundQuantity } from '@/domain/warehouse'
import type { Tour, Write } from '../app'
import { ok, okPage, refuse } from '../envelope'
import { doOnce } from '../idempotency'
import { perMarket, isSameId, type Market } from '../market'
import { signedIn, type Demo } from '../session'
import {
  AGREEMENT_STATUS,
  type DemoAgreement,
  agreementRow,
  agreementToChange,
  initiatorOf,
  ownAgreement,
  quantityOf,
  recordStep,
  type Side,
  sideOf,
  suppliedUnder,
} from './agreements'
import { type DemoOrder, makeOrder } from './orders'

const PLAN = '/pages-trade/agreement/plan'
const LEDGER = '/pages-trade/agreement/fulfill'

export const TOUR: Tour[] = [
  { url: `${PLAN}?id=4507`, as: '01', note: '随行就市，65 期' },
  { url: `${PLAN}?id=4507`, as: '02', note: '买方' },
  { url: `${PLAN}?id=4501`, as: '27', note: '固定价' },
  { url: `${PLAN}?id=4509`, as: '26', note: '已终止' },
  { url: `${PLAN}?id=4502`, as: '02', note: '还没有拆期' },
  { url: `${LEDGER}?agreementId=4501`, as: '27' },
  { url: LEDGER, as: '27', note: '全部合约' },
  { url: LEDGER, as: '12', note: '没有供货单' },
]

/**
 * For the tests in `WRITES`: the price of each of the first three periods of agreement 4507, the side that has proposed
 * it, and whether it is agreed.
 */
const prices = (market: Market) =>
  periodsOf(
    market,
    market.agreements.find(({ agreementId }) => agreementId === 4507)!,
  )
    .slice(0, 3)
    .map(({ execPrice, priceProposeSide, priceConfirmed }) => [execPrice, priceProposeSide, priceConfirmed].join())

/**
 * The results show that a new price undoes an agreed one: the first period starts as 2.2, proposed
 * by side 2 and agreed, and becomes 2.3, proposed by side 1 and open.
 */
export const WRITES: Write[] = [
  {
    url: `${PLAN}?id=4507`,
    as: '01',
    open: '提出本期价',
    fill: { 本期执行价: '2.3' },
    tap: ['提交'],
    look: prices,
    result: ['2.3,1,0', '2.15,2,0', '2.25,1,0'],
  },
  {
    url: `${PLAN}?id=4507`,
    as: '01',
    tap: ['确认对方报价 ￥2.15'],
    look: prices,
    result: ['2.2,2,1', '2.15,2,1', '2.25,1,0'],
  },
  {
    url: `${PLAN}?id=4507`,
    as: '01',
    open: '按本期开供货单',
    tap: ['确认开单'],
    look: ({ orders }) =>
      orders.filter(({ agreementId }) => agreementId === 4507).map(({ amount, status }) => [amount, status]),
    result: [[660, 1]],
  },
]

// ---- the periods

interface Period {
  planId: number
  agreementId: number
  /**
   * Counts from 1. Orders refer to a period by this number and the agreement's id, not by planId.
   */
  periodNo: number
  planStartDate: string
  planEndDate: string
  planQty: number
  /**
   * Missing until someone proposes a price, unless the agreement has a fixed one.
   */
  execPrice?: number
  settleBasePrice?: number
  /**
   * 1 once the price is agreed. Fixed prices start at 1; a new proposal sets it back to 0.
   */
  priceConfirmed: number
  /**
   * A value of SIDE_NUMBERS, or 0 if neither side has proposed a price.
   */
  priceProposeSide: number
}

/** The length of a period in days, by `planPeriod`. */
const PERIOD_DAYS: Readonly<Record<number, number>> = { 1: 1, 2: 7, 3: 15, 4: 30, 5: 91 }

const DAY_MS = 86_400_000
/**
 * The agreementMode in which the agreement's own price holds for all periods.
 */
const FIXED_PRICE = 1
/**
 * The platform has no number, so it must be ruled out before a lookup here.
 */
const SIDE_NUMBERS = { SELLER: 1, BUYER: 2 } as const

/** The proposed prices of sample agreements, by `agreementId`. The first entry is for the first period. */
const SAMPLE_PRICES: Readonly<Record<number, Partial<Period>[]>> = {
  4507: [
    { execPrice: 2.2, settleBasePrice: 2.25, priceProposeSide: 2, priceConfirmed: 1 },
    { execPrice: 2.15, settleBasePrice: 2.2, priceProposeSide: 2 },
    { execPrice: 2.25, priceProposeSide: 1 },
  ],
}

/** The periods of each agreement, by its id. `periodsOf` creates them when they are first needed. */
const periods = perMarket(() => new Map<number, Period[]>())

/** The periods of an agreement. None until both sides have signed it, or if it was cancelled. */
export function periodsOf(market: Market, agreement: DemoAgreement): Period[] {
  const { agreementId, agreementStatus } = agreement
  // The comparison relies on the numeric order of the statuses. Agreements that ended after being
  // in force keep their periods, so their history can still be shown.
  if (agreementStatus < AGREEMENT_STATUS.IN_FORCE || agreementStatus === AGREEMENT_STATUS.CANCELLED) return []
  // Splitting again would hand out new planIds and lose the prices, so the first result is kept.
  const own = periods(market).get(agreementId) ?? splitIntoPeriods(market, agreement)
  periods(market).set(agreementId, own)
  return own
}

/** Splits an agreement into periods of equal length and quantity. The last one takes the rest. */
function splitIntoPeriods(market: Market, agreement: DemoAgreement): Period[] {
  const { agreementId, agreementMode, planPeriod, startDate, endDate, totalQty, execPrice } = agreement
  const first = dateOf(startDate)
  // Both the first and the last day count, hence the + 1: from the 1st to the 30th is 29 days
  // apart but 30 days long. Rounding absorbs the hour by which a clock change can shift the
  // difference.
  const days = Math.round((dateOf(endDate).getTime() - first.getTime()) / DAY_MS) + 1
  // A planPeriod that isn't in the table makes the whole term a single period.
  const length = PERIOD_DAYS[planPeriod] ?? days
  // Rounds to the nearest number of periods, so the last one can be longer or shorter than the
  // rest. 100 days at 30 give 3 periods, the last of 40 days; 10 days at 30 would give 0, so the
  // minimum is 1.
  const count = Math.max(1, Math.round(days / length))
  // Rounded down to thousandths so that the parts never exceed the total. 1000 in 3 periods gives
  // 333.333 twice, and the last one takes 1000 − 666.666 = 333.334.
  const part = Math.floor((totalQty / count) * 1000) / 1000
  const isFixed = agreementMode === FIXED_PRICE
  return Array.from({ length: count }, (_, index) => {
    const isLast = index === count - 1
    // Offsets count from the first day: with a length of 7, the second period covers days 7 to 13.
    // The sample prices are spread last, so they replace the defaults for price and confirmation.
    return {
      planId: market.nextId(),
      agreementId,
      periodNo: index + 1,
      planStartDate: dayAfter(index * length, first),
      planEndDate: isLast ? endDate : dayAfter((index + 1) * length - 1, first),
      planQty: isLast ? roundQuantity(totalQty - part * index) : part,
      execPrice: isFixed ? execPrice : undefined,
      priceConfirmed: isFixed ? 1 : 0,
      priceProposeSide: 0,
      ...SAMPLE_PRICES[agreementId]?.[index],
    }
  })
}

/** The orders for a period, except rejected and cancelled ones. */
function ordersOf({ orders }: Market, { agreementId, periodNo }: Period): DemoOrder[] {
  // A status below 5 keeps an order in the count. Once an order is rejected or cancelled, its
  // quantity becomes free for the period again.
  return orders.filter(
    (order) => order.agreementId === agreementId && order.agreementPeriodNo === periodNo && order.status < 5,
  )
}

/**
 * Combines a stored period with what its orders say at this moment, as seen from one side. The
 * order route uses the same row for its checks, so the page and the route agree on what can be
 * ordered.
 */
function periodRow(market: Market, agreement: DemoAgreement, side: Side, period: Period): AgreementPlan {
  const { unitName, agreementMode } = agreement
  const opened = ordersOf(market, period)
  // Open orders take up quantity before they are confirmed. Without that, the seller could open
  // more orders than the period allows while the buyer is still deciding.
  const remainingQty = Math.max(0, roundQuantity(period.planQty - quantityOf(opened, agreement)))
  // Counts what has been supplied, which lags behind what is ordered: a period of 7500 with one
  // unconfirmed order of 7500 has 0 remaining and 0 supplied.
  const actualQty = suppliedUnder(market, agreement, period.periodNo)
  const planStatus = statusOf(agreement, period, actualQty)
  const orderBlockReason = blockReason(agreement, period, remainingQty)
  return {
    ...period,
    periodName: `第 ${period.periodNo} 期`,
    planStatus,
    actualQty,
    unitName,
    suggestPrice: agreementMode === FIXED_PRICE ? undefined : agreement.execPrice,
    basePriceNote: agreementMode === 2 ? '首次定价时由发起方填写' : undefined,
    orderCount: opened.length,
    actualAmount: sumMoney(opened.map(({ amount }) => amount)),
    remainingQty,
    canOrder: side === 'SELLER' && !orderBlockReason && remainingQty > 0,
    orderBlockReason,
  }
}

/**
 * The order of the checks decides. Full supply gives 2 even if the agreement has ended since.
 * After that, an ended agreement gives 3 with some supply or 5 with none, and a period whose last
 * day has passed gives 3 or 4. What is left is running, 1, or still to come, 0.
 */
function statusOf({ agreementStatus }: DemoAgreement, period: Period, actualQty: number): number {
  const today = dayText()
  if (actualQty >= period.planQty) return 2
  if (agreementStatus > AGREEMENT_STATUS.IN_FORCE) return actualQty ? 3 : 5
  // Dates are compared as text, which needs the year first and padded numbers. The last day itself
  // still belongs to the period.
  if (period.planEndDate < today) return actualQty ? 3 : 4
  // Goods supplied ahead of the first day already make the period a running one.
  return actualQty || period.planStartDate <= today ? 1 : 0
}

/**
 * The text doubles as a flag: periodRow doesn't allow an order while there is one. A used-up
 * period gets no text, since periodRow tests the remaining quantity itself.
 */
function blockReason({ agreementStatus }: DemoAgreement, { priceConfirmed }: Period, remainingQty: number) {
  if (agreementStatus !== AGREEMENT_STATUS.IN_FORCE || !remainingQty) return undefined
  return priceConfirmed ? undefined : '本期价双方确认后才能开单'
}

export const routes = new Hono<Demo>()

// Reading has a side effect: the first request for an agreement creates its periods. Their
// planIds, which the routes below need, come from here.
routes.get('/app/trade/agreement/plans/:id', (c) => {
  const { market } = c.var
  const { agreement, side } = ownAgreement(c, c.req.param('id'))
  return ok<AgreementPlan[]>(
    c,
    periodsOf(market, agreement).map((period) => periodRow(market, agreement, side, period)),
  )
})

/** The period with this `planId`, for requests that change it. Refuses users who are on neither side. */
function periodToChange(c: Context<Demo>, planId: unknown) {
  // The request names only the planId, so the periods of all agreements are searched. A period
  // that hasn't been created yet can't be found.
  const period = [...periods(c.var.market).values()].flat().find((one) => isSameId(one.planId, planId))
  // The agreement must be in force. For an unknown planId this passes undefined on, and the next
  // line covers the case that a period is missing.
  const { market, agreement, by } = agreementToChange(c, period?.agreementId, [AGREEMENT_STATUS.IN_FORCE])
  if (!period || by.side === 'PLATFORM') return refuse('只有合约双方可以操作')
  return { market, agreement, period, by, side: SIDE_NUMBERS[by.side] }
}

routes.post('/app/trade/agreement/plan/price', async (c) => {
  const { planId, execPrice, basePrice, remark } = await c.req.json<Parameters<typeof proposePlanPrice>[0]>()
  const { market, agreement, period, by, side } = periodToChange(c, planId)
  if (agreement.agreementMode === FIXED_PRICE) refuse('固定执行价的合约不用逐期定价')
  // The negated comparison also refuses a missing price or NaN, which a plain test for <= 0 would
  // let through.
  if (!(execPrice > 0)) refuse('请填写本期执行价')
  // A new proposal replaces the price and needs the other side's consent again, even if the old
  // price was agreed. Orders already opened keep the unit price in their own line.
  Object.assign(period, { execPrice, priceProposeSide: side, priceConfirmed: 0 })
  // Only the side that started the agreement can set the base price. From the other side it is
  // ignored without an error, and the earlier value stays.
  if (basePrice && by.side === initiatorOf(agreement)) period.settleBasePrice = basePrice
  recordStep(market, agreement, by, `提出第 ${period.periodNo} 期价 ${formatYuan(execPrice)}`, remark ?? undefined)
  return ok(c, null)
})

routes.post('/app/trade/agreement/plan/price/confirm/:id', (c) => {
  const { market, agreement, period, by, side } = periodToChange(c, c.req.param('id'))
  // Three cases are refused: the price is already agreed, nobody has proposed one, or the proposal
  // is the user's own. The last makes sure that one side can't settle a price alone.
  if (period.priceConfirmed || !period.priceProposeSide || period.priceProposeSide === side) {
    refuse('本期价已变化')
  }
  period.priceConfirmed = 1
  recordStep(market, agreement, by, `确认第 ${period.periodNo} 期价 ${formatYuan(period.execPrice)}`)
  return ok(c, null)
})

routes.post('/app/trade/agreement/plan/:id/order', async (c) => {
  const order = await c.req.json<Parameters<typeof createPlanOrder>[0]>()
  // The checks are inside doOnce on purpose. When the app repeats a request after a lost answer,
  // the first order may have used up the period, and the repeat must return that order's id
  // instead of a refusal.
  const orderId = await doOnce(c, order, () => {
    const { market, agreement, period, by } = periodToChange(c, c.req.param('id'))
    // Computed afresh here, because other orders may have been opened since the page was loaded.
    const { canOrder, remainingQty } = periodRow(market, agreement, by.side, period)
    if (!canOrder) refuse('本期现在不能开单')
    if (!(order.quantity > 0)) refuse('请填写本次供货量')
    // The exact remainder is allowed: with 7500 left, 7500 passes and 7501 is refused.
    if (order.quantity > Number(remainingQty)) refuse(`超过本期剩余可开量 ${remainingQty}${agreement.unitName}`)
    const { agreementId, sellerTenantCode, buyerTenantCode, payTiming, deliveryType, deliveryAddr } = agreement
    // The terms are taken from the agreement, not the request. Only the quantity and the remark
    // come from the user. The period number is what later links the order to its period.
    const deal = {
      sourceType: ORDER_SOURCE.AGREEMENT,
      sourceId: agreementId,
      sellerTenantCode,
      buyerTenantCode,
      agreementId,
      agreementPeriodNo: period.periodNo,
      initiatorSide: 'B',
      lines: [agreedLine(agreement, order.quantity, period.execPrice!)],
      payTiming,
      deliveryType,
      deliveryAddr,
      buyerRemark: order.remark ?? undefined,
    }
    // The side can be fixed as the seller because canOrder is false for everybody else.
    return makeOrder(market, deal, { side: 'sell', person: by.person }).id
  })
  return ok(c, { orderId })
})

/** The order line of a delivery. The stock is not checked: the seller may not have the goods yet. */
function agreedLine(
  { productId, categoryId, varietyText, specText = '', unitId, unitName, unitRatio }: DemoAgreement,
  quantity: number,
  unitPrice: number,
) {
  // An agreement can name a variety without a product of the seller's; such a line gets product 0.
  const goods = { productId: productId ?? 0, categoryId, variety: varietyText, grade: '', spec: specText }
  // The amount starts at 0 and isn't computed here. The order that makeOrder returns carries the
  // total, such as 7500 × 2.7 = 20,250.
  return { ...goods, unitId, unit: unitName, unitRatio, unitPrice, quantity, amount: 0 }
}

// ---- the list of all deliveries

routes.get('/app/trade/agreement/fulfill/list', (c) => {
  const { market } = c.var
  const session = signedIn(c)
  const wanted = c.req.query('agreementId')
  // Period numbers start at 1, so testing for a number drops ordinary orders. The filter returns a
  // new list, so sorting it leaves the market's own order of orders alone.
  const rows = market.orders
    .filter(({ agreementPeriodNo, agreementId }) => agreementPeriodNo && (!wanted || isSameId(agreementId, wanted)))
    .sort((a, b) => b.createTime.localeCompare(a.createTime) || b.id - a.id)
    .flatMap((order) => {
      const agreement = market.agreements.find(({ agreementId }) => agreementId === order.agreementId)
      // Without an agreement or a side in it, the order adds no row. This keeps the list to
      // agreements that concern the signed-in user.
      const side = agreement && sideOf(agreement, session)
      return side ? fulfilRow(market, agreement, side, order) : []
    })
  return okPage<FulfilRow>(c, rows)
})

const SIDE_LABELS = { SELLER: '供货方', BUYER: '采购方', PLATFORM: '平台' } as const

function fulfilRow(market: Market, agreement: DemoAgreement, side: Side, order: DemoOrder): FulfilRow {
  // Orders opened from a period have one line, so the first stands for the whole delivery.
  const [line] = order.items
  const { agreementNo, varietyText, totalQty } = agreement
  // These two figures cover the whole agreement and repeat on each of its rows, unlike
  // planActualQty, which covers one period.
  const { fulfilledQty, fulfillRate } = agreementRow(market, agreement, side)
  // A cancelled agreement has no periods. Its row then lacks planQty, but the number and name
  // still come from the order.
  const period = periodsOf(market, agreement).find(({ periodNo }) => periodNo === order.agreementPeriodNo)
  return {
    orderId: order.id,
    orderNo: order.bizNo,
    orderStatus: order.status,
    agreementNo,
    productName: line!.variety,
    varietyText,
    periodNo: order.agreementPeriodNo,
    periodName: `第 ${order.agreementPeriodNo} 期`,
    quantity: line!.quantity,
    unitName: line!.unit,
    unitPrice: line!.unitPrice,
    orderAmount: order.amount,
    planQty: period?.planQty,
    planActualQty: suppliedUnder(market, agreement, order.agreementPeriodNo),
    totalQty,
    fulfilledQty,
    fulfillRate,
    mySide: side,
    mySideLabel: SIDE_LABELS[side],
    createTime: order.createTime,
  }
}
