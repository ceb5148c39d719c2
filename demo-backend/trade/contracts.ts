import { Hono, type Context } from 'hono'
import type { ContractParty, ContractSection, ContractSignRecord, OrderContract } from '@/api/contracts'
import type { OrderView } from '@/api/orders'
import type { SignSubmission } from '@/api/signing'
import { payTimingText, deliveryText } from '@/components/trade/order-texts'
import type { Id } from '@/core/format/id'
import { formatYuan } from '@/core/format/numbers'
import { ORDER_SOURCE } from '@/domain/trade-const'
import { checkSignature } from '../accounts/signing'
import type { Tour, Write } from '../app'
import { timeText } from '../dates'
import { ok, refuse } from '../envelope'
import { fingerprint } from '../fingerprint'
import { companyOf, perMarket, type Market } from '../market'
import { pdfOf } from '../pdf'
import { signedIn, type Demo } from '../session'
import { agreementContractOf } from './agreement-contracts'
import { stepsOf } from './order-steps'
import { tenantCodeOf, type DemoOrder, applyStep, isDeal, ownOrder } from './orders'

const ROLES: Readonly<Record<OrderView, string>> = { buy: 'A', sell: 'B' }

/**
 * The signatures of each contract, by the id of the order. Both sides have signed the sample contracts of goods that
 * were sent. Deals at the stall need no signature.
 */
const signatures = perMarket(
  (market) =>
    new Map(
      market.orders
        .filter(({ deliveryTime, sourceType }) => deliveryTime && sourceType !== ORDER_SOURCE.STALL)
        .map((order) => [order.id, (['buy', 'sell'] as const).map((side) => seedSignature(market, order, side))]),
    ),
)

function seedSignature(market: Market, order: DemoOrder, side: OrderView): ContractSignRecord {
  const signerName = companyOf(market, tenantCodeOf(order, side))?.contactUserName
  return { partyRole: ROLES[side], signStatus: 1, signerName, signSourceText: '手机端', signTime: order.confirmTime }
}

export const TOUR: Tour[] = [
  { url: '/pages-trade/order/contract?id=4004&view=buy', as: '02', note: '待签署' },
  { url: '/pages-trade/order/contract?id=4011&view=sell', as: '01', note: '双方已签' },
  { url: '/pages-trade/order/contract?id=4021&view=sell', as: '01', note: '当面成交，免签' },
  { url: '/pages-trade/order/contract?id=4004', note: '未登录' },
]

export const WRITES: Write[] = [
  {
    url: '/pages-trade/order/contract?id=4004&view=buy',
    as: '02',
    open: '签署合同',
    secrets: { 身份核验: 'fyw123456' },
    tap: ['确认签署'],
    look: (market) => stepsOf(market, 4004),
    result: [4350, '签署合同', '确认成交', '提交订单'],
  },
]

export const routes = new Hono<Demo>()

routes.get('/app/trade/contract/detail', async (c) => ok(c, await contractOf(c)))

routes.post('/app/trade/contract/sign', async (c) => {
  const { market } = c.var
  const { orderId, view, ...submission } = await c.req.json<SignSubmission & { orderId: Id; view: OrderView }>()
  const { order, side } = ownOrder(c, orderId, view)
  const signed = signaturesOf(market, order)
  if (!isDeal(order)) refuse('订单已取消，合同不再签署')
  if (!isToSign(order) || hasSigned(signed, side)) refuse('您已签署过这份合同')
  const signature = { partyRole: ROLES[side], signStatus: 1, signSourceText: '手机端', signTime: timeText() }
  const record = { ...signature, ...checkSignature(c, submission, tenantCodeOf(order, side)), ipMask: '111.63.*.*' }
  applyStep(market, order, { side, person: signedIn(c).person }, { title: '签署合同' })
  signatures(market).set(order.id, [...signed, record])
  return ok(c, null)
})

routes.get('/app/trade/contract/pdf', async (c) => {
  const isAgreement = c.req.query('kind') === 'agreement'
  const { contractName, contractNo, sections, pdfReady } = await (isAgreement ? agreementContractOf(c) : contractOf(c))
  if (!pdfReady) refuse('双方签署后才能下载')
  const clauses = sections!.flatMap(({ no, title, body }) => [`${no}. ${title}`, ...(body ?? '').split('\n')])
  return c.body(pdfOf([contractName ?? '', `合同编号 ${contractNo}`, ...clauses]), 200, {
    'Content-Type': 'application/pdf',
  })
})

