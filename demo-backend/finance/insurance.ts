import { Hono } from 'hono'
import type {
  InsurableWarrant,
  InsuranceClaim,
  InsurancePolicy,
  NewInsuranceClaim,
  NewInsurancePolicy,
} from '@/api/finance-support'
import type { Tour, Write } from '../app'
import { datedNumber, daysUntil, resolveDates } from '../dates'
import { ok, refuse } from '../envelope'
import { perMarket, type Market } from '../market'
import { scheduleSteps } from '../scheduled-steps'
import { signedIn, type Demo } from '../session'
import { findPlace } from '../warehouse/places'
import { okOwn, ownCompany, notifyCompany } from './access'
import { warrantBatch, PRODUCTS, type Warrant } from './loans'

export const TOUR: Tour[] = [
  { url: '/pages-finance/insurance/apply', as: '06' },
  { url: '/pages-finance/insurance/apply', as: '02', note: '没有仓单' },
]

const PEARS = resolveDates('CD{-69}502', new Date())

export const WRITES: Write[] = [
  {
    url: '/pages-finance/insurance/apply',
    as: '06',
    fill: {
      仓单: [`${PEARS} · 皇冠梨 · 30000斤`],
      保单号: 'BX8703',
      保额: '57000.50',
      生效日期: ['今天'],
    },
    tap: ['提交保险资料'],
    look(market) {
      const { policies } = records(market)
      const { warrantNo, policyNo, insuredAmount, effectiveFrom } = policies.at(-1)!
      return [policies.length, warrantNo, policyNo, insuredAmount, daysUntil(effectiveFrom!)]
    },
    result: [3, PEARS, 'BX8703', 57000.5, 0],
  },
  {
    url: '/pages-finance/insurance/apply',
    as: '06',
    open: '申请理赔 ›',
    fill: { 理赔金额: '1200', 理赔原因: '冷库停电，苹果受热' },
    tap: ['提交理赔'],
    look(market) {
      const { claims } = records(market)
      const { policyNo, claimAmount, claimReason } = claims.at(-1)!
      return [claims.length, policyNo, claimAmount, claimReason]
    },
    result: [3, 'BX8701', 1200, '冷库停电，苹果受热'],
  },
]

type Policy = InsurancePolicy & { tenantCode: string; warrantNo: string }
type Claim = InsuranceClaim & { tenantCode: string }

const INSURERS = ['冀中财产保险', '丰穗农业保险']

const records = perMarket(({ warrants }) => {
  const [apples, pears] = [6501, 6502].map((id) => warrants.find(({ warrantId }) => warrantId === id)!.warrantNo)
  const policies: Policy[] = [
    {
      tenantCode: '100103',
      warrantNo: pears!,
      policyNo: 'BX8702',
      status: '1',
      insurerName: INSURERS[1],
      insuredAmount: 57000,
      effectiveFrom: '-100d',
      effectiveTo: '-10d',
    },
    {
      tenantCode: '100103',
      warrantNo: apples!,
      policyNo: 'BX8701',
      status: '0',
      insurerName: INSURERS[0],
      insuredAmount: 124000,
      effectiveFrom: '-65d',
      effectiveTo: '+25d',
    },
  ]
  const claims: Claim[] = [
    {
      tenantCode: '100103',
      claimNo: 'LP{-40}001',
      status: 30,
      policyNo: 'BX8702',
      claimAmount: 1860,
      claimReason: '制冷停机四小时，外层梨受热',
    },
    {
      tenantCode: '100103',
      claimNo: 'LP{-8}002',
      status: 90,
      policyNo: 'BX8702',
      claimAmount: 500,
      claimReason: '保单到期后出险',
    },
  ]
  return { policies, claims }
})

/** The number of the insurance policy that covers a warrant now. */
export function insuranceNoOf(market: Market, warrantNo: string): string | undefined {
  return records(market).policies.find((policy) => policy.warrantNo === warrantNo && policy.status === '0')?.policyNo
}

/** The warrants that a company can insure: those in force, as long as their goods are in the warehouse. */
function insurableWarrants({ warrants }: Market, tenantCode: string): Warrant[] {
  return warrants.filter((one) => one.tenantCode === tenantCode && [30, 40, 60].includes(one.bizStatus))
}

export const routes = new Hono<Demo>()

routes.get('/app/finance/support/insurance/warrants', (c) => {
  const { market } = c.var
  const rows = insurableWarrants(market, signedIn(c).tenantCode).map((warrant): InsurableWarrant => {
    const { warrantNo, baseQuantity, unitName } = warrant
    const { cargoName, locationId } = warrantBatch(market, warrant)
    const warehouseName = findPlace(market, locationId)?.warehouse.whName
    return { warrantNo, cargoName, baseQuantity, unitName, warehouseName }
  })
  return ok(c, { list: rows })
})

routes.get('/app/finance/support/options/institutions', (c) => {
  signedIn(c)
  const names = c.req.query('type') === '2' ? INSURERS : PRODUCTS.map(({ institutionName }) => institutionName)
  return ok(
    c,
    names.map((institutionName) => ({ institutionName })),
  )
})

routes.get('/app/finance/support/insurance/list', (c) => okOwn(c, records(c.var.market).policies))

routes.post('/app/finance/support/insurance', async (c) => {
  const { market } = c.var
  const tenantCode = ownCompany(c)
  const { insuredAmount, ...typed } = await c.req.json<NewInsurancePolicy>()
  const { policies } = records(market)
  const isInsurable = insurableWarrants(market, tenantCode).some(({ warrantNo }) => warrantNo === typed.warrantNo)
  if (!isInsurable) refuse('该仓单不能投保')
  if (policies.some(({ policyNo }) => policyNo === typed.policyNo)) refuse('该保单已登记')
  policies.push({ ...typed, tenantCode, insuredAmount: Number(insuredAmount) || undefined, status: '0' })
  return ok(c, null)
})

routes.get('/app/finance/support/insurance/claims', (c) => okOwn(c, records(c.var.market).claims))

/** Files a claim. A simulated insurer reviews it after a minute, and pays after another one. */
routes.post('/app/finance/support/insurance/claim', async (c) => {
  const { market } = c.var
  const tenantCode = ownCompany(c)
  const { policyNo, claimAmount, claimReason } = await c.req.json<NewInsuranceClaim>()
  const { policies, claims } = records(market)
  const policy = policies.find((one) => one.policyNo === policyNo && one.tenantCode === tenantCode)
  if (policy?.status !== '0') refuse('没有这张有效保单')
  const claimNo = datedNumber('LP', market.nextId())
  const claim: Claim = {
    tenantCode,
    claimNo,
    status: 10,
    policyNo,
    claimAmount: Number(claimAmount) || undefined,
    claimReason,
  }
  claims.push(claim)
  scheduleSteps(
    market,
    () => (claim.status = 20),
    () => {
      claim.status = 30
      const content = `理赔单：${claimNo}`
      notifyCompany(market, tenantCode, {
        title: '理赔已赔付',
        content,
        eventCode: 'finance.insurance.paid',
        businessNo: claimNo,
      })
    },
  )
  return ok(c, { claimNo })
})
