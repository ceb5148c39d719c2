/*
 * Keeps the signatures, seals and signing gestures of users, and checks them when a contract is
 * signed. Both stores are arrays that belong to one market and are changed in place by the routes.
 * Each request finds its own records through the signed-in user. `checkSignature` brings the two
 * together: it looks up the chosen seal, then demands either the gesture or the password, and
 * returns what the contract needs to show. Wrong gestures are counted and lock the gesture for a
 * while, but the password still works for signing.
 */
import { Hono, type Context } from 'hono'
import type { NewSignature, SignatureRecord, SignPatternState, SignSubmission } from '@/api/signing'
import type { Tour, Write } from '../app'
import { storeUpload } from '../common/uploads'
import companies from '../data/companies.json'
import people from '../data/people.json'
import { timeText } from '../dates'
import { fullAddress, ok, refuse } from '../envelope'
import { companyOf, perMarket, isSameId, type Market } from '../market'
import { signedIn, type Demo } from '../session'

export const TOUR: Tour[] = [
  { url: '/pages-user/signature/index' },
  { url: '/pages-user/signature/index', as: '01' },
  { url: '/pages-user/signature/index', as: '02', note: '一枚已停用' },
  { url: '/pages-user/signature/index', as: '12', note: '还没有签章' },
  { url: '/pages-user/security/gesture' },
  { url: '/pages-user/security/gesture', as: '01', note: '已设置' },
  { url: '/pages-user/security/gesture', as: '02', note: '未设置' },
  { url: '/pages-user/security/gesture', as: '06', note: '已锁定' },
]

export const WRITES: Write[] = [
  {
    url: '/pages-user/signature/index',
    as: '03',
    tap: ['设为常用'],
    // The signature comes first and starts as the default, so the user's two flags go from [1, 0]
    // to [0, 1].
    look: (market) => sealsOf(market, 103).map(({ isDefault }) => isDefault),
    result: [0, 1],
  },
  {
    url: '/pages-user/signature/index',
    as: '03',
    open: '改名',
    fill: { 签章名称: '葛长顺签名' },
    tap: ['保存'],
    look: (market) => sealsOf(market, 103)[0]?.signName,
    result: '葛长顺签名',
  },
  {
    url: '/pages-user/signature/index',
    as: '03',
    tap: ['删除', '删除'],
    look: (market) => sealsOf(market, 103).length,
    result: 1,
  },
  {
    url: '/pages-user/security/gesture',
    as: '01',
    secrets: { '① 登录密码': 'fyw123456', '② 绘制手势（至少连 4 个点）': '1478', '③ 再画一次确认': '1478' },
    tap: ['保存新手势'],
    // The digits count the dots from 1 and the stored pattern counts from 0, so 1478 becomes
    // "0,3,6,7". It comes last because saving removes the old gesture and appends the new one. The
    // first pattern is that of user 106.
    look: (market) => gestures(market).map(({ pattern }) => pattern),
    result: ['0,3,6,7,8', '0,3,6,7'],
  },
  {
    url: '/pages-user/security/gesture',
    as: '01',
    secrets: { '① 登录密码': 'fyw123456' },
    tap: ['关闭手势（签署时改回输登录密码）', '确认关闭'],
    look: (market) => gestures(market).length,
    result: 1,
  },
]

interface Seal extends SignatureRecord {
  userId: number
  /** The text to draw, if no picture was uploaded. */
  text?: string
}

interface Gesture {
  userId: number
  pattern: string
  setTime: string
  /** Wrong attempts since the last correct one. */
  failures?: number
  /**
   * The lock ends by itself when this time has passed. The field may stay filled after that, so
   * ask `isLocked` instead of testing whether it is set.
   */
  lockUntil?: string
}

const KINDS: Readonly<Record<number, string>> = { 1: '手写签名', 2: '上传签名图', 3: '公司公章' }

/** The signatures of all users who have a company, and the seals of their companies. */
const seals = perMarket((): Seal[] =>
  people
    .flatMap(({ userId, nickName, tenants }): Omit<Seal, 'signatureId'>[] => {
      const own = companies.filter(({ tenantCode }) => tenants.some((tenant) => tenant === tenantCode))
      // `isDefault: 1` survives because the last `map` below spreads the seal over its default
      // values. The id comes after the spread and is counted from 4701 across the seals of all
      // users.
      const signature = { text: nickName, signName: '我的签名', signType: 1, isDefault: 1 }
      const companySeals = own.map(({ companyName: text }) => ({ text, signName: `${text}公章`, signType: 3 }))
      const used = { userId, useCount: 6, lastUsedTime: '-3d 16:20' }
      // A user without a company gets nothing, not even a signature. For the others the signature
      // comes before the company seals.
      return own.length ? [{ ...signature, ...used }, ...companySeals.map((seal) => ({ ...seal, userId }))] : []
    })
    .concat({ userId: 102, text: '禾汀鲜配旧章', signName: '禾汀鲜配旧章', signType: 3, status: 2 })
    .map((seal, index) => ({ isDefault: 0, status: 1, useCount: 0, ...seal, signatureId: 4701 + index })),
)

