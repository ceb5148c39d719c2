import { Hono, type Context } from 'hono'
import type { Agreement, AgreementMarketPrice, AgreementTerm, AgreementTimelineEntry } from '@/api/agreements'
import { roundMoney, sumMoney } from '@/domain/money'
import { roundQuantity } from '@/domain/warehouse'
import type { Tour } from '../app'
import { daysUntil, timeText } from '../dates'
import { ok, okPage, refuse } from '../envelope'
import { companyOf, perMarket, isSameId, type Market, type Person } from '../market'
import { staffOf, notify } from '../messages/news'
import { signedIn, type Demo, type Session } from '../session'
import { priceFor } from './demands'
import { isDeal } from './orders'
import { categoryOf } from './stock'

/** An agreement as the market stores it. */
export type DemoAgreement = Market['agreements'][number]
export type Party = 'BUYER' | 'SELLER'
export type Side = Party | 'PLATFORM'

const PARTIES: readonly Party[] = ['SELLER', 'BUYER']

export const AGREEMENT_STATUS = {
  TALKS: 0,
  TO_SIGN: 1,
  IN_FORCE: 2,
  EXPIRED: 3,
  ENDED: 4,
  DONE: 5,
  CANCELLED: 6,
} as const
export const TERM_STATUS = { PROPOSED: 0, AGREED: 1, REJECTED: 2, FINAL: 3 } as const

const LIST = '/pages-trade/agreement/list'
const DETAIL = '/pages-trade/agreement/detail'

export const TOUR: Tour[] = [
  { url: LIST, as: '01' },
  { url: LIST, as: '26', note: '待签、快到期、已终止' },
  { url: LIST, as: '12', note: '没有合约' },
  { url: LIST, as: '10', note: '平台看全部' },
  { url: LIST, note: '未登录' },
  { url: `${DETAIL}?id=4501`, as: '27', note: '生效中' },
  { url: `${DETAIL}?id=4502`, as: '02', note: '还没提过条款' },
  { url: `${DETAIL}?id=4503`, as: '06', note: '待签' },
  { url: `${DETAIL}?id=4503`, as: '26', note: '本方已签' },
  { url: `${DETAIL}?id=4504`, as: '28', note: '等应约' },
  { url: `${DETAIL}?id=4505`, as: '27', note: '对方提了条款' },
  { url: `${DETAIL}?id=4506`, as: '25', note: '可以定稿' },
  { url: `${DETAIL}?id=4508`, as: '21', note: '快到期' },
  { url: `${DETAIL}?id=4509`, as: '26', note: '已终止' },
  { url: `${DETAIL}?id=9`, as: '02', note: '没有这份' },
]

// ---- the sides of an agreement

function tenantCodeOf(agreement: DemoAgreement, party: Party): string {
  return party === 'SELLER' ? agreement.sellerTenantCode : agreement.buyerTenantCode
}

export function initiatorOf({ initiatorSide }: DemoAgreement): Party {
  return initiatorSide === 1 ? 'SELLER' : 'BUYER'
}

function otherThan(party: Party): Party {
  return party === 'SELLER' ? 'BUYER' : 'SELLER'
}

/**
 * The side of the user's current company. 'PLATFORM' for administrators who are on neither side, undefined for all
 * other users.
 */
export function sideOf(agreement: DemoAgreement, { tenantCode, person }: Session): Side | undefined {
  const party = tenantCode ? PARTIES.find((one) => tenantCodeOf(agreement, one) === tenantCode) : undefined
  return party ?? (person.roles.includes('superadmin') ? 'PLATFORM' : undefined)
}

interface Own {
  agreement: DemoAgreement
  side: Side
}

function findOwn(c: Context<Demo>, id: unknown): Own | undefined {
  const agreement = c.var.market.agreements.find(({ agreementId }) => isSameId(agreementId, id))
  const side = agreement && sideOf(agreement, signedIn(c))
  return side && { agreement, side }
}

export function ownAgreement(c: Context<Demo>, id: unknown): Own {
  return findOwn(c, id) ?? refuse('合约不存在或无权查看')
}

export interface Signer {
  side: Side
  person?: Person
}

