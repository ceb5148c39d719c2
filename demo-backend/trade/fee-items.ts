import { Hono } from 'hono'
import type { FeeItem } from '@/api/catalogue'
import { ok, refuse } from '../envelope'
import { type Market, perMarket, isSameId } from '../market'
import { signedIn, type Demo } from '../session'

interface OwnFeeItem extends FeeItem {
  /** The company that has added the item. Undefined for items that all companies can use. */
  tenantCode?: string
}

const feeItems = perMarket((): OwnFeeItem[] => [
  { dictCode: 'FREIGHT', dictLabel: '运费', platform: true },
  { dictCode: 'TOLL', dictLabel: '高速费', platform: true },
  { dictCode: 'LOADING', dictLabel: '装卸费', platform: true },
  { dictCode: 'PACKAGING', dictLabel: '包装费', platform: true },
  { dictCode: '9301', dictLabel: '过磅费', platform: false, tenantCode: '100201' },
])

export function feeNameOf(market: Market, feeItemId: unknown): string | undefined {
  return feeItems(market).find(({ dictCode }) => isSameId(dictCode, feeItemId))?.dictLabel
}

export const routes = new Hono<Demo>()

routes.get('/app/trade/fee-item/list', (c) => {
  const { tenantCode } = signedIn(c)
  const { keyword = '' } = c.req.query()
  const found = feeItems(c.var.market).filter((item) => item.platform || item.tenantCode === tenantCode)
  return ok<FeeItem[]>(
    c,
    found.filter(({ dictLabel }) => dictLabel.includes(keyword)),
  )
})

routes.post('/app/trade/fee-item/resolve', (c) => {
  const { market } = c.var
  const { tenantCode } = signedIn(c)
  const dictLabel = c.req.query('label')?.trim() || refuse('请输入项目名称')
  const existing = feeItems(market).find(
    (item) => item.dictLabel === dictLabel && (item.platform || item.tenantCode === tenantCode),
  )
  if (existing) return ok<FeeItem>(c, existing)
  const item = { dictCode: String(market.nextId()), dictLabel, platform: false, tenantCode }
  feeItems(market).push(item)
  return ok<FeeItem>(c, item)
})
