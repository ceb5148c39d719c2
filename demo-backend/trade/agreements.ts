import { Hono, type Context } from 'hono'
import type { Agreement, AgreementMarketPrice, AgreementTerm, AgreementTimelineEntry } from '@/api/agreements'
import { roundMoney, sumMoney } from '@/domain/money'
import { roundQuantity } from '@/domain/warehouse'
import type { Tour } from '../app'
import { daysUntil, timeText } from '../dates'
import { ok, okPage, refuse } from '../envelope'
import { companyOf, ownRecords, same, type Market, type Person } from '../market'
import { staffOf, tell } from '../messages/news'
import { signedIn, type Demo, type Session } from '../session'
import { priceFor } from './demands'
import { isDeal } from './orders'
import { categoryOf } from './stock'

/** An agreement as the market keeps it. */
export type Accord = Market['agreements'][number]
export type Party = 'BUYER' | 'SELLER'
export type Side = Party | 'PLATFORM'

const PARTIES: readonly Party[] = ['SELLER', 'BUYER']

export const ACCORD = { TALKS: 0, TO_SIGN: 1, IN_FORCE: 2, EXPIRED: 3, ENDED: 4, DONE: 5, CANCELLED: 6 } as const
export const TERM = { PROPOSED: 0, AGREED: 1, REJECTED: 2, FINAL: 3 } as const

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

function codeOf(accord: Accord, party: Party): string {
  return party === 'SELLER' ? accord.sellerTenantCode : accord.buyerTenantCode
}

export function initiatorOf({ initiatorSide }: Accord): Party {
  return initiatorSide === 1 ? 'SELLER' : 'BUYER'
}

function otherThan(party: Party): Party {
  return party === 'SELLER' ? 'BUYER' : 'SELLER'
}

/**
 * The side of the user's current company. Administrators who are on neither side are 'PLATFORM'; for everybody else it
 * is undefined.
 */
export function sideOf(accord: Accord, { tenantCode, person }: Session): Side | undefined {
  const party = tenantCode ? PARTIES.find((one) => codeOf(accord, one) === tenantCode) : undefined
  return party ?? (person.roles.includes('superadmin') ? 'PLATFORM' : undefined)
}

interface Own {
  agreement: Accord
  side: Side
}

function findOwn(c: Context<Demo>, id: unknown): Own | undefined {
  const agreement = c.var.market.agreements.find(({ agreementId }) => same(agreementId, id))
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
  writeDownPast(c.var.market)
  if (!statuses.includes(agreement.agreementStatus)) refuse('合约状态已变化')
  return { market: c.var.market, agreement, by: { side, person: signedIn(c).person } satisfies Signer }
}

// ---- versions of the terms

interface KeptTerm extends Omit<AgreementTerm, 'termId' | 'mine'> {
  termId: number
  agreementId: number
  party: Party
}

const FIRST_TERM_ID = 4801

/** All versions of the terms, the oldest first. */
const terms = ownRecords((market): KeptTerm[] =>
  [...market.agreements.flatMap((accord) => finalTerm(market, accord)), ...OPEN_TERMS].map((term, index) => ({
    ...term,
    termId: FIRST_TERM_ID + index,
  })),
)

/** The version that both sides of a sample agreement have agreed to. None if they are still negotiating. */
function finalTerm(market: Market, accord: Accord): Omit<KeptTerm, 'termId'>[] {
  const { agreementId, agreementStatus, execPrice, totalQty, startDate, endDate, acceptTime } = accord
  if (agreementStatus === ACCORD.TALKS) return []
  const party = initiatorOf(accord)
  const proposeName = companyOf(market, codeOf(accord, party))?.contactUserName
  const known = { agreementId, party, proposeName, execPrice, totalQty, startDate, endDate }
  return [{ ...known, versionNo: 1, termStatus: TERM.FINAL, createTime: acceptTime }]
}