/**
 * The times are relative. The second gesture starts out locked for 25 minutes, which the test of
 * unlocking relies on.
 */
const gestures = perMarket((): Gesture[] => [
  { userId: 101, pattern: '0,1,2,5,8', setTime: '-40d 19:05' },
  { userId: 106, pattern: '0,3,6,7,8', setTime: '-12d 20:30', lockUntil: '+25m' },
])

export const routes = new Hono<Demo>()

// ---- signatures and seals

routes.get('/app/trade/signature/list', (c) => {
  const own = sealsOf(c.var.market, signedIn(c).person.userId)
  return ok<SignatureRecord[]>(
    c,
    own.map((seal) => ({
      ...seal,
      signTypeText: KINDS[Number(seal.signType)],
      imageUrl: pictureOf(seal, c.req.url),
    })),
  )
})

routes.get('/app/trade/signature/:id/picture', (c) => {
  // Searches the seals of all users and asks for no session, because the picture is loaded by its
  // address alone. An unknown id gives a plain 404 instead of the usual envelope.
  const seal = seals(c.var.market).find(({ signatureId }) => isSameId(signatureId, c.req.param('id')))
  return seal ? c.body(drawing(seal), 200, { 'Content-Type': 'image/svg+xml' }) : c.notFound()
})

// Must be registered before the route with `:id`, which would otherwise take "image" for the id of
// a signature.
routes.post('/app/trade/signature/image', async (c) => {
  signedIn(c)
  return ok(c, await storeUpload(c, 'file'))
})

routes.post('/app/trade/signature', async (c) => {
  const { market } = c.var
  const { userId } = signedIn(c).person
  const { signName, signType, imageUrl, agreeAuth } = await c.req.json<NewSignature>()
  if (!agreeAuth) refuse('请先同意授权')
  if (!signName || !imageUrl) refuse('签章名称和图片不能为空')
  // The first signature of a user becomes the default. Later ones leave the present default alone.
  const isDefault = sealsOf(market, userId).length ? 0 : 1
  // No `text` is stored, so the uploaded picture is shown and `checkSignature` has no company name
  // to compare.
  const seal = { signName, signType, imageUrl, isDefault, status: 1, useCount: 0 }
  seals(market).push({ ...seal, userId, signatureId: market.nextId() })
  return ok(c, null)
})

routes.post('/app/trade/signature/:id', async (c) => {
  const { signName } = await c.req.json<Partial<NewSignature>>()
  // Refuses an id that isn't among the user's own seals, even if no new name was sent. An empty
  // name leaves the old one.
  const seal = ownSeal(c)
  if (signName) seal.signName = signName
  return ok(c, null)
})

routes.post('/app/trade/signature/:id/default', (c) => {
  const chosen = ownSeal(c)
  // Goes through all seals of the user, so that exactly one is the default afterwards. Comparing
  // by identity works because `sealsOf` returns the stored objects, not copies.
  for (const seal of sealsOf(c.var.market, chosen.userId)) seal.isDefault = seal === chosen ? 1 : 0
  return ok(c, null)
})

routes.delete('/app/trade/signature/:id', (c) => {
  const all = seals(c.var.market)
  // `ownSeal` refuses an unknown id before `splice` runs. Otherwise `indexOf` would give -1 and
  // the last seal in the market would be removed.
  all.splice(all.indexOf(ownSeal(c)), 1)
  return ok(c, null)
})

function pictureOf({ imageUrl, signatureId }: Seal, url: string): string {
  return imageUrl ?? fullAddress(url, `app/trade/signature/${signatureId}/picture`)
}

/**
 * The array is new but the seals in it are the stored ones. Change a seal through it, but add or
 * remove seals through `seals(market)`.
 */
function sealsOf(market: Market, userId: number): Seal[] {
  return seals(market).filter((seal) => seal.userId === userId)
}

function ownSeal(c: Context<Demo>): Seal {
  const own = sealsOf(c.var.market, signedIn(c).person.userId)
  return own.find(({ signatureId }) => isSameId(signatureId, c.req.param('id'))) ?? refuse('签章不存在或已删除')
}

// ---- the gesture: a pattern that the user can draw instead of typing the password

routes.get('/app/trade/sign/pattern/mine', (c) => {
  // Without a gesture, only the two flags are filled. The pattern itself isn't sent, just its
  // number of dots: "0,3,6,7,8" gives 5.
  const gesture = gestureOf(c)
  return ok<SignPatternState>(c, {
    configured: Boolean(gesture),
    locked: isLocked(gesture),
    lockUntil: gesture?.lockUntil,
    setTime: gesture?.setTime,
    patternLen: gesture?.pattern.split(',').length,
  })
})

