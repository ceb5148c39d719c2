/*
 * Handles the requests that move a long-term supply agreement from its start, through talks about
 * its terms, to renewal, termination or cancellation. Three routes collect goods and parties from
 * an order, a listing or a demand and pass them to one shared function that creates the agreement.
 * The later routes first load the agreement and check its status and the user's side, then change
 * the stored objects in place, and finally record the step, which also notifies the other side.
 * Terms live in versions of their own and reach the agreement only when they are locked. Sample
 * page visits and expected results of writes come first.
 */
import { Hono, type Context } from 'hono'
import type { AgreementStart, proposeAgreementTerm, renewAgreement } from '@/api/agreements'
import type { Tour, Write } from '../app'
import { datedNumber, timeText } from '../dates'
import { ok, refuse } from '../envelope'
import { doOnce } from '../idempotency'
import { isSameId, type Market } from '../market'
import { signedIn, type Demo } from '../session'
import {
  type DemoAgreement,
  AGREEMENT_STATUS,
  addTerm,
  agreementToChange,
  findTerm,
  initiatorOf,
  type Party,
  recordStep,
  type Signer,
  TERM_STATUS,
  termsOf,
  timelineOf,
  seedTimelines,
} from './agreements'
import { ownOrder } from './orders'
import { categoryOf, listingOf, saleUnits } from './stock'

const START = '/pages-trade/agreement/start'
const DETAIL = '/pages-trade/agreement/detail'

export const TOUR: Tour[] = [
  { url: `${START}?source=order&id=4011&orderId=4011&variety=菠菜`, as: '01' },
  { url: `${START}?id=2012`, as: '01', note: '自己的商品' },
  { url: `${START}?source=purchase&id=3001`, as: '02' },
  { url: START, as: '01', note: '没有来源' },
  { url: START, note: '未登录' },
]

/** For the tests in `WRITES`: the status of an agreement, the statuses of its terms, and the length of its timeline. */
function look(agreementId: number) {
  return (market: Market) => {
    // The market is read when the returned function runs, so the result shows the state at that
    // moment. The newest version of the terms comes first: '3,2' means a final version on top of a
    // rejected one.
    const agreement = market.agreements.find((one) => one.agreementId === agreementId)!
    const versions = termsOf(market, agreement).map(({ termStatus }) => termStatus)
    return [agreement.agreementStatus, versions.join(), timelineOf(market, agreement).length]
  }
}

/**
 * Keeps only agreements created during the run. This relies on new ids being above 100,000, while
 * the samples have ids such as 4502.
 */
const started = ({ agreements }: Market) =>
  agreements
    .filter(({ agreementId }) => agreementId > 100_000)
    .map(({ varietyText, totalQty }) => [varietyText, totalQty])

/**
 * The last number in a `look` result counts timeline entries, including those derived from the
 * sample's fields. For 4506 that is the start, the acceptance, two versions of the terms and the
 * new lock, so 5.
 */
export const WRITES: Write[] = [
  {
    url: `${START}?source=order&id=4011&orderId=4011`,
    as: '01',
    fill: { 执行价: '2.2', 合约总量: '12000' },
    tap: ['签长约'],
    look: started,
    result: [['清苑大叶菠菜 扎把 根红叶厚', 12000]],
  },
  { url: `${DETAIL}?id=4504`, as: '28', tap: ['应约'], look: look(4504), result: [0, '', 2] },
  {
    url: `${DETAIL}?id=4502`,
    as: '02',
    open: '提出本版条款',
    fill: { '本版执行价（元/斤）': '2.75' },
    tap: ['提交'],
    look: look(4502),
    result: [0, '0', 3],
  },
  { url: `${DETAIL}?id=4505`, as: '27', tap: ['同意这版条款'], look: look(4505), result: [0, '1', 4] },
  {
    url: `${DETAIL}?id=4505`,
    as: '27',
    open: '驳回',
    secrets: { 驳回这一版条款: '价格再谈谈' },
    tap: ['提交'],
    look: look(4505),
    result: [0, '2', 4],
  },
  { url: `${DETAIL}?id=4506`, as: '25', tap: ['条款定稿，进入待签'], look: look(4506), result: [1, '3,2', 5] },
  {
    url: `${DETAIL}?id=4508`,
    as: '21',
    open: '续签',
    tap: ['确认续签'],
    look: started,
    result: [['安丘大姜', 8000]],
  },
  {
    url: `${DETAIL}?id=4508`,
    as: '21',
    open: '提前终止',
    secrets: { 提前终止合约: '库里的姜烂了' },
    tap: ['确认终止'],
    look: look(4508),
    result: [4, '3', 6],
  },
  {
    url: `${DETAIL}?id=4503`,
    as: '06',
    open: '取消合约',
    tap: ['确认取消'],
    look: look(4503),
    result: [6, '3', 5],
  },
]

