/*
 * Tests the demo backend from outside, by sending requests and checking the answers. Each test
 * connects to a fresh market with `connectDemo`, mostly as one of the sample accounts, named by
 * the last digits of its phone number. `call` then sends requests with the stored session, unless
 * a test passes another token. Some tests also read or change the market directly, to learn what
 * no answer tells or to set up a state.
 */
import { describe, expect, it, vi } from 'vitest'
import { diyEntries, type EntryItem } from '@/components/diy/item'
import { toStringList } from '@/components/diy/visibility'
import { pathOf } from '@/routes'
import { connectDemo, lostAnswer } from '../tests/demo'
import { admit, applications } from './accounts/applications'
import { openPuzzles } from './accounts/captcha'
import { type Tour, TOUR } from './app'
import { MINE_ITEMS } from './designed/mine'
import { messages, staffOf, notify } from './messages/news'

/**
 * `token` replaces the stored session for one request, and `key` is the idempotency key of a
 * write.
 */
interface Call {
  method?: string
  body?: object
  token?: string
  key?: string
}

/** Sends a request with the stored session. Returns the whole answer, with its `code` and `msg`. */
async function call(path: string, { method, body, token = storedToken(), key }: Call = {}) {
  // The key header is left out entirely if no key is given.
  const headers = { Authorization: `Bearer ${token}`, ...(key && { 'Idempotency-Key': key }) }
  // A request with a body is a POST unless `method` says otherwise. A form is passed on as it is,
  // because `fetch` then sets the content type with its boundary. Without a body, `JSON.stringify`
  // gives undefined and nothing is sent.
  const response = await fetch(`/${path}`, {
    method: method ?? (body ? 'POST' : 'GET'),
    headers,
    body: body instanceof FormData ? body : JSON.stringify(body),
  })
  return response.json()
}

function storedToken(): string {
  // The token is stored as JSON. If there is none, the fallback parses to an empty text, so guests
  // send a header without a token.
  return JSON.parse(localStorage.getItem('token') ?? '""')
}

/**
 * The name of the field is a parameter because the upload routes expect different ones.
 */
function form(field: string): FormData {
  const body = new FormData()
  body.append(field, new File(['<svg/>'], '头像.svg', { type: 'image/svg+xml' }))
  return body
}

describe('signing in', () => {
  it('accepts a solved captcha for one sign-in by password', async () => {
    const { market } = connectDemo()
    const { uuid } = (await call('app/auth/code')).data
    // The solution isn't read from an answer but from the market's open puzzles.
    const x = openPuzzles(market).get(uuid)!
    // Is 3 off the exact position on purpose: a near hit has to be accepted too.
    const { captchaToken } = (await call('app/auth/captcha/verify', { body: { uuid, x: x + 3 } })).data
    const login = { grantType: 'password', username: '13800000001', password: 'fyw123456', captchaToken }

    const token = (await call('app/auth/login', { body: login })).data.access_token
    expect((await call('app/auth/profile', { token })).data.userInfo).toMatchObject({
      nickName: '秦家旺',
      avatar: 'http://localhost/people/man-1.svg',
    })
    // Sends the very same body again. The name and password are still right, so the refusal shows
    // that the captcha token was used up.
    expect((await call('app/auth/login', { body: login })).msg).toBe('请先完成安全验证')
  })

  it('requires a captcha for a second SMS code within a minute', async () => {
    connectDemo()
    const sms = 'app/auth/sms?phonenumber=13800000001&scene=login'
    expect((await call(sms, { method: 'POST' })).data).toEqual({ captchaRequired: false })
    expect((await call(sms, { method: 'POST' })).data).toEqual({ captchaRequired: true })
  })

  it('ends the session of a clerk whose sub-account is disabled, and refuses a new one', async () => {
    connectDemo('01')
    const login = { grantType: 'sms', phonenumber: '13800000061', smsCode: '123456' }
    // Returns the whole answer, since the test needs the token of one sign-in, the message of
    // another and the code of a third.
    const signIn = () => call('app/auth/login', { body: login })
    const token = (await signIn()).data.access_token
    // Sent with the stored session of the employer, while `token` above belongs to the clerk.
    const setStatus = (status: string) => call('app/subaccount/toggle', { body: { userId: 1351, status } })
    await setStatus('1')
    // The old token must stop working, and a new sign-in must fail with a message that tells the
    // reason.
    expect([(await call('app/auth/profile', { token })).code, (await signIn()).msg]).toEqual([
      401,
      '账号已停用，请联系你的企业',
    ])
    await setStatus('0')
    expect((await signIn()).code).toBe(200)
  })

  it('refuses the profile after signing out, but still answers requests of guests', async () => {
    connectDemo('01')
    await call('app/auth/logout', { method: 'POST' })
    // The token is still in the storage and is sent again, so the 401 shows that the session has
    // ended on the server.
    expect((await call('app/auth/profile')).code).toBe(401)
    expect((await call('app/home/bootstrap')).data).toMatchObject({ loggedIn: false, routes: [] })
  })
})

