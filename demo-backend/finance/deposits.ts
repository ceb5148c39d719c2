import { Hono } from 'hono'
import type { DepositRecord } from '@/api/finance-support'
import type { Tour } from '../app'
import { ok } from '../envelope'
import { perMarket } from '../market'
import { signedIn, type Demo } from '../session'
import { auctionDeposits, holdsDeposits } from '../trade/bidding'

export const TOUR: Tour[] = [
  { url: '/pages-finance/deposit/index', as: '06' },
  { url: '/pages-finance/deposit/index', as: '12', note: '没有企业' },
]

type Deposit = DepositRecord & { tenants: string[]; createTime: string }

const deposits = perMarket((): Deposit[] => [
  {
    tenants: ['100103', '100201'],
    depositId: 8801,
    sellerStatus: '20',
    buyerStatus: '20',
    sellerDeliveryAmount: 500,
    buyerGoodsAmount: 252,
    settleNo: 'BZ{-6}001',
    createTime: '-7d 10:15',
  },
  {
    tenants: ['100103', '100202'],
    depositId: 8802,
    sellerStatus: '20',
    buyerStatus: '10',
    sellerDeliveryAmount: 1000,
    buyerGoodsAmount: 1675,
    createTime: '-1d 16:40',
  },
  {
    tenants: ['100104', '100204'],
    depositId: 8803,
    sellerStatus: '20',
    sellerDeliveryAmount: 3000,
    createTime: '-3d 09:20',
  },
])

function depositOf({ auction, tenantCode, amount, createTime }: ReturnType<typeof auctionDeposits>[number]): Deposit {
  const status = holdsDeposits(auction) ? '10' : '20'
  return {
    tenants: [auction.tenantCode, tenantCode],
    depositId: `${auction.bidNo}-${tenantCode}`,
    ...(auction.bidMode === 2
      ? { sellerStatus: status, sellerDeliveryAmount: amount }
      : { buyerStatus: status, buyerGoodsAmount: amount }),
    createTime,
  }
}

export const routes = new Hono<Demo>()

routes.get('/app/finance/support/deposit/list', (c) => {
  const { tenantCode } = signedIn(c)
  const { market } = c.var
  const own = [...deposits(market), ...auctionDeposits(market).map(depositOf)]
    .filter(({ tenants }) => tenants.includes(tenantCode))
    .sort((a, b) => b.createTime.localeCompare(a.createTime))
  return ok(c, { list: own.map(({ tenants: _, ...row }) => row) })
})
