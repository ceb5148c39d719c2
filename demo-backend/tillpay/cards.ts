/*
 * Manages the bank card of a member and offers the regions for choosing a branch. A card number
 * goes through `recognize` to find its bank; `readCard` checks the whole input and builds the
 * record, and the routes then add it or put it in place of the former one. Cards are stored in the
 * `Member` itself, so binding one also moves the registration to its next step. The region routes
 * go down a tree, from provinces to cities to districts.
 */
import { Hono, type Context } from 'hono'
import type { BankArea, BankCardInput, BankCardItem, BankCardRecognition, BankDistrict } from '@/api/tillpay-cards'
import type { Tour, Write } from '../app'
import { BANKS } from '../common/lookups'
import { datedNumber } from '../dates'
import { ok, refuse } from '../envelope'
import { isSameId, type Market } from '../market'
import type { Demo } from '../session'
import { type Member, memberOf, phoneOf, signedInMember, statusOf } from './members'

export const TOUR: Tour[] = [
  { url: '/pages-tillpay/onboarding/bank', as: '31' },
  { url: '/pages-tillpay/onboarding/bank', as: '35', note: '已绑定' },
  { url: '/pages-tillpay/onboarding/bank?mode=manage', as: '03' },
  { url: '/pages-tillpay/onboarding/bank?mode=manage', as: '31', note: '未绑定' },
  { url: '/pages-tillpay/onboarding/bank?mode=manage&edit=1', as: '04', note: '更换' },
  { url: '/pages-tillpay/bank/detail?partnerCardId=KP9503', as: '03' },
  { url: '/pages-tillpay/bank/detail', as: '03', note: '缺少编号' },
]

/**
 * Takes the user first and the market later, because `look` is called with the market alone.
 */
const numbersOf = (userId: number) => (market: Market) => memberOf(market, userId)!.cards.map(({ cardNo }) => cardNo)

/**
 * The second result holds a single number: a new card replaces the old one and isn't added to it.
 */
export const WRITES: Write[] = [
  {
    url: '/pages-tillpay/onboarding/bank',
    as: '31',
    secrets: { 银行卡账号: '6211880000000000131' },
    tap: ['下一步'],
    look: numbersOf(131),
    result: ['6211880000000000131'],
  },
  {
    url: '/pages-tillpay/onboarding/bank?mode=manage&edit=1',
    as: '04',
    secrets: { 银行卡账号: '6212880000000000104' },
    tap: ['确认换卡'],
    look: numbersOf(104),
    result: ['6212880000000000104'],
  },
]

/** Cards of the first bank begin with 6210 or 9550, those of the second with 6211 or 9551, and so on. */
function recognize(cardNo: string): BankCardRecognition {
  // 6211880000000000131 gives start "621" and digit "1", so `BANKS[1]` and the code FYW1. If
  // nothing matches, `digit` is undefined, `Number` makes it NaN, and no bank is found.
  const [, start, digit] = /^(621|955)(\d)/.exec(cardNo) ?? []
  const bank = BANKS[Number(digit)]
  // Also covers a digit for which the list has no bank.
  if (!bank) return {}
  return { bankCode: `FYW${digit}`, bankName: bank.dictLabel, is62Prefix: start === '621' }
}

/**
 * Checks the input and returns a record without storing it, so a refused card leaves the member
 * unchanged. Name and identity number come from the member and not from the request.
 */
async function readCard(c: Context<Demo>, { realName, idCard }: Member, market: Market, phone: string) {
  const card = await c.req.json<BankCardInput>()
  const { bankCode, is62Prefix } = recognize(card.cardNo)
  // Two conditions: 16 to 19 digits, and a bank code equal to the one worked out from the number
  // itself.
  if (!/^\d{16,19}$/.test(card.cardNo) || bankCode !== card.bankCode) refuse('银行卡信息有误，请核对卡号')
  // Only cards that begin with 621 can do without the region of the branch.
  if (!is62Prefix && !card.provinceCodeId) refuse('请补充开户地区')
  // The member's own phone number stands in only if `bankPhone` is missing; an empty text is kept.
  const { cardNo, bankName, branch, province, city, district, bankPhone = phone } = card
  const id = market.nextId()
  return {
    partnerCardId: `KP${id}`,
    cardCode: datedNumber('BK', id),
    cardNo,
    bankName,
    branch,
    cardHolderName: realName,
    province,
    city,
    district,
    bankPhone,
    idCard,
  }
}