routes.post('/app/trade/sign/pattern', async (c) => {
  const { pattern, password } = await c.req.json<{ pattern: string; password: string }>()
  checkPassword(c, password)
  // Has to come before `dropGesture`, or saving a new gesture would lift the lock.
  if (isLocked(gestureOf(c))) refuse('手势已锁定，请稍后再试')
  dropGesture(c)
  // Dropping the old gesture first leaves one gesture per user. The new one has no failures and no
  // lock, so its count starts from zero.
  gestures(c.var.market).push({ userId: signedIn(c).person.userId, pattern, setTime: timeText() })
  return ok(c, null)
})

routes.post('/app/trade/sign/pattern/clear', async (c) => {
  checkPassword(c, (await c.req.json<{ password: string }>()).password)
  dropGesture(c)
  return ok(c, null)
})

function gestureOf(c: Context<Demo>): Gesture | undefined {
  const { userId } = signedIn(c).person
  return gestures(c.var.market).find((gesture) => gesture.userId === userId)
}

function dropGesture(c: Context<Demo>): void {
  const all = gestures(c.var.market)
  const gesture = gestureOf(c)
  if (gesture) all.splice(all.indexOf(gesture), 1)
}

const MAX_FAILURES = 5
const LOCK_MS = 30 * 60_000

function isLocked(gesture: Gesture | undefined): boolean {
  // Compares times as text, so `timeText` must give texts that sort by time. A gesture without a
  // lock, or no gesture at all, compares as an empty text and isn't locked.
  return (gesture?.lockUntil ?? '') > timeText()
}

// ---- signing

/**
 * Checks the signature on a contract of any kind. Refuses a wrong gesture or password. Also refuses the seal of another
 * company, unless it is an uploaded picture. Returns the name of the signer and the picture of the signature.
 */
export function checkSignature(
  c: Context<Demo>,
  { password, pattern, signatureId }: SignSubmission,
  tenantCode = signedIn(c).tenantCode,
) {
  const { market } = c.var
  const { person } = signedIn(c)
  // Looks only among the signer's own seals, so the id of somebody else's is refused like a
  // missing choice.
  const seal = sealsOf(market, person.userId).find((one) => isSameId(one.signatureId, signatureId))
  if (!seal || seal.status === 2) refuse('请先选择签章')
  const { signType, text } = seal!
  // Only drawn seals have a `text`, which is the company name they show. The caller can pass the
  // company that signs, if it isn't the current one of the session.
  if (signType === 3 && text && text !== companyOf(market, tenantCode)?.companyName) {
    refuse(`这是「${text}」的公章，请换一枚`)
  }
  // If a pattern is sent, it alone decides and the password isn't looked at.
  if (pattern) checkPattern(gestureOf(c), pattern)
  else checkPassword(c, password)
  return { signerName: person.nickName, signImageUrl: pictureOf(seal!, c.req.url) }
}

function checkPattern(gesture: Gesture | undefined, pattern: string): void {
  if (!gesture) refuse('还没有设置手势，请用登录密码签署')
  // Comes before the comparison, so even the correct pattern is refused while the lock lasts.
  if (isLocked(gesture)) refuse('手势已锁定，请改用登录密码签署')
  if (gesture!.pattern === pattern) return void (gesture!.failures = 0)
  gesture!.failures = (gesture!.failures ?? 0) + 1
  // The fifth wrong attempt locks the gesture for 30 minutes. The end of the lock doesn't reset
  // the count, only a correct gesture does: the next wrong one makes it 6, which locks again at
  // once.
  if (gesture!.failures >= MAX_FAILURES) gesture!.lockUntil = timeText(new Date(Date.now() + LOCK_MS))
  // Must stay last, because `refuse` ends the request and the failure has to be counted before
  // that.
  refuse('手势不正确')
}

function checkPassword(c: Context<Demo>, password: string): void {
  if (password !== signedIn(c).person.password) refuse('登录密码不正确')
}

// ---- pictures

/** An SVG of a handwritten name, or of a company's round red seal. */
function drawing({ text = '', signType }: Seal): string {
  const signature = `<text x="60" y="78" font-size="36" font-family="KaiTi, STKaiti, cursive" transform="rotate(-6 60 60)">${text}</text>`
  // The name runs along the arc and shrinks when it is long: 10 characters would give 14.5 and are
  // capped at 13, while 20 characters get 7.25.
  const seal = `<g fill="#d23b3b"><circle cx="60" cy="60" r="55" fill="none" stroke="#d23b3b" stroke-width="4"/>
<path id="arc" d="M22 74A40 40 0 1 1 98 74" fill="none"/>
<text font-size="${Math.min(13, 145 / text.length)}"><textPath href="#arc" startOffset="50%">${text}</textPath></text>
<text x="60" y="74" font-size="38">★</text></g>`
  // Anything but type 1 is drawn as a seal.
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 120 120" text-anchor="middle">${signType === 1 ? signature : seal}</svg>`
}
