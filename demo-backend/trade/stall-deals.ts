/*
 * Records deals that a seller has struck at its stall, with a registered company or with a walk-in
 * buyer who has no account. The candidates route offers the companies to choose from, and the
 * evidence route hands the deal to recordDeal through doOnce. recordDeal checks both sides, turns
 * the items into order lines with lineOf and has makeOrder build the order. A registered buyer
 * still has to confirm it, while a walk-in deal is completed at once.
 */
import { Hono } from 'hono'
import type { BuyerCandidate, OrderEvidence } from '@/api/order-evidence'
import { ORDER_SOURCE, PAY_TYPE_CREDIT } from '@/domain/trade-const'
import { publishTenants } from '../accounts/companies'
import type { Tour, Write } from '../app'
import { ok, refuse } from '../envelope'
import { doOnce } from '../idempotency'
import { companyOf, isSameId, type Market } from '../market'
import { signedIn, type Demo, type Session } from '../session'
import { type DemoOrder, applyStep, type Line, makeOrder, settle } from './orders'

const PAGE = '/pages-trade/order/evidence'

export const TOUR: Tour[] = [
  { url: PAGE, as: '01' },
  { url: PAGE, note: '未登录' },
]

const CABBAGE = {
  成交品类: ['蔬菜', '叶菜类', '大白菜', '确认'],
  成交品种: '大白菜',
  '数量 / 单位': '1200',
  '成交单价（元/斤）': '0.55',
}

/**
 * Both deals come to 1200 × 0.55 = 660. The one on credit with a registered company waits at
 * status 1 with nothing paid, and the walk-in one goes straight to status 4, fully paid.
 */
export const WRITES: Write[] = [
  {
    url: PAGE,
    as: '01',
    fill: { ...CABBAGE, 买方企业: ['天津塘汐果蔬商贸有限公司 100204', '确定'], 收款方式: ['赊账'] },
    tap: ['生成交易凭证', '生成'],
    look: newDeals,
    result: [['100204', 660, 1, 0]],
  },
  {
    url: PAGE,
    as: '01',
    open: '散客（无账号）',
    fill: { ...CABBAGE, '散客姓名（必填）': '老周', '手机号（必填，赊账/售后的唯一线索）': '13800000099' },
    tap: ['生成交易凭证', '生成'],
    look: newDeals,
    result: [['老周', 660, 4, 660]],
  },
]

function newDeals({ orders }: Market) {
  // A walk-in deal is shown by the buyer's name, another deal by the code of the buying company.
  return orders
    .filter(({ id }) => id > 100_000)
    .map((deal: DemoOrder) => [deal.buyerName ?? deal.buyerTenantCode, deal.amount, deal.status, deal.paidAmount])
}

export const routes = new Hono<Demo>()

routes.get('/app/trade/order/buyer/candidates', (c) => {
  const { keyword = '', limit = '50' } = c.req.query()
  const found = candidates(c.var.market, signedIn(c)).filter(({ tenantCode, companyName }) =>
    `${tenantCode} ${companyName}`.includes(keyword),
  )
  // Cuts the list after the search, so the limit counts matches only.
  return ok<BuyerCandidate[]>(c, found.slice(0, Number(limit)))
})

/** All companies, except the market itself and the user's current one. */
function candidates({ companies }: Market, { tenantCode }: Session) {
  // The market itself is recognised by its empty identityRoleIds.
  return companies
    .filter((company) => company.identityRoleIds.length && company.tenantCode !== tenantCode)
    .map(({ tenantCode, companyName }) => ({ tenantCode, companyName }))
}

/**
 * Read only if payTiming is 1. A payType without an entry then counts as CASH.
 */
const PAY_MODES: Readonly<Record<number, string>> = { 1: 'CASH', 2: 'WECHAT', 3: 'ALIPAY', 4: 'UNIONPAY' }