export const routes = new Hono<Demo>()

// ---- starting an agreement

type Goods = Pick<
  DemoAgreement,
  'productId' | 'purchaseId' | 'categoryId' | 'varietyText' | 'unitId' | 'unitName' | 'unitRatio'
>
type Parties = Pick<DemoAgreement, 'sellerTenantCode' | 'buyerTenantCode'>

/** Stands for a company that is not known yet: a listing has no buyer, and a demand has no seller. */
const NOBODY = 'open'

// Uses only the first line of the order for the goods. The order itself is passed as the known
// parties, since it has both tenant codes.
routes.post('/app/trade/agreement/from-order/:id', (c) => {
  const { order } = ownOrder(c, c.req.param('id'))
  const [line] = order.items
  const { productId, variety: varietyText, unitId, unit: unitName, unitRatio } = line!
  const categoryId = categoryOf(c.var.market, line!)!
  return start(c, { productId, categoryId, varietyText, unitId, unitName, unitRatio }, order)
})

routes.post('/app/trade/agreement/from-product/:id', async (c) => {
  const { market } = c.var
  const listing = listingOf(market, c.req.param('id'))
  const { contractUnitId } = await c.req.json<AgreementStart>()
  const { id: productId, categoryId, variety: varietyText, tenantCode } = listing
  // The unit must be one in which the listing is sold, because its ratio is stored with the
  // agreement and later converts supplied quantities. An unknown or missing unit is refused.
  const { unitId, unitName, ratio } =
    saleUnits(market, listing).find((unit) => isSameId(unit.unitId, contractUnitId)) ?? refuse('请选择长协的计量单位')
  const goods = { productId, categoryId, varietyText, unitId, unitName, unitRatio: ratio }
  return start(c, goods, { sellerTenantCode: tenantCode, buyerTenantCode: NOBODY })
})

routes.post('/app/trade/agreement/from-purchase/:id', (c) => {
  const { demands, listings, units } = c.var.market
  const demand = demands.find(({ id }) => isSameId(id, c.req.param('id'))) ?? refuse('采购需求不存在')
  const { id: purchaseId, categoryId, varietyText, unitId, unit: unitName, tenantCode } = demand
  // A demand names no product, so the first listing of the same category supplies the product id.
  // Without such a listing there is nothing to refer to, and the request is refused.
  const { id: productId } =
    listings.find((listing) => listing.categoryId === categoryId) ?? refuse('还没有人供这个品种')
  const unitRatio = demand.unitRatio ?? units.find((unit) => unit.unitId === unitId)!.ratio
  const goods = { purchaseId, productId, categoryId, varietyText, unitId, unitName, unitRatio }
  return start(c, goods, { sellerTenantCode: NOBODY, buyerTenantCode: tenantCode })
})

/**
 * Creates the agreement for all three sources. `knownParties` counts only if the form names no
 * source order; otherwise the parties of that order replace it.
 */