/** Like `ownAgreement`, for requests that change the agreement. Refuses it if its status is not one of `statuses`. */
export function agreementToChange(c: Context<Demo>, id: unknown, statuses: readonly number[]) {
  const { agreement, side } = ownAgreement(c, id)
  seedTimelines(c.var.market)
  if (!statuses.includes(agreement.agreementStatus)) refuse('合约状态已变化')
  return { market: c.var.market, agreement, by: { side, person: signedIn(c).person } satisfies Signer }
}

// ---- versions of the terms

interface DemoTerm extends Omit<AgreementTerm, 'termId' | 'mine'> {
  termId: number
  agreementId: number
  party: Party
}

const FIRST_TERM_ID = 4801

/** All versions of the terms. For each agreement, the oldest version comes first. */
const terms = perMarket((market): DemoTerm[] =>
  [...market.agreements.flatMap((agreement) => finalTerm(market, agreement)), ...OPEN_TERMS].map((term, index) => ({
    ...term,
    termId: FIRST_TERM_ID + index,
  })),
)

/** The terms that both sides of a sample agreement have agreed on. None if they are still negotiating. */
function finalTerm(market: Market, agreement: DemoAgreement): Omit<DemoTerm, 'termId'>[] {
  const { agreementId, agreementStatus, execPrice, totalQty, startDate, endDate, acceptTime } = agreement
  if (agreementStatus === AGREEMENT_STATUS.TALKS) return []
  const party = initiatorOf(agreement)
  const proposeName = companyOf(market, tenantCodeOf(agreement, party))?.contactUserName
  const fields = { agreementId, party, proposeName, execPrice, totalQty, startDate, endDate }
  return [{ ...fields, versionNo: 1, termStatus: TERM_STATUS.FINAL, createTime: acceptTime }]
}

const OPEN_TERMS: Omit<DemoTerm, 'termId'>[] = [
  {
    agreementId: 4505,
    party: 'SELLER',
    versionNo: 1,
    termStatus: TERM_STATUS.PROPOSED,
    proposeName: '符亚明',
    execPrice: 3.2,
    totalQty: 24000,
    startDate: '+7d',
    endDate: '+97d',
    termsText: '每周二、周五发车，三吨起发；台风停运顺延。',
    createTime: '-180m',
  },
  {
    agreementId: 4506,
    party: 'BUYER',
    versionNo: 1,
    termStatus: TERM_STATUS.REJECTED,
    proposeName: '邢国梁',
    execPrice: 0.98,
    totalQty: 120000,
    startDate: '+10d',
    endDate: '+190d',
    rejectRemark: '一块以下供不了，冷库费都不够。',
    createTime: '-4d 10:00',
  },
  {
    agreementId: 4506,
    party: 'SELLER',
    versionNo: 2,
    termStatus: TERM_STATUS.AGREED,
    proposeName: '孔令坡',
    execPrice: 1.05,
    totalQty: 120000,
    startDate: '+10d',
    endDate: '+190d',
    createTime: '-3d 09:30',
  },
]

/** The versions of an agreement's terms, the newest first. */
export function termsOf(market: Market, { agreementId }: DemoAgreement): DemoTerm[] {
  return terms(market)
    .filter((term) => term.agreementId === agreementId)
    .reverse()
}

type NewTerm = Omit<DemoTerm, 'termId' | 'agreementId' | 'versionNo' | 'termStatus' | 'createTime'>

export function addTerm(
  market: Market,
  agreement: DemoAgreement,
  term: NewTerm,
  termStatus: number = TERM_STATUS.PROPOSED,
): void {
  const versionNo = termsOf(market, agreement).length + 1
  const { agreementId } = agreement
  terms(market).push({ ...term, agreementId, termId: market.nextId(), versionNo, termStatus, createTime: timeText() })
}

export function findTerm(market: Market, id: unknown): DemoTerm {
  return terms(market).find(({ termId }) => isSameId(termId, id)) ?? refuse('条款不存在')
}

// ---- steps and their timeline

interface Entry extends AgreementTimelineEntry {
  agreementId: number
}

/** The steps of all agreements, the oldest first. */
const entries = perMarket((market): Entry[] =>
  market.agreements
    .flatMap((agreement) => [
      { agreement, actionName: '发起长协', createTime: agreement.createTime },
      { agreement, actionName: '应约', createTime: agreement.acceptTime },
      ...termsOf(market, agreement).map(({ createTime }) => ({ agreement, actionName: '提出条款', createTime })),
      { agreement, actionName: '买方签署', createTime: agreement.buyerSignTime },
      { agreement, actionName: '卖方签署', createTime: agreement.sellerSignTime },
      { agreement, actionName: '提前终止', createTime: agreement.endTime, remark: agreement.endRemark },
    ])
    .filter(({ createTime }) => createTime)
    .map(({ agreement: { agreementId }, ...entry }, logId) => ({ ...entry, agreementId, logId }))
    .sort((a, b) => a.createTime!.localeCompare(b.createTime!)),
)