routes.post('/app/trade/order/evidence', async (c) => {
  const { market } = c.var
  const session = signedIn(c)
  const evidence = await c.req.json<OrderEvidence>()
  const { id, status } = await doOnce(c, evidence, () => recordDeal(market, session, evidence))
  return ok(c, { id, status })
})

function recordDeal(market: Market, session: Session, evidence: OrderEvidence): DemoOrder {
  const { buyerType, buyerTenantCode = '', buyerName, buyerPhone, payType, payTiming, freightAmount } = evidence
  const { tenantCode, person } = session
  // The current company itself has to be one that may publish supplies. Another of the user's
  // companies does not count.
  const sells = publishTenants(market, session, 'supply').some((company) => company.tenantCode === tenantCode)
  if (!sells) refuse('当前企业没有卖方身份，不能录入成交凭证')
  const isWalkIn = buyerType === 2
  if (isWalkIn && !(buyerName && buyerPhone)) refuse('散客单必须填写姓名和电话')
  if (!isWalkIn && !companyOf(market, buyerTenantCode)) refuse('买方企业不存在')

  const by = { side: 'sell', person } as const
  // lineOf may still refuse an item here, before makeOrder runs, so a refused deal leaves no order
  // behind. With payTiming 1, payType 2 gives the payMode WECHAT; with another payTiming, payMode
  // stays undefined.
  const deal = {
    sourceType: ORDER_SOURCE.STALL,
    sourceId: null,
    sellerTenantCode: tenantCode,
    buyerTenantCode,
    ...(isWalkIn && { buyerName, buyerPhone }),
    lines: evidence.items.map((item) => lineOf(market, tenantCode, item)),
    feeList: freightAmount ? [{ feeItemId: 'FREIGHT', feeName: '运费', amount: freightAmount }] : [],
    payTiming,
    payMode: payTiming === 1 ? (PAY_MODES[payType] ?? 'CASH') : undefined,
    isCredit: payType === PAY_TYPE_CREDIT ? 1 : undefined,
    creditDueDate: evidence.creditDueDate,
    invoiceIncluded: evidence.invoiceIncluded,
    deliveryType: evidence.deliveryType,
    siteText: evidence.siteText,
    deliveryAddr: evidence.siteText,
    buyerRemark: evidence.remark,
  }
  const order = makeOrder(market, deal, by)
  // A walk-in buyer has no account to confirm the deal with, so the seller's request does it.
  // Payment comes first and is skipped if the order has no payMode; the deal moves to status 4
  // either way.
  if (isWalkIn) {
    if (order.payMode) settle(market, order, by, order.payMode)
    applyStep(market, order, by, { moment: 'confirmTime' }, { status: 4, receiptTime: order.createTime })
  }
  return order
}

function lineOf({ units, listings, varieties }: Market, seller: string, item: OrderEvidence['items'][number]): Line {
  const { productName, categoryId, unitId, quantity, unitPrice } = item
  const unit = units.find((one) => isSameId(one.unitId, unitId)) ?? refuse('请选择成交单位')
  // Also refuses a missing quantity or NaN, since neither compares as greater than 0. A price of 0
  // is accepted.
  if (!(quantity > 0)) refuse('请填写成交数量')
  if (!(unitPrice >= 0)) refuse('请填写成交单价')
  // Links the first listing of this seller in the same category. A deal for goods that were never
  // listed is still recorded, with productId 0.
  const listing = listings.find((one) => one.tenantCode === seller && isSameId(one.categoryId, categoryId))
  // amount starts at 0 here, so a total such as 660 has to be worked out later from quantity and
  // unitPrice.
  return {
    productId: listing?.id ?? 0,
    categoryId: varieties.find((one) => isSameId(one.categoryId, categoryId))?.categoryId,
    variety: productName,
    grade: '',
    spec: '',
    unitId: unit.unitId,
    unit: unit.unitName,
    unitRatio: unit.ratio,
    unitPrice,
    quantity,
    amount: 0,
  }
}