async function start(c: Context<Demo>, goods: Goods, knownParties: Parties) {
  const { market } = c.var
  const { tenantCode, person } = signedIn(c)
  const form = await c.req.json<AgreementStart>()
  // The callback doesn't await anything, so no other request can come between the check of the
  // order's `agreementId` and the assignment that sets it.
  const agreementId = await doOnce(c, form, () => {
    const order = form.sourceOrderId ? ownOrder(c, form.sourceOrderId).order : undefined
    if (order?.agreementId) refuse('这笔订单已经签过长约')
    const parties = [(order ?? knownParties).sellerTenantCode, (order ?? knownParties).buyerTenantCode]
    // Finds the user's place: index 0 is the seller, 1 the buyer. A company that is already a
    // party keeps its place, and another one takes the open place. From a listing, the parties are
    // [seller, 'open'], so a different company gets index 1. If both are known and the user's
    // company is neither, the index is -1.
    const index = parties.includes(tenantCode) ? parties.indexOf(tenantCode) : parties.indexOf(NOBODY)
    if (index < 0) refuse('请先切换到成交的企业')
    parties[index] = tenantCode
    const agreement = makeAgreement(market, {
      ...goods,
      productId: order?.items[0]?.productId ?? goods.productId,
      ...termsIn(form),
      sellerTenantCode: parties[0]!,
      buyerTenantCode: parties[1]!,
      initiatorSide: index + 1,
      planPeriod: form.planPeriod,
      settlePeriod: form.settlePeriod,
      payTiming: form.payTiming,
      deliveryType: form.deliveryType,
      deliveryAddr: form.deliveryAddr ?? undefined,
      specText: form.specText ?? undefined,
    })
    // `initiatorSide` was stored as index + 1, so 1 stands for the seller, which is how
    // `initiatorOf` reads it.
    recordStep(market, agreement, { side: initiatorOf(agreement), person }, '发起长协')
    // Only an order with a period number counts as supplied under the agreement. Without one, the
    // order is linked as the source but adds nothing to the fulfilled quantity.
    const agreementPeriodNo = form.absorbSourceOrder ? 1 : undefined
    if (order) Object.assign(order, { agreementId: agreement.agreementId, agreementPeriodNo })
    return agreement.agreementId
  })
  return ok(c, { agreementId })
}

type Terms = Pick<DemoAgreement, 'agreementMode' | 'execPrice' | 'totalQty' | 'startDate' | 'endDate'>

/** The terms that a form has sent. Refuses invalid ones, such as an end before the start. */
function termsIn(form: Parameters<typeof renewAgreement>[1]): Terms {
  const { agreementMode, execPrice, startDate, endDate } = form
  const totalQty = form.totalQty ?? 0
  // The negated comparison also refuses NaN, which `totalQty <= 0` would let through.
  if (!(totalQty > 0)) refuse('请填写合约总量')
  // Mode 1 has a fixed price and can't do without it. In other modes the price may be missing and
  // is then stored as undefined.
  if (agreementMode === 1 && !(Number(execPrice) > 0)) refuse('固定执行价模式必须填写执行价')
  // Dates are compared as text, which works for the form 2027-01-31. An agreement may start and
  // end on the same day.
  if (!startDate || endDate < startDate) refuse('到期日不能早于起始日')
  return { agreementMode, execPrice: execPrice ?? undefined, totalQty, startDate, endDate }
}

function makeAgreement(
  market: Market,
  fields: Omit<DemoAgreement, 'agreementId' | 'agreementNo' | 'agreementStatus' | 'createTime'>,
): DemoAgreement {
  // Must come before the push. Timelines are derived from the agreements present when they are
  // first needed, so a new agreement would otherwise get a derived start entry in addition to the
  // one that the caller records.
  seedTimelines(market)
  const agreementId = market.nextId()
  const agreement: DemoAgreement = {
    ...fields,
    agreementId,
    agreementNo: datedNumber('CX', agreementId),
    agreementStatus: AGREEMENT_STATUS.TALKS,
    createTime: timeText(),
  }
  market.agreements.push(agreement)
  return agreement
}

