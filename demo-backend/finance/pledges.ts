/*
 * Lists the pledges of a company, offers what it can still pledge, and takes applications. The
 * options and the application both use `pledgeableWarrants`, so a warrant is tested again by the
 * same rule when it is submitted. The amount then has to fit the warrant, the product and the
 * credit line, in that order. `applyForLoan` changes the records only after these checks, so a
 * refusal leaves them as they were.
 */
import { Hono } from 'hono'
import type { FinanceProduct, NewPledge, Pledge as PledgeRow, PledgeableWarrant } from '@/api/finance-loans'
import { multiplyPrice } from '@/domain/money'
import type { Tour, Write } from '../app'
import { ok, refuse } from '../envelope'
import { doOnce } from '../idempotency'
import { isSameId, type Market } from '../market'
import { signedIn, type Demo } from '../session'
import { bookedOf } from '../warehouse/appointments'
import { findPlace } from '../warehouse/places'
import { ownCompany, viewedCompany } from './access'
import {
  creditLines,
  warrantBatch,
  isInForce,
  applyForLoan,
  pledgedGoods,
  pledgesOf,
  pledgeStatus,
  PRODUCTS,
  valueOf,
  type Warrant,
} from './loans'

export const TOUR: Tour[] = [
  { url: '/pages-finance/pledge/index', as: '06' },
  { url: '/pages-finance/pledge/index', as: '02', note: '没有授信' },
  { url: '/pages-finance/pledge/apply', as: '06' },
  { url: '/pages-finance/pledge/apply', as: '02', note: '没有仓单' },
]

export const WRITES: Write[] = [
  {
    url: '/pages-finance/pledge/apply',
    as: '06',
    open: '仓单质押贷 年化 4.80% ~ 5.60% 丰屿湾农商银行 · 期限 3/6/12 个月 单笔上限 500,000.00 · 质押率上限 70%',
    fill: { '质押金额（元）': '30000' },
    tap: ['提交申请'],
    look: ({ pledges }) => pledges.slice(3).map(({ warrantId, pledgeAmount }) => [warrantId, pledgeAmount]),
    result: [[6502, 30_000]],
  },
]

/** The warrants that a company can pledge: those in force that no bank holds yet. */
function pledgeableWarrants({ warrants, pledges }: Market, tenantCode: string): Warrant[] {
  // A released pledge has status 80 and does not count here. Its warrant is still not offered
  // again, because `requestRelease` leaves it at `bizStatus` 60, not 30.
  const isPledged = ({ warrantId }: Warrant) => pledges.some((one) => one.warrantId === warrantId && isInForce(one))
  return warrants.filter((warrant) => {
    return warrant.tenantCode === tenantCode && warrant.bizStatus === 30 && !isPledged(warrant)
  })
}

function pledgeableRow(market: Market, warrant: Warrant): PledgeableWarrant {
  const { warrantNo, baseQuantity, unitName, valuationPrice, pledgeRatio } = warrant
  const { cargoName, locationId } = warrantBatch(market, warrant)
  return {
    warrantNo,
    cargoName,
    baseQuantity,
    unitName,
    warehouseName: findPlace(market, locationId)?.warehouse.whName,
    valuationPrice,
    financeLimit: valueOf(warrant).financeLimit,
    pledgeRatio,
  }
}

export const routes = new Hono<Demo>()

routes.get('/app/finance/pledges', (c) => {
  const { market } = c.var
  const rows = pledgesOf(market, viewedCompany(c)).map((one): PledgeRow => {
    const { pledgeId, pledgeNo, pledgeAmount, pledgeRatio, institutionName, registerNo, registerTime, releaseTime } =
      one
    // The status is worked out on each read: one overdue instalment turns it into 90, while the
    // stored status stays the same.
    return {
      pledgeId,
      pledgeNo,
      ...pledgedGoods(market, one),
      pledgeAmount,
      pledgeRatio,
      institutionName,
      status: pledgeStatus(market, one),
      registerNo,
      registerTime,
      releaseTime,
    }
  })
  return ok(c, rows)
})

routes.get('/app/finance/pledge/options', (c) => {
  const { market } = c.var
  const warrants = pledgeableWarrants(market, signedIn(c).tenantCode).map((one) => pledgeableRow(market, one))
  return ok(c, { warrants, products: PRODUCTS satisfies FinanceProduct[] })
})

routes.post('/app/finance/pledge/apply', async (c) => {
  const { market } = c.var
  const tenantCode = ownCompany(c)
  const body = await c.req.json<NewPledge & { requestId: string }>()
  // The callback has no `await`, so no other request can change the records between its checks and
  // the new loan.
  const created = await doOnce(c, body, () => {
    const warrant =
      pledgeableWarrants(market, tenantCode).find(({ warrantNo }) => warrantNo === body.warrantNo) ??
      refuse('该仓单不在库，或已经质押')
    // Has to come before `applyForLoan`, which freezes the batch.
    if (bookedOf(market, warrant)) refuse('这批货已预约提货，请先取消预约，或提走后再质押')
    const product = PRODUCTS.find(({ productId }) => isSameId(productId, body.productId)) ?? refuse('请选择金融产品')
    // By default the lower ratio counts: 0.7 for the warrant and 0.6 for the product give 0.6. A
    // ratio that was sent is only compared with the product's here; the warrant's own ratio still
    // applies through `financeLimit` below.
    const ratio = body.ratio ?? Math.min(warrant.pledgeRatio, product.maxRatio)
    if (!(ratio > 0) || ratio > product.maxRatio) refuse(`质押率不能超过 ${product.maxRatio * 100}%`)

    // A company can value its goods lower than the warrant does, but not higher.
    const price = Math.min(Number(body.price ?? warrant.valuationPrice), warrant.valuationPrice)
    // For 1,000 units valued at 10 with a warrant ratio of 0.5, a requested ratio of 0.7 gives
    // 7,000, but the warrant allows 5,000, so the limit is 5,000.
    const limit = Math.min(
      multiplyPrice(multiplyPrice(price, warrant.baseQuantity), ratio),
      valueOf(warrant).financeLimit,
    )
    // Without an amount, the company asks for the full limit. This is not cut down to the
    // product's maximum: a limit of 120,000 is refused if the maximum is 100,000.
    const amount = Number(body.amount ?? limit)
    if (!(amount > 0)) refuse('请填写质押金额')
    if (amount > limit) refuse(`这张仓单最多可融 ￥${limit.toFixed(2)}`)
    if (amount > product.maxAmount) refuse(`单笔上限 ￥${product.maxAmount.toFixed(2)}`)
    // Credit is found by bank, not by product. What is used is added up anew each time, and loans
    // not paid out yet count in full, so several quick applications cannot share the same credit.
    const credit = creditLines(market, tenantCode).find((line) => line.institutionName === product.institutionName)
    if (!credit) refuse(`您在${product.institutionName}还没有授信`)
    if (amount > credit!.availableAmount) refuse(`可用授信只剩 ￥${credit!.availableAmount.toFixed(2)}`)
    return applyForLoan(market, { warrant, product, amount, ratio })
  })
  return ok(c, { pledgeNo: created.pledgeNo })
})