/**
 * Searches the cards of this member only, so the id of somebody else's card is refused like an
 * unknown one.
 */
function findCard({ cards }: Member, id: unknown) {
  return cards.find(({ partnerCardId }) => isSameId(partnerCardId, id)) ?? refuse('银行卡不存在')
}

export const routes = new Hono<Demo>()

routes.post('/app/tillpay/bank/recognize', async (c) => {
  signedInMember(c)
  const { cardNo } = await c.req.json<{ cardNo: string }>()
  return ok(c, recognize(cardNo))
})

routes.get('/app/tillpay/bank/cards', (c) => {
  const { cards } = signedInMember(c)
  const rows = cards.map(({ partnerCardId, bankName, cardNo, branch }) => {
    // Shows the first and last four digits: 6211880000000000131 becomes 6211\*\*\*\*\*\*\*\*0131.
    // There are eight stars whatever the length.
    return { partnerCardId, bankName, branch, cardNo: `${cardNo.slice(0, 4)}********${cardNo.slice(-4)}` }
  })
  return ok<BankCardItem[]>(c, rows)
})

routes.get('/app/tillpay/bank/cards/:id/detail', (c) => ok(c, findCard(signedInMember(c), c.req.param('id'))))

routes.post('/app/tillpay/bank/cards', async (c) => {
  const { market } = c.var
  const member = signedInMember(c)
  if (!member.isVerified) refuse('请先完成实名认证')
  // A member who already has a card replaces it with the PUT route below.
  if (member.cards.length) refuse('您已绑定收款银行卡')
  member.cards.push(await readCard(c, member, market, phoneOf(market, member)))
  // The first card changes the next step, so the app gets the new status right away.
  return ok(c, statusOf(market, member))
})

routes.put('/app/tillpay/bank/cards/:id', async (c) => {
  const { market } = c.var
  const member = signedInMember(c)
  // An unknown card is refused before the new one is read. The new record has its own id, so the
  // former id finds nothing afterwards.
  const former = findCard(member, c.req.param('id'))
  member.cards[member.cards.indexOf(former)] = await readCard(c, member, market, phoneOf(market, member))
  return ok(c, null)
})

// ---- regions of bank branches

routes.get('/app/tillpay/bank/provinces', (c) => ok(c, areasBelow(c.var.market)))
routes.get('/app/tillpay/bank/cities', (c) => ok(c, areasBelow(c.var.market, c.req.query('provinceCode'))))

routes.get('/app/tillpay/bank/districts', (c) => {
  const cityCode = c.req.query('cityCode')
  const districts = regionsBelow(c.var.market, cityCode).map(({ regionId: id, regionName: name }) => {
    // The first four digits of the city's code: 130600 gives 1306.
    return { id, name, bankCityCode: cityCode?.slice(0, 4) }
  })
  return ok<BankDistrict[]>(c, districts)
})

/**
 * `code` is the region's `zipCode`, which the app sends back to ask for the level below.
 */
function areasBelow(market: Market, code?: string): BankArea[] {
  return regionsBelow(market, code).map(({ zipCode, regionName }) => ({ code: zipCode, name: regionName }))
}

/**
 * Without a code, the parent is 0, which gives the provinces. An unknown code leaves `parentId`
 * undefined, so it doesn't fall back to the provinces.
 */
function regionsBelow({ regions }: Market, code?: string) {
  const parentId = code ? regions.find(({ zipCode }) => zipCode === code)?.regionId : 0
  return regions.filter((region) => region.parentId === parentId)
}
