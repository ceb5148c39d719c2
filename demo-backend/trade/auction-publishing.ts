import { Hono } from 'hono'
import type { AuctionBody } from '@/api/auction-form'
import type { StartedAuction } from '@/api/auctions'
import type { Id } from '@/core/format/id'
import { parseTimeMs } from '@/core/format/server-clock'
import { publisherOf } from '../accounts/companies'
import type { Tour, Write } from '../app'
import { datedNumber } from '../dates'
import { ok, refuse } from '../envelope'
import { isSameId, type Market } from '../market'
import { signedIn, type Demo } from '../session'
import { type DemoAuction, ownAuction, STATUS } from './auctions'
import { draftTitles } from './drafts'
import { holdsGoods, takeGoods } from './stock'

const PUBLISH = '/pages-trade/auction/publish'

export const TOUR: Tour[] = [
  { url: PUBLISH },
  { url: `${PUBLISH}?mode=auction`, as: '01' },
  { url: `${PUBLISH}?mode=auction`, as: '03', note: '没有结算银行卡' },
  { url: `${PUBLISH}?mode=tender`, as: '02' },
  { url: `${PUBLISH}?mode=tender&id=3202`, as: '02', note: '还没开拍' },
  { url: `${PUBLISH}?mode=auction&id=3201`, as: '06', note: '正在竞价' },
  { url: `${PUBLISH}?mode=auction&fromId=3205`, as: '22', note: '再发一次' },
  { url: `${PUBLISH}?mode=auction&id=9`, as: '01', note: '没有这条' },
]

export const WRITES: Write[] = [
  {
    url: `${PUBLISH}?mode=auction`,
    as: '01',
    fill: {
      商品名称: '带泥油麦菜 整车',
      所属类目: ['蔬菜', '叶菜类', '油麦菜', '确认'],
      挂牌总量: '6000',
      起拍价: '1.8',
      最小加价幅度: '0.05',
    },
    tap: ['发布竞拍'],
    look: ({ auctions }) =>
      auctions.flatMap(({ productName, quantity, unit, startPrice }) =>
        productName === '带泥油麦菜 整车' ? `${quantity}${unit} ${startPrice}` : [],
      ),
    result: ['6000斤 1.8'],
  },
  {
    url: `${PUBLISH}?mode=tender&id=3202`,
    as: '02',
    fill: { 最高限价: '0.6' },
    tap: ['保存并重新提交'],
    look: ({ auctions }) => auctions.find(({ id }) => id === 3202)?.startPrice,
    result: 0.6,
  },
  {
    url: `${PUBLISH}?mode=tender`,
    as: '02',
    fill: { 商品名称: '节后大白菜' },
    tap: ['保存'],
    look: (market) => draftTitles(market, 102),
    result: ['节后大白菜'],
  },
]

export const routes = new Hono<Demo>()

routes.get('/app/trade/auction/starter/detail', (c) => {
  const auction = ownAuction(c.var.market, signedIn(c), c.req.query('id'))
  return ok<StartedAuction | null>(c, auction ? termsOf(auction) : null)
})

routes.post('/app/trade/auction/starter/create', async (c) => {
  const { market } = c.var
  const auction = await c.req.json<AuctionBody>()
  const tenantCode = publisherOf(signedIn(c), auction.tenantCode)
  const id = market.nextId()
  const bidNo = datedNumber('JP', id)
  const fields = fieldsOf(market, auction)
  reserveGoods(market, id, fields)
  market.auctions.push({ id, bidNo, tenantCode, bids: [], ...fields })
  return ok(c, id)
})

routes.put('/app/trade/auction/starter/update', async (c) => {
  const { market } = c.var
  const { bidId, ...terms } = await c.req.json<AuctionBody & { bidId: Id }>()
  const auction = ownAuction(market, signedIn(c), bidId) ?? refuse('竞价单不存在或无权查看')
  if (!mayChange(auction)) refuse('竞拍已经开始，不能再修改')
  const fields = fieldsOf(market, terms)
  reserveGoods(market, auction.id, fields)
  Object.assign(auction, fields)
  return ok(c, null)
})

function reserveGoods(market: Market, id: number, lot: ReturnType<typeof fieldsOf>): void {
  takeGoods(market, { id, items: holdsGoods(lot) ? [lot] : [] })
}

function mayChange({ statusKey }: Pick<DemoAuction, 'statusKey'>): boolean {
  return statusKey === 'pending'
}

function termsOf({ id, bids: _, ...auction }: DemoAuction): StartedAuction {
  return { ...auction, ...STATUS[auction.statusKey], bidId: id, canEdit: mayChange(auction) }
}

/** Turns the values of the form into an auction. Auctions need no review, and begin at their `startTime`. */
function fieldsOf({ units, varieties, listings }: Market, auction: AuctionBody) {
  const { categoryId } =
    varieties.find((variety) => isSameId(variety.categoryId, auction.categoryId)) ?? refuse('请选择所属类目')
  const unit = units.find(({ unitId }) => isSameId(unitId, auction.unitId)) ?? refuse('请选择计量单位')
  if (!(parseTimeMs(auction.endTime) > Math.max(parseTimeMs(auction.startTime), Date.now()))) {
    refuse('截止时间必须晚于开始时间')
  }
  return {
    bidMode: auction.bidMode,
    statusKey: 'pending',
    bidStatus: 1,
    productId: listings.find(({ id }) => isSameId(id, auction.productId))?.id,
    productName: auction.productName,
    categoryId,
    grade: auction.grade ?? '',
    specText: auction.specText ?? '',
    originText: auction.originText ?? undefined,
    deliveryAddr: auction.deliveryAddrText ?? undefined,
    deliveryTime: auction.deliveryTimeText ?? undefined,
    quantity: auction.quantity,
    unitId: unit.unitId,
    unit: unit.unitName,
    unitRatio: auction.unitRatio,
    startPrice: auction.startPrice,
    stepPrice: auction.stepPrice,
    ceilPrice: auction.ceilPrice,
    depositRequired: auction.depositRequired,
    depositAmount: auction.depositAmount ?? 0,
    depositRule: auction.depositRule ?? undefined,
    breachForfeit: auction.breachForfeit,
    startTime: auction.startTime,
    endTime: auction.endTime,
    extendRule: auction.extendRule,
    delayThresholdSec: auction.delayThresholdSec,
    delayDurationSec: auction.delayDurationSec,
    maxDelaySec: auction.maxDelaySec,
    forbidLeaderRebid: auction.forbidLeaderRebid,
    remark: auction.remark ?? undefined,
  }
}