routes.post('/app/trade/agreement/accept/:id', (c) => {
  const { market, agreement, by } = agreementToChange(c, c.req.param('id'), [AGREEMENT_STATUS.TALKS])
  // Only the first acceptance counts, and the initiator can't accept their own agreement. The
  // status stays at TALKS; the time alone marks the acceptance, and from then on both sides see
  // each other's names.
  if (agreement.acceptTime || by.side === initiatorOf(agreement)) refuse('不用再应约')
  agreement.acceptTime = timeText()
  recordStep(market, agreement, by, '应约')
  return ok(c, null)
})

// ---- the terms

routes.post('/app/trade/agreement/term/propose', async (c) => {
  const { agreementId, ...sent } = await c.req.json<Parameters<typeof proposeAgreementTerm>[0]>()
  const { market, agreement, by } = agreementToChange(c, agreementId, [AGREEMENT_STATUS.TALKS])
  const party = partyOf(by)
  // Dates left out of the proposal fall back to those of the agreement, so the check below also
  // compares a new start with the former end.
  const { startDate = agreement.startDate, endDate = agreement.endDate, execPrice, totalQty, termsText } = sent
  if (!(execPrice > 0)) refuse('请填写本版执行价')
  if (!(totalQty > 0)) refuse('请填写本版合约总量')
  if (endDate < startDate) refuse('到期日不能早于起始日')
  const terms = { execPrice, totalQty, startDate, endDate, termsText: termsText ?? undefined }
  // Adds a version with the next number and the status PROPOSED. The agreement keeps its own
  // price, quantity and dates for now. Earlier versions can no longer be answered, since only the
  // newest one can.
  addTerm(market, agreement, { ...terms, party, proposeName: by.person.nickName })
  recordStep(market, agreement, by, '提出条款')
  return ok(c, null)
})

routes.post('/app/trade/agreement/term/confirm/:id', (c) => {
  const { market, agreement, by, term } = termToAnswer(c)
  // `term` is the stored object, so this assignment is the whole change. Agreeing doesn't finish
  // the talks: the initiator still has to lock the version.
  term.termStatus = TERM_STATUS.AGREED
  recordStep(market, agreement, by, '同意条款')
  return ok(c, null)
})

routes.post('/app/trade/agreement/term/reject/:id', async (c) => {
  const { remark } = await c.req.json<{ remark?: string }>()
  if (!remark?.trim()) refuse('请写清要改什么')
  const { market, agreement, by, term } = termToAnswer(c)
  Object.assign(term, { termStatus: TERM_STATUS.REJECTED, rejectRemark: remark })
  recordStep(market, agreement, by, '驳回条款', remark)
  return ok(c, null)
})

/**
 * The version of the terms that the user has to answer: the latest one, if the other side has proposed it. Refuses
 * older versions, and those that were answered already.
 */
function termToAnswer(c: Context<Demo>) {
  // The request names only the term, so the agreement is looked up through it. Whether the user
  // may touch that agreement is checked in the next step.
  const term = findTerm(c.var.market, c.req.param('id'))
  const change = agreementToChange(c, term.agreementId, [AGREEMENT_STATUS.TALKS])
  const [current] = termsOf(change.market, change.agreement)
  // Comparing by identity works because `termsOf` returns the stored objects, not copies.
  // `partyOf` comes last, so a platform administrator is refused there only if the version is
  // still open.
  const isOpen = term === current && term.termStatus === TERM_STATUS.PROPOSED && term.party !== partyOf(change.by)
  return isOpen ? { ...change, term } : refuse('这版条款已经处理过了')
}

routes.post('/app/trade/agreement/term/lock/:id', (c) => {
  const { market, agreement, by } = agreementToChange(c, c.req.param('id'), [AGREEMENT_STATUS.TALKS])
  const [term] = termsOf(market, agreement)
  // Covers an agreement without terms too, since `term` is then undefined. An older version that
  // was agreed on doesn't help if a newer one is still open.
  if (term?.termStatus !== TERM_STATUS.AGREED) return refuse('双方同意后才能定稿')
  if (by.side !== initiatorOf(agreement)) refuse('由发起方定稿')
  term.termStatus = TERM_STATUS.FINAL
  const { execPrice, totalQty, startDate, endDate } = term
  // Here the negotiated values replace those from the start of the agreement. For 4506, version 2
  // sets the price to 1.05 and the quantity to 120000. The next step is up to the signatures.
  Object.assign(agreement, { execPrice, totalQty, startDate, endDate, agreementStatus: AGREEMENT_STATUS.TO_SIGN })
  recordStep(market, agreement, by, '条款定稿')
  return ok(c, null)
})