it('shows a new avatar in all answers, but not in other markets', async () => {
  connectDemo('01')
  const { imgUrl } = (await call('app/account/profile/avatar', { body: form('avatarfile') })).data
  expect((await call('app/auth/avatar')).data).toBe(imgUrl)

  // Connecting again gives a new market, in which the same account must have its sample picture.
  connectDemo('01')
  expect((await call('app/auth/avatar')).data).toBe('http://localhost/people/man-1.svg')
})

it('handles a write once if its idempotency key is sent again', async () => {
  const { once } = connectDemo('01')
  const upload = { body: form('file'), key: 'idem-1' }
  once('app/common/oss/upload', lostAnswer)
  // The sender sees a failure and can't know whether the file was stored, which is when a key is
  // sent again.
  await expect(call('app/common/oss/upload', upload)).rejects.toThrow()
  expect((await call('app/common/oss/upload', upload)).data.ossId).toBe('100001')
  // The ids show how many uploads were handled: the repeated key gets 100001, and only the new key
  // takes the next one.
  expect((await call('app/common/oss/upload', { ...upload, key: 'idem-2' })).data.ossId).toBe('100002')
})

it('accepts the idempotency key of a refused write again', async () => {
  const { market } = connectDemo('01')
  const request = { body: { productId: 2045 }, key: 'idem-3' }
  const listing = market.listings.find(({ id }) => id === 2045)!
  // Changes the listing in the market directly, so that the first attempt is refused and the
  // second one isn't.
  listing.status = 'offline'
  expect((await call('app/trade/cart/add', request)).msg).toBe('这批货已下架')
  listing.status = 'online'
  // If the refusal were remembered under the key, this would repeat it instead of adding the
  // goods.
  expect((await call('app/trade/cart/add', request)).code).toBe(200)
})

it('sends missing fields as null', async () => {
  connectDemo('01')
  const { list } = (await call('app/trade/product/page?keyword=荠菜')).data
  // JSON leaves out undefined fields, so the expected nulls prove that the server fills them in.
  // An empty list stays a list.
  expect(list).toEqual([expect.objectContaining({ id: 2045, cover: null, listPrice: null, tags: [] })])
  const { data: addresses } = await call('app/shop/address/list')
  expect(addresses.map(({ remark }: { remark: unknown }) => remark)).toEqual(['早上 6 点前装车，走东二门', null, null])
})

it('adds a new message to those that were there before', async () => {
  const { market } = connectDemo('01')
  const before = messages(market).length
  const to = staffOf(market, '100102')
  notify(market, { to, title: '有新报价', sourceModule: 'buy' })
  // Each recipient gets a message of their own, so the number grows by the length of `to`.
  expect(messages(market)).toHaveLength(before + to.length)
  // The newest message comes first. The account must be among the staff of company 100102 to see
  // it.
  const [latest] = (await call('app/message/page?readFlag=0')).data.list
  expect(latest).toMatchObject({ title: '有新报价', read: false, content: null })
})

it('gives every new company a unique code', () => {
  const { market } = connectDemo()
  const application = applications(market).find(({ applyId }) => applyId === 1011)!
  // Uses up all ids before 100101. That is the code of a sample company, so the new one must get another code.
  for (let id = 0; id < 100_100;) id = market.nextId()
  admit(market, application)
  const codes = market.companies.map(({ tenantCode }) => tenantCode)
  // A set drops duplicates, so its size is smaller if two companies share a code.
  expect(new Set(codes).size).toBe(codes.length)
})

it('unlocks a signing gesture at the announced time', async () => {
  connectDemo('06')
  const isLocked = async () => (await call('app/trade/sign/pattern/mine')).data.locked
  expect(await isLocked()).toBe(true)
  // The sample lock lasts 25 minutes. Only the clock is moved, by 26, and no request lifts the
  // lock.
  vi.setSystemTime(Date.now() + 26 * 60_000)
  expect(await isLocked()).toBe(false)
})

it('refuses most writes while the application of the user is under review', async () => {
  connectDemo('11')
  // The name could be changed by other accounts. The message has to mention the application, so
  // that an unrelated refusal doesn't pass.
  expect(await call('app/account/profile', { method: 'PUT', body: { nickName: '许' } })).toMatchObject({
    code: 500,
    msg: expect.stringMatching(/入驻.*审核中/),
  })
  expect((await call('app/auth/onboarding-status')).data).toMatchObject({ applyStatus: '0', subjectType: '2' })
  // Scanning and signing out are among the exceptions, and have to work although they are sent as
  // POST.
  expect((await call('app/scan/resolve', { body: { type: 'quality.test', code: '7201' } })).code).toBe(200)
  expect((await call('app/auth/logout', { method: 'POST' })).code).toBe(200)
})