/**
 * Creates the timelines of all existing agreements. They are derived from the fields of the agreements, so call this
 * before you change one.
 */
export function seedTimelines(market: Market): void {
  entries(market)
}

export function timelineOf(market: Market, { agreementId }: DemoAgreement): AgreementTimelineEntry[] {
  return entries(market).filter((entry) => entry.agreementId === agreementId)
}

/** Adds a step to the timeline and sends a message to the other side. Call this for each step of an agreement. */
export function recordStep(
  market: Market,
  agreement: DemoAgreement,
  { side }: Signer,
  actionName: string,
  remark?: string,
): void {
  const { agreementId, agreementNo, varietyText } = agreement
  entries(market).push({ agreementId, logId: market.nextId(), actionName, createTime: timeText(), remark })
  const others = PARTIES.filter((party) => party !== side).map((party) => tenantCodeOf(agreement, party))
  notify(market, {
    to: others.flatMap((code) => staffOf(market, code)),
    title: `【长协】${actionName}`,
    content: [`合约编号：${agreementNo}`, `品种：${varietyText}`, remark].filter(Boolean).join('\n'),
    sourceModule: 'buy',
  })
}

/** Signs an agreement. With the second signature, it comes into force. */
export function signAgreement(market: Market, agreement: DemoAgreement, by: Signer): void {
  agreement[by.side === 'BUYER' ? 'buyerSignTime' : 'sellerSignTime'] = timeText()
  recordStep(market, agreement, by, by.side === 'BUYER' ? '买方签署' : '卖方签署')
  if (agreement.buyerSignTime && agreement.sellerSignTime) agreement.agreementStatus = AGREEMENT_STATUS.IN_FORCE
}

// ---- supplied quantities

/** The total quantity of the orders, in the unit of the agreement. Only the first line of an order counts. */
export function quantityOf(orders: Market['orders'], { unitRatio }: DemoAgreement): number {
  const kilograms = orders.reduce((sum, { items: [line] }) => sum + line!.quantity * line!.unitRatio, 0)
  return roundQuantity(kilograms / unitRatio)
}

/**
 * The quantity that was supplied under an agreement, or in one of its periods: the total of the confirmed orders. An
 * order without a period doesn't count, since it has only led to the agreement.
 */
export function suppliedUnder({ orders }: Market, agreement: DemoAgreement, periodNo?: number): number {
  const supplied = orders.filter(
    (order) =>
      order.agreementId === agreement.agreementId &&
      order.agreementPeriodNo &&
      isDeal(order) &&
      (!periodNo || order.agreementPeriodNo === periodNo),
  )
  return quantityOf(supplied, agreement)
}

// ---- how a side sees an agreement

/** Whether this is the user's side. Undefined for administrators, who are on neither side. */
function isMine(party: Party, side: Side): boolean | undefined {
  return side === 'PLATFORM' ? undefined : party === side
}

/** Whether the next step of the agreement, such as a signature, is up to this side. */
function isTurnOf(market: Market, agreement: DemoAgreement, side: Side): boolean {
  if (side === 'PLATFORM' || agreement.agreementStatus > AGREEMENT_STATUS.TO_SIGN) return false
  if (!agreement.acceptTime) return side !== initiatorOf(agreement)
  if (agreement.agreementStatus === AGREEMENT_STATUS.TO_SIGN) return !hasSigned(agreement, side)
  const [term] = termsOf(market, agreement)
  if (term?.termStatus === TERM_STATUS.AGREED) return side === initiatorOf(agreement)
  return Boolean(term) && (term!.termStatus === TERM_STATUS.PROPOSED) !== (term!.party === side)
}

export function hasSigned({ buyerSignTime, sellerSignTime }: DemoAgreement, side: Side): boolean {
  return Boolean(side === 'BUYER' ? buyerSignTime : side === 'SELLER' && sellerSignTime)
}

