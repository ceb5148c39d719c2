/*
 * Lists and adds the payment receipts of a company. They have no store of their own: both routes
 * use the `receipts` inside each charge, and registering appends to that array.
 */
import { Hono } from 'hono'
import type { NewPaymentRegistration, PaymentRegistration } from '@/api/settlement'
import type { Tour, Write } from '../app'
import { resolveDates } from '../dates'
import { ok, refuse } from '../envelope'
import { signedIn, type Demo } from '../session'
import { ownCompany } from './access'
import { chargeRow, chargesOf, ownCharge } from './charges'

export const TOUR: Tour[] = [
  { url: '/pages-settlement/payment/register', as: '02' },
  { url: '/pages-settlement/payment/register', as: '12', note: '没有企业' },
]

/**
 * Worked out once, when the module loads, so the form and the check below use the same charge
 * number.
 */
const PEARS = resolveDates('SF{-6}012', new Date())

export const WRITES: Write[] = [
  {
    url: '/pages-settlement/payment/register',
    as: '02',
    fill: {
      结算单: [`${PEARS} · 2,520.00 · 明珂鲜果`],
      支付方式: ['银行转账'],
      回单编号: 'YH20260012',
      说明: '尾款',
    },
    tap: ['确认登记'],
    look: (market) =>
      ownCharge(market, '100201', PEARS).receipts.map(({ evidenceNo, payMode, remark }) => [
        evidenceNo,
        payMode,
        remark,
      ]),
    result: [
      [resolveDates('HD{-6}012', new Date()), 'ONLINE', undefined],
      ['YH20260012', 'BANK', '尾款'],
    ],
  },
]

export const routes = new Hono<Demo>()

routes.get('/app/settlement/payment/list', (c) => {
  const { market } = c.var
  const { tenantCode } = signedIn(c)
  // Leaves out receipts that another company registered on the same charge. `filter` and `map`
  // make new arrays, so `reverse` puts the newest first without touching the stored order.
  const rows = chargesOf(market, tenantCode).flatMap((charge) =>
    charge.receipts
      .filter((receipt) => receipt.tenantCode === tenantCode)
      .map((receipt): PaymentRegistration => {
        const row = chargeRow(market, charge, { tenantCode, url: c.req.url, receipt })
        return { ...row, payMode: receipt.payMode }
      })
      .reverse(),
  )
  return ok(c, { list: rows })
})

routes.post('/app/settlement/payment/register', async (c) => {
  const tenantCode = ownCompany(c)
  const { chargeNo, evidenceNo, evidenceUrl, payMode, remark } = await c.req.json<NewPaymentRegistration>()
  const { receipts } = ownCharge(c.var.market, tenantCode, chargeNo)
  if (!evidenceNo && !evidenceUrl) refuse('请填写回单编号或上传回单')
  // Looks at the receipts of both parties, but only on this charge. A receipt with just an
  // uploaded file has no number to compare.
  if (evidenceNo && receipts.some((receipt) => receipt.evidenceNo === evidenceNo)) refuse('该回单已登记')
  receipts.push({ evidenceNo, evidenceUrl, isOwn: false, payMode, tenantCode, remark })
  return ok(c, null)
})