/**
 * Administrators pass `agreementToChange` with the side 'PLATFORM', but a version of the terms has
 * to belong to the buyer or the seller.
 */
function partyOf({ side }: Signer): Party {
  return side === 'PLATFORM' ? refuse('只有买卖双方能议定条款') : side
}

// ---- renewing, terminating and cancelling

routes.post('/app/trade/agreement/renew/:id', async (c) => {
  const { market, agreement, by } = agreementToChange(c, c.req.param('id'), [
    AGREEMENT_STATUS.IN_FORCE,
    AGREEMENT_STATUS.EXPIRED,
    AGREEMENT_STATUS.DONE,
  ])
  // This also refuses administrators, since 'PLATFORM' is never the initiator's side.
  if (by.side !== initiatorOf(agreement)) refuse('续签由发起方办理')
  const terms = termsIn(await c.req.json<Parameters<typeof renewAgreement>[1]>())
  // The signatures belong to the former agreement. If they were copied, the renewed one would look
  // signed by both sides and would be on nobody's to-do list.
  const { buyerSignTime: _, sellerSignTime: __, ...unchanged } = agreement
  // The former agreement stays as it is. Setting the acceptance time spares the other side a
  // separate acceptance, so the renewal can go straight to signing.
  const renewed = makeAgreement(market, { ...unchanged, ...terms, acceptTime: timeText() })
  addTerm(
    market,
    renewed,
    { ...terms, party: initiatorOf(renewed), proposeName: by.person.nickName },
    TERM_STATUS.FINAL,
  )
  // `makeAgreement` starts each agreement in TALKS. The terms were added as final above, so the
  // talks are skipped.
  renewed.agreementStatus = AGREEMENT_STATUS.TO_SIGN
  // The step goes into the timeline of the renewed agreement, and the remark leads back to the
  // former one.
  recordStep(market, renewed, by, '续签', `原合约 ${agreement.agreementNo}`)
  return ok(c, { agreementId: renewed.agreementId })
})

routes.post('/app/trade/agreement/terminate/:id', async (c) => {
  const { remark } = await c.req.json<{ remark?: string }>()
  if (!remark?.trim()) refuse('终止必须说明原因')
  // Termination applies only to an agreement in force. One that is still in talks or waiting for
  // signatures is cancelled instead.
  const { market, agreement, by } = agreementToChange(c, c.req.param('id'), [AGREEMENT_STATUS.IN_FORCE])
  agreement.agreementStatus = AGREEMENT_STATUS.ENDED
  recordStep(market, agreement, by, '提前终止', remark)
  return ok(c, null)
})

routes.post('/app/trade/agreement/cancel/:id', async (c) => {
  const { remark } = await c.req.json<{ remark: string | null }>()
  const { market, agreement, by } = agreementToChange(c, c.req.param('id'), [
    AGREEMENT_STATUS.TALKS,
    AGREEMENT_STATUS.TO_SIGN,
  ])
  agreement.agreementStatus = AGREEMENT_STATUS.CANCELLED
  const { agreementId } = agreement
  // The link has to go because `start` refuses an order that has an `agreementId`. The period
  // number goes with it, as it means nothing without the agreement.
  for (const order of market.orders.filter((one) => one.agreementId === agreementId)) {
    // The order can now lead to another agreement.
    Object.assign(order, { agreementId: undefined, agreementPeriodNo: undefined })
  }
  recordStep(market, agreement, by, '取消合约', remark ?? undefined)
  return ok(c, null)
})
