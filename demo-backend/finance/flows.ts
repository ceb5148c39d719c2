import { Hono } from 'hono'
import type { NewWarrantFlowRequest, WarrantFlowEvent, WarrantFlowRequest } from '@/api/finance'
import type { Tour, Write } from '../app'
import { datedNumber, resolveDates, timeText } from '../dates'
import { ok, refuse } from '../envelope'
import { perMarket, type Market } from '../market'
import { scheduleSteps } from '../scheduled-steps'
import type { Demo } from '../session'
import { okOwn, ownCompany, viewedCompany, isOfficer, notifyCompany } from './access'
import {
  warrantBatch,
  issueOf,
  plansOf,
  type Pledge,
  pledgedGoods,
  pledgesOf,
  releasesOf,
  repaymentsOf,
  type Warrant,
} from './loans'

const PEARS = resolveDates('CD{-69}502', new Date())

export const TOUR: Tour[] = [
  { url: '/pages-finance/flow/index', as: '06' },
  { url: `/pages-finance/flow/index?warrantNo=${PEARS}`, as: '06' },
  { url: '/pages-finance/flow/index', as: '02', note: '没有仓单' },
  { url: '/pages-finance/warrant/request', as: '06' },
  { url: '/pages-finance/warrant/request', as: '02', note: '没有仓单' },
]

export const WRITES: Write[] = [
  {
    url: '/pages-finance/warrant/request',
    as: '06',
    fill: {
      仓单: [`${PEARS} · 皇冠梨`],
      申请类型: ['转让'],
      '对方/接收方': '塘汐果蔬',
      价格: '1000.1',
      说明: '货款抵付',
    },
    tap: ['提交申请'],
    look(market) {
      const { warrantNo, requestType, targetName, quantity, price, reason } = requests(market).at(-1)!
      return [warrantNo, requestType, targetName, quantity, price, reason, requests(market).length]
    },
    result: [PEARS, 'TRANSFER', '塘汐果蔬', '', '1000.1', '货款抵付', 3],
  },
]

type Request = WarrantFlowRequest & NewWarrantFlowRequest & { tenantCode: string; createTime: string }

const requests = perMarket(({ warrants }): Request[] => {
  const { tenantCode, warrantNo } = warrants.find(({ warrantId }) => warrantId === 6502)!
  const common = { tenantCode, warrantNo, price: '' }
  return [
    {
      ...common,
      requestNo: 'LZ{-20}001',
      requestType: 'ENDORSE',
      targetName: '塘汐果蔬',
      quantity: '',
      reason: '货款抵付',
      status: 90,
      createTime: '-20d 10:12',
      handleRemark: '背书需整张仓单，请先与对方签订协议',
    },
    {
      ...common,
      requestNo: 'LZ{-12}002',
      requestType: 'SPLIT',
      targetName: '',
      quantity: '15000',
      reason: '分两次出货',
      status: 30,
      createTime: '-12d 09:30',
      handleRemark: '已登记分批出货',
    },
  ]
})

type Event = WarrantFlowEvent & { type: string; time: string; warrantNo: string }

/** The events of a company's warrants, latest first. */
export function flowsOf(market: Market, tenantCode: string): Event[] {
  const own = market.warrants.filter((warrant) => tenantCode && warrant.tenantCode === tenantCode)
  return [
    ...own.flatMap((warrant) => issueEvents(market, warrant)),
    ...pledgesOf(market, tenantCode).flatMap((pledge) => pledgeEvents(market, pledge)),
    ...requests(market)
      .filter((request) => request.tenantCode === tenantCode && request.status === 30)
      .map((request) => requestEvent(request)),
  ]
    .sort((a, b) => b.time.localeCompare(a.time))
    .map((event) => ({ ...event, time: event.time.slice(0, 16) }))
}

function issueEvents(market: Market, warrant: Warrant): Event[] {
  const { warrantNo, unitName, bizStatus } = warrant
  const { quantity, time } = issueOf(market, warrant)
  const about = {
    type: 'STATUS',
    warrantNo,
    refNo: warrantNo,
    subject: `${warrantBatch(market, warrant).cargoName} ${quantity}${unitName}`,
    operator: '丰屿湾市场',
    time,
  }
  const isConfirmed = bizStatus > 20
  return [
    ...(isConfirmed ? [{ ...about, title: '仓单确权', fromStatus: 20, toStatus: 30 }] : []),
    { ...about, title: '仓单生成', fromStatus: 10, toStatus: 20 },
  ]
}