it("switches the session to another company of the user, but not to somebody else's", async () => {
  connectDemo('01')
  const { token } = (await call('app/auth/org-switch', { body: { orgId: '100102' } })).data
  // The switch doesn't touch the stored session, so the new token has to be passed on by hand.
  expect((await call('app/auth/profile', { token })).data.userInfo.tenantCode).toBe('100102')
  expect((await call('app/auth/org-switch', { body: { orgId: '100103' } })).code).toBe(403)
})

it('passes the addresses and certificates of a user without a company on to their first company', async () => {
  connectDemo('12')
  // The address and the certificate are saved before there is any company to own them.
  await call('app/shop/address', { body: { addrUsage: 2, detailAddr: '东关菜店' } })
  await call('app/trade/merchant-cert', { body: { certName: '营业执照' } })
  await call('app/auth/addTenant', { body: { subjectType: '1', companyName: '周小棠', roleIds: [13] } })
  const [company] = (await call('app/auth/tenants')).data
  // The lists below are those of the session's company, so the test has to switch to the new one
  // first.
  const { token } = (await call('app/auth/org-switch', { body: { orgId: company.tenantCode } })).data
  expect((await call('app/shop/address/list', { token })).data).toMatchObject([{ detailAddr: '东关菜店' }])
  expect((await call('app/trade/merchant-cert/list', { token })).data).toMatchObject([{ certName: '营业执照' }])
})

// Account 01 can both buy and sell, 02 gets just the two buying pages, and 05 gets none. The order
// counts as well, because the lists are compared as a whole.
it.each([
  {
    as: '01',
    pages: ['purchase/publish', 'auction/publish?mode=tender', 'product/publish', 'auction/publish?mode=auction'],
  },
  { as: '02', pages: ['purchase/publish', 'auction/publish?mode=tender'] },
  { as: '05', pages: [] },
])('lets account $as publish on $pages', async ({ as, pages }) => {
  connectDemo(as)
  const routes: { routePath: string }[] = (await call('app/route/visible')).data
  const publishing = routes.map(({ routePath }) => routePath).filter((path) => path.startsWith('/pages-trade/'))
  expect(publishing).toEqual(pages.map((page) => `/pages-trade/${page}`))
})

it('lists each page of the menu in `TOUR` with an account that sees it in the menu', () => {
  const { people } = connectDemo().market
  // Finds the person by the end of the phone number, the same short form that `connectDemo` and
  // `TOUR` use. The `!` means that an account must exist for it.
  const rolesOf = (as = '') => people.find(({ phonenumber }) => phonenumber.endsWith(as))!.roles
  // An item can stand for several links. A link without roles of its own takes those of its item.
  const entries = MINE_ITEMS.flatMap((item) =>
    diyEntries(item as EntryItem).map(({ linkUrl = '', roles = item.roles }) => ({
      linkUrl,
      roles: toStringList(roles),
    })),
  )
  const unseen = entries.filter(({ linkUrl, roles }) => {
    // A tour without an account is a guest's and doesn't count. An entry without roles is open to
    // everybody, otherwise one shared role is enough.
    const isOffered = ({ as }: Tour) => as && (!roles.length || rolesOf(as).some((role) => roles.includes(role)))
    // Compares paths without their queries, so a tour of the same page with other parameters
    // counts.
    return !TOUR.some((tour) => pathOf(tour.url) === pathOf(linkUrl) && isOffered(tour))
  })
  // Comparing with an empty list, instead of checking a length, makes a failure print the entries
  // that are not covered.
  expect(unseen).toEqual([])
})

// `objectNo` is the code that the answer must carry. It can differ from the one typed: "MC100101"
// loses its prefix, and receipt 7201 leads to 7301.
it.each([
  { type: 'merchant.detail', code: 'MC100101', objectNo: '100101' },
  { type: 'vehicle.archive', code: '冀F5D601', objectNo: '冀F5D601' },
  { type: 'quality.receipt', code: '7201', objectNo: '7301' },
])('finds $type $code, both typed and scanned', async ({ type, code, objectNo }) => {
  connectDemo('08')
  expect((await call('app/scan/resolve', { body: { type, code } })).data).toMatchObject({ type, code: objectNo })
  // The code has to be encoded, as a number plate contains a Chinese character.
  const { content } = (await call(`app/scan/qrcode?type=${type}&bizKey=${encodeURIComponent(code)}`)).data
  // The link ends in `/q/`, a part of small letters, digits, dots and hyphens, and a token of at
  // least 6 characters. The first element, the whole match, is skipped. Without a match, taking
  // the array apart throws and the test fails.
  const [, token] = /\/q\/[a-z0-9.-]+\/([\w.-]{6,})$/.exec(content)!
  // Sends the token without the code, so the answer must get the object from the token. It has to
  // agree with what typing the code found.
  expect((await call('app/scan/decrypt', { body: { type, token } })).data).toMatchObject({ type, code: objectNo })
})