const OPEN_TERMS: Omit<KeptTerm, 'termId'>[] = [
  {
    agreementId: 4505,
    party: 'SELLER',
    versionNo: 1,
    termStatus: TERM.PROPOSED,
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
    termStatus: TERM.REJECTED,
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
    termStatus: TERM.AGREED,
    proposeName: '孔令坡',
    execPrice: 1.05,
    totalQty: 120000,
    startDate: '+10d',
    endDate: '+190d',
    createTime: '-3d 09:30',
  },
]

/** The versions of the terms, the newest first. */
export function termsOf(market: Market, { agreementId }: Accord): KeptTerm[] {
  return terms(market)
    .filter((term) => term.agreementId === agreementId)
    .reverse()
}

type NewTerm = Omit<KeptTerm, 'termId' | 'agreementId' | 'versionNo' | 'termStatus' | 'createTime'>

export function addTerm(market: Market, accord: Accord, term: NewTerm, termStatus: number = TERM.PROPOSED): void {
  const versionNo = termsOf(market, accord).length + 1
  const { agreementId } = accord
  terms(market).push({ ...term, agreementId, termId: market.nextId(), versionNo, termStatus, createTime: timeText() })
}

export function findTerm(market: Market, id: unknown): KeptTerm {
  return terms(market).find(({ termId }) => same(termId, id)) ?? refuse('条款不存在')
}

// ---- the timeline

interface Entry extends AgreementTimelineEntry {
  agreementId: number
}

/** The steps of all agreements, the oldest first. */
const entries = ownRecords((market): Entry[] =>
  market.agreements
    .flatMap((accord) => [
      { accord, actionName: '发起长协', createTime: accord.createTime },
      { accord, actionName: '应约', createTime: accord.acceptTime },
      ...termsOf(market, accord).map(({ createTime }) => ({ accord, actionName: '提出条款', createTime })),
      { accord, actionName: '买方签署', createTime: accord.buyerSignTime },
      { accord, actionName: '卖方签署', createTime: accord.sellerSignTime },
      { accord, actionName: '提前终止', createTime: accord.endTime, remark: accord.endRemark },
    ])
    .filter(({ createTime }) => createTime)
    .map(({ accord: { agreementId }, ...entry }, logId) => ({ ...entry, agreementId, logId }))
    .sort((a, b) => a.createTime!.localeCompare(b.createTime!)),
)

/**
 * Creates the timelines of all existing agreements. They are derived from the agreements, so call this before you
 * change one.
 */
export function writeDownPast(market: Market): void {
  entries(market)
}

export function timelineOf(market: Market, { agreementId }: Accord): AgreementTimelineEntry[] {
  return entries(market).filter((entry) => entry.agreementId === agreementId)
}

/** Adds a step to the timeline and sends a message to the other side. Call this for each step of an agreement. */
export function record(market: Market, accord: Accord, { side }: Signer, actionName: string, remark?: string): void {
  const { agreementId, agreementNo, varietyText } = accord
  entries(market).push({ agreementId, logId: market.nextId(), actionName, createTime: timeText(), remark })
  const others = PARTIES.filter((party) => party !== side).map((party) => codeOf(accord, party))
  tell(market, {
    to: others.flatMap((code) => staffOf(market, code)),
    title: `【长协】${actionName}`,
    content: [`合约编号：${agreementNo}`, `品种：${varietyText}`, remark].filter(Boolean).join('\n'),
    sourceModule: 'buy',
  })
}

/** Signs an agreement. With the second signature, it comes into force. */
export function signAgreement(market: Market, accord: Accord, by: Signer): void {
  accord[by.side === 'BUYER' ? 'buyerSignTime' : 'sellerSignTime'] = timeText()
  record(market, accord, by, by.side === 'BUYER' ? '买方签署' : '卖方签署')
  if (accord.buyerSignTime && accord.sellerSignTime) accord.agreementStatus = ACCORD.IN_FORCE
}

// ---- supplied quantities

/** The total quantity of the orders, in the unit of the agreement. */
export function quantityOf(orders: Market['orders'], { unitRatio }: Accord): number {
  const kilograms = orders.reduce((sum, { items: [line] }) => sum + line!.quantity * line!.unitRatio, 0)
  return roundQuantity(kilograms / unitRatio)
}