function pledgeEvents(market: Market, pledge: Pledge): Event[] {
  const { institutionName, registerTime, pledgeNo, status, createTime } = pledge
  const { warrantNo, cargoName: subject } = pledgedGoods(market, pledge)
  const about = { warrantNo, subject, operator: institutionName }
  const change = { ...about, type: 'STATUS', refNo: warrantNo }
  const isRefused = status === 99
  return [
    ...(isRefused
      ? []
      : [
          {
            ...change,
            title: registerTime ? '质押登记' : '质押申请',
            fromStatus: 30,
            toStatus: 40,
            desc: `质押单 ${pledgeNo}`,
            time: registerTime ?? createTime,
          },
        ]),
    ...plansOf(market, pledge).flatMap((plan) =>
      repaymentsOf(market, plan)
        .filter((repayment) => repayment.status === '30')
        .map(({ recordNo, amount, payTime }) => {
          return { ...about, type: 'REPAY', refNo: recordNo, title: `第 ${plan.period} 期还款`, amount, time: payTime }
        }),
    ),
    ...releasesOf(market, pledge)
      .filter(({ releaseTime }) => releaseTime)
      .map(({ releaseNo, releaseTime }) => {
        return {
          ...change,
          title: '解除质押',
          fromStatus: 40,
          toStatus: 60,
          desc: `解押单 ${releaseNo}`,
          time: releaseTime!,
        }
      }),
  ]
}

/** Requests that the app lists under another type: mergers are listed with splits, as 拆分合并. */
const EVENT_TYPES: Readonly<Record<string, string>> = { MERGE: 'SPLIT' }
const TITLES: Readonly<Record<string, string>> = {
  ENDORSE: '仓单背书',
  TRANSFER: '货权转让',
  SPLIT: '仓单拆分',
  MERGE: '仓单合并',
}

function requestEvent({ requestType, requestNo, warrantNo, targetName, reason, price, createTime }: Request): Event {
  return {
    type: EVENT_TYPES[requestType] ?? requestType,
    warrantNo,
    refNo: requestNo,
    title: TITLES[requestType],
    subject: targetName || warrantNo,
    desc: reason,
    amount: Number(price) || undefined,
    time: createTime,
    status: requestType === 'TRANSFER' ? 60 : 1,
    operator: '丰屿湾市场',
  }
}

export const routes = new Hono<Demo>()

/** Answers with the events of warrants. With a `warrantNo`, finance officers get those of any company's warrant. */
routes.get('/app/finance/flows', (c) => {
  const { market } = c.var
  const { type, warrantNo } = c.req.query()
  const warrant = market.warrants.find((one) => one.warrantNo === warrantNo)
  const events = flowsOf(market, warrant && isOfficer(c) ? warrant.tenantCode : viewedCompany(c))
  return ok(
    c,
    events.filter((event) => (!type || event.type === type) && (!warrantNo || event.warrantNo === warrantNo)),
  )
})

routes.get('/app/finance/warrant-request/list', (c) => okOwn(c, requests(c.var.market)))

/**
 * Requests a transfer, an endorsement, a split or a merger of warrants. The request is accepted automatically after a
 * minute. It goes no further than that, because both sides would have to sign at the market's office.
 */
routes.post('/app/finance/warrant-request', async (c) => {
  const { market } = c.var
  const tenantCode = ownCompany(c)
  const body = await c.req.json<NewWarrantFlowRequest>()
  const isChosen = (one: Warrant) => one.warrantNo === body.warrantNo && one.tenantCode === tenantCode
  const warrant = market.warrants.find(isChosen) ?? refuse('仓单不存在或不属于本企业')
  if (warrant.bizStatus === 40) refuse('仓单已质押，请先还款解押')
  const requestNo = datedNumber('LZ', market.nextId())
  const request: Request = { ...body, tenantCode, requestNo, status: 10, createTime: timeText() }
  requests(market).push(request)
  scheduleSteps(market, () => {
    Object.assign(request, { status: 20, handleRemark: '已受理，请双方带证件到服务大厅签字' })
    notifyCompany(market, tenantCode, {
      title: '仓单流转申请已受理',
      content: `申请单：${requestNo}\n${request.handleRemark}`,
      eventCode: 'finance.warrant.request.accepted',
      businessNo: requestNo,
    })
  })
  return ok(c, { requestNo })
})
