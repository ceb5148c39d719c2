/*
 * Serves the lists that a user picks from in forms, such as banks, units, categories, tags and
 * certificate types. Some are constants, others come from the market of the request. Certificate
 * types are the one list here that can grow: the resolve route adds to it, and `knownCertTypes`
 * decides which of its types a company gets to see.
 */
import { Hono } from 'hono'
import type { CertType } from '@/api/catalogue'
import { ok, refuse } from '../envelope'
import { perMarket, isSameId, type Market } from '../market'
import { signedIn, type Demo } from '../session'

export const BANKS = [
  { dictLabel: '丰屿湾农商银行' },
  { dictLabel: '冀中惠民银行' },
  { dictLabel: '保定城乡银行' },
  { dictLabel: '燕南商业银行' },
  { dictLabel: '北屿村镇银行' },
  { dictLabel: '津冀合作银行' },
]

interface OwnCertType extends CertType {
  /** The company that has added this type. No other company can use it. Undefined for types that everybody can use. */
  tenantCode?: string
}

const certTypes = perMarket((): OwnCertType[] => [
  { dictValue: '1', dictLabel: '产地证明' },
  { dictValue: '2', dictLabel: '检测报告' },
  { dictValue: '3', dictLabel: '绿色食品证书' },
  { dictValue: '4', dictLabel: '有机产品认证' },
  { dictValue: '5', dictLabel: '动植物检疫证明' },
])

/**
 * Ids follow the position, from 1 for 产地直发 to 5 for 冷链运输. A tag inserted in the middle would
 * renumber those after it.
 */
const PRODUCT_TAGS = ['产地直发', '当天采摘', '支持验货', '可开发票', '冷链运输'].map((tagName, index) => ({
  tagId: index + 1,
  tagName,
}))

export const routes = new Hono<Demo>()

routes.get('/app/dict/public/bank_name', (c) => ok(c, BANKS))
routes.get('/app/market/stalls', (c) => ok(c, c.var.market.stalls))
routes.get('/app/trade/unit/list', (c) => ok(c, c.var.market.units))
routes.get('/app/trade/category/tree', (c) => ok(c, c.var.market.categories))

routes.get('/app/trade/tag/list', (c) => ok(c, PRODUCT_TAGS))

routes.get('/app/trade/category/grade/list', (c) => {
  const variety = c.var.market.varieties.find(({ categoryId }) => isSameId(categoryId, c.req.query('categoryId')))
  // An unknown category gives an empty list, not a refusal.
  return ok(c, variety?.grades.map((gradeName) => ({ gradeName })) ?? [])
})

// ---- certificates

routes.get('/app/trade/cert-type/list', (c) =>
  ok<CertType[]>(c, knownCertTypes(c.var.market, c.var.session?.tenantCode)),
)

routes.post('/app/trade/cert-type/resolve', (c) => {
  const { market } = c.var
  const { tenantCode } = signedIn(c)
  // A label of nothing but spaces is refused like a missing one.
  const dictLabel = c.req.query('label')?.trim() || refuse('请输入资质类型名称')
  let type = knownCertTypes(market, tenantCode).find((one) => one.dictLabel === dictLabel)
  // Runs only if the company knows no type with this label, so sending the same label twice
  // returns the same type. The `tenantCode` keeps the new type private to the company.
  if (!type) certTypes(market).push((type = { dictValue: String(market.nextId()), dictLabel, tenantCode }))
  return ok(c, { value: type.dictValue, label: type.dictLabel })
})

function knownCertTypes(market: Market, viewer?: string): OwnCertType[] {
  // A guest has no `viewer`, and so gets just the shared types.
  return certTypes(market).filter(({ tenantCode }) => !tenantCode || tenantCode === viewer)
}

/**
 * Searches the types of all companies, so that a company's own type also has a name when somebody
 * else views the certificate. Undefined if no type matches.
 */
export function certTypeName(market: Market, certType: unknown): string | undefined {
  return certTypes(market).find(({ dictValue }) => isSameId(dictValue, certType))?.dictLabel
}