function signaturesOf(market: Market, order: DemoOrder): ContractSignRecord[] {
  return signatures(market).get(order.id) ?? []
}

function hasSigned(signed: readonly ContractSignRecord[], side: OrderView): boolean {
  return signed.some(({ partyRole }) => partyRole === ROLES[side])
}

function isToSign(order: DemoOrder): boolean {
  return order.sourceType !== ORDER_SOURCE.STALL && isDeal(order)
}

async function contractOf(c: Context<Demo>): Promise<OrderContract> {
  const { market } = c.var
  const { order, side } = ownOrder(c, c.req.query('id'), c.req.query('view'))
  if (order.status === 1) refuse('订单成交后生成合同')
  const signed = signaturesOf(market, order)
  const needsSigning = order.sourceType !== ORDER_SOURCE.STALL
  const isValid = !needsSigning || signed.length === 2
  const sections = sectionsOf(market, order)
  const last = signed.map(({ signTime = '' }) => signTime).sort()[1]
  return {
    contractName: '农产品购销合同',
    statusText: !isDeal(order) ? '已作废' : isValid ? '已生效' : '待签署',
    contractNo: order.bizNo.replace('DD', 'HT'),
    orderNo: order.bizNo,
    contractAmount: order.amount,
    effectiveDateText: isValid ? (last ?? order.confirmTime)?.slice(0, 10) : undefined,
    esignStatusText: needsSigning ? `${signed.length}/2 方已签署` : undefined,
    signRequired: needsSigning ? 1 : 0,
    signRequiredText: needsSigning ? '双方电子签署' : '免签生效',
    signedTimeText: last,
    formationText: `本合同由订单 ${order.bizNo} 于 ${order.confirmTime} 成交时自动生成。`,
    myRole: side,
    buyer: partyOf(market, order, 'buy'),
    seller: partyOf(market, order, 'sell'),
    signRecords: signed,
    hashShort: await fingerprint(JSON.stringify(sections)),
    sections,
    canSign: isToSign(order) && !hasSigned(signed, side),
    mySigned: hasSigned(signed, side),
    pdfReady: isValid,
  }
}

function partyOf(market: Market, order: DemoOrder, side: OrderView): ContractParty {
  const company = companyOf(market, tenantCodeOf(order, side))
  if (!company) return { name: order.buyerName, phone: order.buyerPhone }
  return { name: company.companyName, contact: company.contactUserName, phone: company.contactPhone }
}

function sectionsOf(market: Market, order: DemoOrder): ContractSection[] {
  const { items, goodsAmount, freightAmount, amount, deliveryAddr, payTiming, invoiceIncluded } = order
  const goods = items.map((line) => {
    const { variety, spec, quantity, unit, unitPrice, amount: costs } = line
    return `${variety}，${spec}，${quantity}${unit} × ${formatYuan(unitPrice)}/${unit} = ${formatYuan(costs)}`
  })
  const clauses: Record<string, string> = {
    标的物: goods.join('\n'),
    质量标准: '按商品描述的等级与规格，符合食用农产品安全标准。',
    包装: '包装应适合运输，随货附合格证。',
    价款: `货款 ${formatYuan(goodsAmount)}，运费及杂费 ${formatYuan(freightAmount)}，合计 ${formatYuan(amount)}。`,
    交付方式: `${deliveryText(order.deliveryType)}，${deliveryAddr || '卖方档口'}。`,
    交付时间: order.receiveTimeNote || '由双方在订单中约定。',
    验收: '买方收货时当场清点、验看，有异议的当日提出。',
    付款: `${payTimingText(payTiming)}，价格${invoiceIncluded ? '含票' : '不含票'}。`,
    风险转移: '货物的风险自买方签收时转移。',
    违约责任: '一方违约的，赔偿对方因此受到的直接损失。',
    不可抗力: '因不可抗力不能履行的，应及时通知对方并提供证明。',
    争议解决: '双方协商解决；协商不成的，由市场调解。',
    合同生效: '自双方电子签署之日起生效。',
  }
  const numbered = Object.entries(clauses).map(([title, body], index) => ({ no: index + 1, title, body }))
  const names = [partyOf(market, order, 'buy').name, partyOf(market, order, 'sell').name]
  return [...numbered, { no: 99, title: '签署', body: `甲方：${names[0]}\n乙方：${names[1]}` }]
}
