/*
 * Serves the charges and warrants that are entered by hand. A charge goes through `recordByHand`
 * and is read back with `manualCharges`, while warrants stay in `entries`, a list of this module
 * that does not feed `market.warrants`, so the pledge pages do not offer them. Each handler calls
 * `checkOfficer` before it does anything else. The two writes store their record last, so a
 * refused request changes nothing.
 */
import { Hono } from 'hono'
import type { ManualCharge, ManualWarrantEntry, NewManualCharge, NewManualWarrant } from '@/api/finance-staff'
import { roundMoney } from '@/domain/money'
import type { Tour, Write } from '../app'
import { datedNumber } from '../dates'
import { ok, refuse } from '../envelope'
import { perMarket, type Market } from '../market'
import type { Demo } from '../session'
import { checkOfficer } from './access'
import { manualCharges, payeeOf, payerOf, recordByHand } from './charges'

export const TOUR: Tour[] = [
  { url: '/pages-settlement/manual-charge', as: '10' },
  { url: '/pages-finance/manual-warrant', as: '10' },
]

export const WRITES: Write[] = [
  {
    url: '/pages-settlement/manual-charge',
    as: '10',
    fill: {
      付款方: '天津塘汐果蔬商贸有限公司',
      收款方: ['石家庄禾汀鲜配供应链有限公司 100201', '确定'],
      金额: '1200.50',
      说明: '系统漏记',
    },
    tap: ['提交补录'],
    look: (market) =>
      manualCharges(market).map(({ payerTenantCode, payeeTenantCode, amount }) => [
        payerTenantCode,
        payeeTenantCode,
        amount,
      ]),
    result: [['100204', '100201', 1200.5]],
  },
  {
    url: '/pages-finance/manual-warrant',
    as: '10',
    fill: { 货物: ['蔬菜', '叶菜类', '大白菜', '确认'], 数量: '12.5' },
    tap: ['提交补录'],
    // Skips the two entries that the list starts with, so that only the newly added one is
    // compared.
    look: (market) =>
      entries(market)
        .slice(2)
        .map(({ cargoName, quantity, unitName }) => [cargoName, quantity, unitName]),
    result: [['大白菜', 12.5, '吨']],
  },
]

const entries = perMarket((): ManualWarrantEntry[] => [
  {
    warrantNo: 'CD{-12}901',
    bizStatus: 30,
    cargoName: '皇冠梨',
    quantity: 8,
    unitName: '吨',
    warehouseName: '4号监管库',
  },
  {
    warrantNo: 'CD{-4}902',
    bizStatus: 90,
    cargoName: '金乡白蒜',
    quantity: 12.5,
    unitName: '吨',
    warehouseName: '4号监管库',
  },
])

/**
 * Accepts either name of a company, in full, ignoring spaces around the typed text. Without a
 * match the result is undefined, and the caller has to refuse.
 */
function codeOf({ companies }: Market, name: string): string | undefined {
  return companies.find(({ companyName, tenantName }) => [companyName, tenantName].includes(name.trim()))?.tenantCode
}

export const routes = new Hono<Demo>()

routes.get('/app/manual/charge/list', (c) => {
  checkOfficer(c)
  const { market } = c.var
  const rows = manualCharges(market).map((charge): ManualCharge => {
    const { chargeNo, amount, remark } = charge
    return { chargeNo, amount, payerName: payerOf(market, charge), payeeName: payeeOf(market, charge), remark }
  })
  return ok(c, { list: rows })
})

/** Adds a missing charge. It appears in the settlements of both companies. */
routes.post('/app/manual/charge', async (c) => {
  checkOfficer(c)
  const { market } = c.var
  const { payerName, payeeName, bizNo, remark, ...typed } = await c.req.json<NewManualCharge>()
  // Rounds before the check, so an amount that rounds to zero is refused too. Written as `!(amount
  // > 0)`, the check also catches NaN, which `amount <= 0` would let through.
  const amount = roundMoney(typed.amount)
  if (!(amount > 0)) refuse('请填写金额')
  const [payerTenantCode, payeeTenantCode] = [codeOf(market, payerName), codeOf(market, payeeName)]
  if (!payerTenantCode) refuse('没有找到付款方企业')
  if (!payeeTenantCode) refuse('没有找到收款方企业')
  // Compares codes because two different names can belong to one company.
  if (payerTenantCode === payeeTenantCode) refuse('付款方和收款方不能是同一家企业')
  recordByHand(market, { amount, payerTenantCode, payeeTenantCode, bizNo, remark, payMode: 'OFFLINE' })
  return ok(c, null)
})

routes.get('/app/manual/warrant/list', (c) => {
  checkOfficer(c)
  // `reverse` works in place. Without the copy, each request would flip the stored list, and new
  // entries would no longer come last.
  return ok(c, { list: [...entries(c.var.market)].reverse() })
})

routes.post('/app/manual/warrant', async (c) => {
  checkOfficer(c)
  const { market } = c.var
  const { quantity, cargoName, unitName, warehouseName } = await c.req.json<NewManualWarrant>()
  if (!(Number(quantity) > 0)) refuse('请填写数量')
  const warrantNo = datedNumber('CD', market.nextId())
  // Stores the quantity as a number even if it was sent as text: "12.5" becomes 12.5.
  entries(market).push({ warrantNo, bizStatus: 20, cargoName, quantity: Number(quantity), unitName, warehouseName })
  return ok(c, null)
})
