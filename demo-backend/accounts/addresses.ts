/*
 * Keeps the address books of a market and serves them to the app. `bookOf` picks the book for the
 * session's user and company, and the routes change that stored array in place. Reads go through
 * `withRegionText`, which adds the region names to copies. Writes that set a default go through
 * `makeDefault`, which keeps at most one default for the usage it is called for.
 */
import { Hono, type Context } from 'hono'
import type { ShopAddress } from '@/api/addresses'
import type { Id } from '@/core/format/id'
import type { Tour, Write } from '../app'
import addresses from '../data/addresses.json'
import { ok, refuse } from '../envelope'
import { perMarket, isSameId, type Market } from '../market'
import { signedIn, type Demo } from '../session'

export const TOUR: Tour[] = [
  { url: '/pages-user/address/index' },
  { url: '/pages-user/address/index', as: '01' },
  { url: '/pages-user/address/index?usage=2', as: '02', note: '长地址' },
  { url: '/pages-user/address/index?usage=1', as: '02', note: '没有发货地址' },
  { url: '/pages-user/address/index?pick=1&usage=1&chan=logistics_ship_origin&id=1101', as: '01', note: '挑选' },
  { url: '/pages-user/address/edit' },
  { url: '/pages-user/address/edit?usage=2', as: '12', note: '新增' },
  { url: '/pages-user/address/edit?addressId=1101', as: '01', note: '市场内' },
  { url: '/pages-user/address/edit?addressId=1105', as: '02', note: '市场外' },
]

export const WRITES: Write[] = [
  {
    url: '/pages-user/address/edit?usage=2',
    as: '12',
    fill: {
      地址类型: ['门店'],
      所在地区: ['河北省', '保定市', '徐水区', '确认'],
      详细地址: '东关菜店',
      联系人: '周小棠',
      联系电话: '13800000012',
    },
    tap: ['保 存'],
    look: (market) => linesOf(market, '112 '),
    result: ['周小棠 东关菜店 默认'],
  },
  {
    url: '/pages-user/address/edit?addressId=1106',
    as: '02',
    fill: { 联系人: '高师傅（白班）' },
    tap: ['保 存'],
    look: (market) => linesOf(market, '102 100201')[1],
    result: '高师傅（白班） 第一中学食堂后门',
  },
  {
    url: '/pages-user/address/index?usage=2',
    as: '02',
    tap: ['设为默认'],
    look: (market) => linesOf(market, '102 100201')[1],
    result: '高师傅 第一中学食堂后门 默认',
  },
  {
    url: '/pages-user/address/index?usage=2',
    as: '02',
    tap: ['删除', '删除'],
    look: (market) => linesOf(market, '102 100201'),
    result: ['高师傅 第一中学食堂后门'],
  },
]

/** Address books, by user and company: "102 100201", or "112 " for a user without a company. */
const books = perMarket((): Record<string, ShopAddress[]> => addresses)

export const routes = new Hono<Demo>()

routes.get('/app/shop/address/list', (c) => {
  const usage = c.req.query('usage')
  // Without a `usage` the whole book is listed. `isSameId` does the comparison because the query
  // value is text, while the stored usage may be a number.
  const listed = bookOf(c).filter(({ addrUsage }) => !usage || isSameId(addrUsage, usage))
  return ok(c, listed.map(withRegionText(c.var.market)))
})

routes.get('/app/shop/address/default', (c) => {
  const usage = c.req.query('usage')
  const chosen = bookOf(c).filter(({ addrUsage, isDefault }) => isDefault === 1 && isSameId(addrUsage, usage))
  return ok(c, chosen.map(withRegionText(c.var.market))[0] ?? null)
})

routes.post('/app/shop/address', async (c) => {
  // The new id comes after the spread, so it replaces an `addressId` that the body may contain.
  const address: ShopAddress = { ...(await c.req.json()), addressId: c.var.market.nextId() }
  const book = bookOf(c)
  book.push(address)
  if (address.isDefault === 1) makeDefault(book, address)
  return ok(c, null)
})

routes.put('/app/shop/address', async (c) => {
  const changed = await c.req.json<ShopAddress>()
  const book = bookOf(c)
  // Fields that the body leaves out keep their stored values, and the object stays the same one in
  // the book, which `makeDefault` needs to recognise it.
  const address = Object.assign(find(book, changed.addressId), changed)
  if (address.isDefault === 1) makeDefault(book, address)
  return ok(c, null)
})

routes.put('/app/shop/address/:id/default', (c) => {
  const book = bookOf(c)
  makeDefault(book, find(book, c.req.param('id')))
  return ok(c, null)
})

routes.delete('/app/shop/address/:ids', (c) => {
  const book = bookOf(c)
  // `find` refuses an unknown id, so `indexOf` can't give -1, with which `splice` would remove the
  // last address. No other address becomes the default when the default one is deleted.
  for (const id of c.req.param('ids').split(',')) book.splice(book.indexOf(find(book, id)), 1)
  return ok(c, null)
})

function bookOf(c: Context<Demo>): ShopAddress[] {
  const { person, tenantCode } = signedIn(c)
  // An empty book is stored as soon as it is asked for. Otherwise an address pushed by the caller
  // would go into an array that nobody keeps.
  return (books(c.var.market)[bookName(person.userId, tenantCode)] ??= [])
}

/**
 * The space stays even without a company: user 112 gives "112 ", and the keys used in `WRITES`
 * depend on it.
 */
function bookName(userId: Id, tenantCode = ''): string {
  return `${userId} ${tenantCode}`
}

/** Called when a user gets their first company: it takes over the addresses that they have saved before. */
export function passAddresses(market: Market, userId: Id, tenantCode: string): void {
  const all = books(market)
  // The array itself is handed over, not a copy. A user who has saved nothing starts with an empty
  // book.
  all[bookName(userId, tenantCode)] = all[bookName(userId)] ?? []
}

function find(book: ShopAddress[], id: unknown): ShopAddress {
  return book.find(({ addressId }) => isSameId(addressId, id)) ?? refuse('地址不存在或已删除')
}

/** Makes an address the default one for loading goods (usage 1) or for receiving them (usage 2). */
function makeDefault(book: ShopAddress[], chosen: ShopAddress): void {
  // Addresses with another usage keep their flag. If a book has two addresses of usage 2 and one
  // of usage 1, choosing the second of usage 2 sets those two to 0 and 1, and the third is
  // untouched.
  const rivals = book.filter(({ addrUsage }) => addrUsage === chosen.addrUsage)
  for (const address of rivals) address.isDefault = address === chosen ? 1 : 0
}

function withRegionText({ regions }: Market) {
  // A missing or unknown code gives an empty string, so the joined text just gets shorter.
  const nameOf = (id?: string | null) => regions.find(({ regionId }) => isSameId(regionId, id))?.regionName ?? ''
  return (address: ShopAddress): ShopAddress => ({
    ...address,
    regionText: nameOf(address.provinceCode) + nameOf(address.cityCode) + nameOf(address.districtCode),
  })
}

function linesOf(market: Market, book: string): string[] {
  // Gives each address as one line for the checks in `WRITES`. Empty parts and the `false` of an
  // address that isn't the default are filtered out, so no stray spaces remain.
  const addresses = books(market)[book] ?? []
  return addresses.map(({ contactName, detailAddr, isDefault }) =>
    [contactName, detailAddr, isDefault === 1 && '默认'].filter(Boolean).join(' '),
  )
}