/**
 * The quantity that was supplied under an agreement, or in one of its periods. Counts all confirmed orders that belong
 * to a period. The order that the agreement was started from may be one of them.
 */
export function suppliedUnder({ orders }: Market, accord: Accord, periodNo?: number): number {
  const supplied = orders.filter(
    (order) =>
      order.agreementId === accord.agreementId &&
      order.agreementPeriodNo &&
      isDeal(order) &&
      (!periodNo || order.agreementPeriodNo === periodNo),
  )
  return quantityOf(supplied, accord)
}

// ---- how a side sees it

/** Whether this is the user's side. Undefined for administrators, who are on neither side. */
function isMine(party: Party, side: Side): boolean | undefined {
  return side === 'PLATFORM' ? undefined : party === side
}

/** Whether the agreement is waiting for this side. */
function isTurnOf(market: Market, accord: Accord, side: Side): boolean {
  if (side === 'PLATFORM' || accord.agreementStatus > ACCORD.TO_SIGN) return false
  if (!accord.acceptTime) return side !== initiatorOf(accord)
  if (accord.agreementStatus === ACCORD.TO_SIGN) return !hasSigned(accord, side)
  const [term] = termsOf(market, accord)
  if (term?.termStatus === TERM.AGREED) return side === initiatorOf(accord)
  return Boolean(term) && (term!.termStatus === TERM.PROPOSED) !== (term!.party === side)
}

export function hasSigned({ buyerSignTime, sellerSignTime }: Accord, side: Side): boolean {
  return Boolean(side === 'BUYER' ? buyerSignTime : side === 'SELLER' && sellerSignTime)
}

export function agreementRow(market: Market, accord: Accord, side: Side): Agreement {
  // The answer leaves these out: the timeline contains them.
  const { acceptTime, buyerSignTime: _, sellerSignTime: __, endTime: ___, endRemark: ____, ...told } = accord
  const { totalQty, endDate } = told
  const [term] = termsOf(market, accord)
  const fulfilledQty = suppliedUnder(market, accord)
  const nameOf = (party: Party) =>
    acceptTime || initiatorOf(accord) === party ? companyOf(market, codeOf(accord, party))?.companyName : undefined
  return {
    ...told,
    mySide: side,
    mine: side === initiatorOf(accord),
    pendingMyAccept: !acceptTime && accord.agreementStatus <= ACCORD.TO_SIGN && side === otherThan(initiatorOf(accord)),
    mySigned: side === 'PLATFORM' ? undefined : hasSigned(accord, side),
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

/** The latest first. */
routes.get('/app/trade/agreement/page', (c) => {
  const { market } = c.var
  const session = signedIn(c)
  const { queryTodo, queryAgreementStatus, queryAgreementStatusList, queryExpireInDays } = c.req.query()
  const statuses = (queryAgreementStatusList ?? queryAgreementStatus)?.split(',').map(Number)
  const soon = Number(queryExpireInDays)
  const rows = market.agreements
    .map((accord) => ({ accord, side: sideOf(accord, session)! }))
    .filter(({ side }) => side)
    .filter(({ accord, side }) => !queryTodo || isTurnOf(market, accord, side))
    .filter(({ accord }) => !statuses || statuses.includes(accord.agreementStatus))
    .filter(({ accord }) => !soon || (accord.agreementStatus === ACCORD.IN_FORCE && daysUntil(accord.endDate) <= soon))
    .sort((a, b) => b.accord.createTime.localeCompare(a.accord.createTime))
  return okPage(
    c,
    rows.map(({ accord, side }) => agreementRow(market, accord, side)),
  )
})

routes.get('/app/trade/agreement/detail', (c) => {
  const own = findOwn(c, c.req.query('id'))
  if (!own) return ok(c, null)
  const { agreementId: id, ...told } = agreementRow(c.var.market, own.agreement, own.side)
  return ok(c, { ...told, id })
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