export function agreementRow(market: Market, agreement: DemoAgreement, side: Side): Agreement {
  // The answer leaves these out: the timeline contains them.
  const { acceptTime, buyerSignTime: _, sellerSignTime: __, endTime: ___, endRemark: ____, ...fields } = agreement
  const { totalQty, endDate } = fields
  const [term] = termsOf(market, agreement)
  const fulfilledQty = suppliedUnder(market, agreement)
  const nameOf = (party: Party) =>
    acceptTime || initiatorOf(agreement) === party
      ? companyOf(market, tenantCodeOf(agreement, party))?.companyName
      : undefined
  return {
    ...fields,
    mySide: side,
    mine: side === initiatorOf(agreement),
    pendingMyAccept:
      !acceptTime &&
      agreement.agreementStatus <= AGREEMENT_STATUS.TO_SIGN &&
      side === otherThan(initiatorOf(agreement)),
    mySigned: side === 'PLATFORM' ? undefined : hasSigned(agreement, side),
    latestTerm: term && { termStatus: term.termStatus, mine: isMine(term.party, side) },
    buyerName: nameOf('BUYER'),
    sellerName: nameOf('SELLER'),
    fulfilledQty,
    fulfillRate: Math.round((fulfilledQty / totalQty) * 1000) / 10,
    expireInDays: daysUntil(endDate),
  }
}

// ---- reading

export const routes = new Hono<Demo>()

/** The agreements that the user may see, the newest first. */
routes.get('/app/trade/agreement/page', (c) => {
  const { market } = c.var
  const session = signedIn(c)
  const { queryTodo, queryAgreementStatus, queryAgreementStatusList, queryExpireInDays } = c.req.query()
  const statuses = (queryAgreementStatusList ?? queryAgreementStatus)?.split(',').map(Number)
  const soon = Number(queryExpireInDays)
  const rows = market.agreements
    .map((agreement) => ({ agreement, side: sideOf(agreement, session)! }))
    .filter(({ side }) => side)
    .filter(({ agreement, side }) => !queryTodo || isTurnOf(market, agreement, side))
    .filter(({ agreement }) => !statuses || statuses.includes(agreement.agreementStatus))
    .filter(
      ({ agreement }) =>
        !soon || (agreement.agreementStatus === AGREEMENT_STATUS.IN_FORCE && daysUntil(agreement.endDate) <= soon),
    )
    .sort((a, b) => b.agreement.createTime.localeCompare(a.agreement.createTime))
  return okPage(
    c,
    rows.map(({ agreement, side }) => agreementRow(market, agreement, side)),
  )
})

routes.get('/app/trade/agreement/detail', (c) => {
  const own = findOwn(c, c.req.query('id'))
  if (!own) return ok(c, null)
  const { agreementId: id, ...row } = agreementRow(c.var.market, own.agreement, own.side)
  return ok(c, { ...row, id })
})

routes.get('/app/trade/agreement/terms/:id', (c) => {
  const { agreement, side } = ownAgreement(c, c.req.param('id'))
  const versions = termsOf(c.var.market, agreement)
  return ok<AgreementTerm[]>(
    c,
    versions.map(({ party, ...term }) => ({ ...term, mine: isMine(party, side) })),
  )
})

routes.get('/app/trade/agreement/timeline/:id', (c) =>
  ok(c, timelineOf(c.var.market, ownAgreement(c, c.req.param('id')).agreement)),
)

const WINDOW_DAYS = 30

/** The average price of recent orders of the same variety. */
routes.get('/app/trade/agreement/marketPrice/:id', (c) => {
  const { market } = c.var
  const { categoryId, unitName: unit, unitRatio } = ownAgreement(c, c.req.param('id')).agreement
  const since = timeText(new Date(Date.now() - WINDOW_DAYS * 86_400_000))
  const prices = market.orders
    .filter((order) => isDeal(order) && order.createTime > since)
    .flatMap(({ items }) => items)
    .filter((line) => categoryOf(market, line) === categoryId)
    .flatMap((line) => priceFor({ unit, unitRatio }, line.unitPrice, line) ?? [])
  return ok<AgreementMarketPrice>(c, {
    sampleCount: prices.length,
    avgPrice: prices.length ? roundMoney(sumMoney(prices) / prices.length) : undefined,
    windowDays: WINDOW_DAYS,
    note: prices.length ? undefined : `近 ${WINDOW_DAYS} 天没有同品种成交`,
  })
})
