/*
 * Keeps the register of 禾田付 members for each market and tells how far each has come. Members are
 * seeded from the market's people, and `register` adds new ones to the same list. The next step
 * isn't stored: `nextStepOf` derives it from the verification, the card, the contract and the
 * qualifications, so whoever changes one of these moves the member on. The other route files use
 * `signedInMember` to admit users and `statusOf` to report the result.
 */
import { Hono, type Context } from 'hono'
import type { FaceContext, TillpayRegistration, TillpayRole, TillpayStatus } from '@/api/tillpay'
import type { BankCardDetail } from '@/api/tillpay-cards'
import { maskPhone } from '@/core/format/text'
import type { Tour, Write } from '../app'
import { BANKS } from '../common/lookups'
import { ok, refuse } from '../envelope'
import { companyOf, perMarket, isSameId, type Market, type Person } from '../market'
import { signedIn, type Demo } from '../session'
import { seedQualifications, type Qualification } from './seed-qualifications'

export const TOUR: Tour[] = [
  { url: '/pages-tillpay/entry/index', as: '12', note: '新用户，去选择角色' },
  { url: '/pages-tillpay/register/role', as: '12' },
  { url: '/pages-tillpay/register/form', as: '12' },
  { url: '/pages-tillpay/register/form?review=1&from=face', as: '34', note: '已提交，只读' },
  { url: '/pages-tillpay/register/confirm', as: '12', note: '还没填写，回到表单' },
  { url: '/pages-tillpay/onboarding/face', as: '34', note: '不能模拟，要去小程序' },
  { url: '/pages-tillpay/onboarding/face', as: '37' },
  { url: '/pages-tillpay/onboarding/face', as: '31', note: '已认证' },
]

/**
 * The identity number is typed with a small x but expected with a capital X. `register` accepts
 * only the capital letter, so the app has to convert it before sending.
 */
export const WRITES: Write[] = [
  {
    url: '/pages-tillpay/register/form',
    as: '12',
    secrets: { '真实姓名（需与身份证一致）': '林小满', 身份证号: '13060919920315402x' },
    next: '下一步',
    tap: ['确认并注册'],
    // Gives a list of members, which is empty as long as user 112 hasn't registered.
    look: (market) =>
      members(market)
        .filter(({ userId }) => userId === 112)
        .map(({ roleType, realName, idCard }) => [roleType, realName, idCard]),
    result: [['FARMER', '林小满', '13060919920315402X']],
  },
  {
    url: '/pages-tillpay/onboarding/face',
    as: '37',
    tap: ['模拟认证通过'],
    look: (market) => memberOf(market, 137)?.isVerified,
    result: true,
  },
]

/** A user who has registered for 禾田付. `nextStepOf` works out what they still have to do. */
export interface Member {
  /**
   * The same id as that of the `Person`, who also holds the phone number; see `phoneOf`.
   */
  userId: number
  roleType: TillpayRole
  realName: string
  /**
   * 17 digits, then a digit or a capital X. `register` refuses a number that another member
   * already has.
   */
  idCard: string
  email?: string
  /**
   * False after registering. The result of the face verification sets it.
   */
  isVerified: boolean
  /** At most one card. The user can replace it. */
  cards: (BankCardDetail & { cardNo: string })[]
  /**
   * Matters for farmers only: while the list is empty, they can't get past the step QUALIFICATION.
   */
  qualifications: Qualification[]
  /** The company that a broker buys for. Only brokers have this field and the next one. */
  merchantTenantCode?: string
  /** The broker's contract with this company. 1: invited, 2: signed, 3: ended, 4: refused. */
  signStatus?: number
}

/** The company that invites all new brokers, as soon as they register. The app has no page to send invitations. */
const INVITING_COMPANY = '100102'
/**
 * A fraction, so 0.015 means 1.5 percent. Only the status of brokers includes it.
 */
const COMMISSION_RATE = 0.015
const AGREEMENT_YEARS = 1

/**
 * The user who has to go to another app for the face verification. All others get a button that simulates its success.
 */
const WITHOUT_MOCK = 134

/**
 * People without `tillpay` data are left out: `seedMember` gives undefined, and `flatMap` drops
 * the empty array. `register` pushes to the array returned here, so the same market must get the
 * same array each time.
 */
export const members = perMarket((market): Member[] =>
  market.people.flatMap((person) => seedMember(market, person) ?? []),
)

/**
 * The sequence matters, because `hasDone` compares positions. The names must be those that
 * `nextStepOf` returns.
 */
const STEPS = ['FACE_AUTH', 'BANK_CARD', 'QUALIFICATION', 'BROKER_SIGN', 'HOME']

function seedMember(market: Market, { userId, nickName, phonenumber, tillpay }: Person): Member | undefined {
  if (!tillpay) return undefined
  const { roleType, nextStep, merchantTenantCode, signStatus } = tillpay
  // A step is done if it comes before the next one. With BANK_CARD as the next step, FACE_AUTH is
  // done (1 > 0) but BANK_CARD isn't (1 > 1). A name that isn't in the list has position -1, so
  // nothing counts as done.
  const hasDone = (step: string) => STEPS.indexOf(nextStep) > STEPS.indexOf(step)
  // Three-digit user ids give the required 18 characters, and a different number for each user.
  const idCard = `13060919750101${userId}X`
  // A contract status in the seed data wins. Without one, a broker whose next step is HOME has
  // signed (2), and any other is only invited (1). Farmers have no contract status.
  return {
    userId,
    roleType: roleType as TillpayRole,
    realName: nickName,
    idCard,
    isVerified: hasDone('FACE_AUTH'),
    cards: hasDone('BANK_CARD') ? [seedCard(userId, nickName, phonenumber, idCard)] : [],
    qualifications: roleType === 'FARMER' && hasDone('QUALIFICATION') ? seedQualifications(market, userId) : [],
    merchantTenantCode,
    signStatus: roleType === 'BROKER' ? (signStatus ?? (nextStep === 'HOME' ? 2 : 1)) : undefined,
  }
}

/**
 * User 103 gets card KP9503, the one that the tour of the card pages opens. The number begins with
 * 6210, which `recognize` assigns to the first bank, so it fits `bankName`.
 */
function seedCard(userId: number, cardHolderName: string, bankPhone: string, idCard: string) {
  return {
    partnerCardId: `KP${9400 + userId}`,
    cardCode: `BK{-60}${userId}`,
    bankName: BANKS[0]!.dictLabel,
    cardNo: `6210880000000000${userId}`,
    branch: '徐水支行',
    cardHolderName,
    province: '河北省',
    city: '保定市',
    district: '徐水区',
    bankPhone,
    idCard,
  }
}

/**
 * Gives undefined for users who haven't registered. Use `signedInMember` where such a user must be
 * refused.
 */
export function memberOf(market: Market, userId: unknown): Member | undefined {
  return members(market).find((member) => isSameId(member.userId, userId))
}

/** The signed-in user as a member of 禾田付. Refuses users who have not registered, or have another role than `role`. */
export function signedInMember(c: Context<Demo>, role?: TillpayRole): Member {
  // Guests are refused first, by `signedIn`, then users without a registration, and last those
  // with the wrong role. Without `role`, farmers and brokers both pass.
  const member = memberOf(c.var.market, signedIn(c).person.userId) ?? refuse('请先注册禾田付')
  if (role && member.roleType !== role) refuse(role === 'BROKER' ? '仅经纪人可以操作' : '仅农户可以操作')
  return member
}

/**
 * The number is read from the person each time, so there is no copy in `Member` to keep up to
 * date.
 */
export function phoneOf({ people }: Market, { userId }: Member): string {
  return people.find((person) => person.userId === userId)!.phonenumber
}

// ---- the status of a registration

function nextStepOf({ isVerified, cards, roleType, signStatus, qualifications }: Member): string {
  // The first unfinished step wins, so the sequence of these tests is the sequence of the
  // registration. Brokers need a signed contract and farmers a qualification. A broker whose
  // contract ends (3) falls back from HOME to BROKER_SIGN.
  if (!isVerified) return 'FACE_AUTH'
  if (!cards.length) return 'BANK_CARD'
  if (roleType === 'BROKER') return signStatus === 2 ? 'HOME' : 'BROKER_SIGN'
  return qualifications.length ? 'HOME' : 'QUALIFICATION'
}

/**
 * FACE_AUTH and BROKER_SIGN are missing here, and `statusOf` reports them as PENDING.
 */
const ROLE_STATUS: Readonly<Record<string, string>> = {
  BANK_CARD: 'CARD_PENDING',
  QUALIFICATION: 'QUALIFICATION_PENDING',
  HOME: 'ACTIVE',
}

/**
 * The one view of a member that the routes return after a change. The identity number keeps its
 * first six and last four characters: 13060919920315402X becomes 130609\*\*\*\*\*\*\*\*402X. The
 * rate and the period of the agreement are left undefined for farmers.
 */
export function statusOf(market: Market, member: Member): TillpayStatus {
  const { roleType, realName, idCard, email, isVerified, cards, signStatus, merchantTenantCode } = member
  const nextStep = nextStepOf(member)
  const phone = phoneOf(market, member)
  const isBroker = roleType === 'BROKER'
  return {
    roleType,
    roleStatus: ROLE_STATUS[nextStep] ?? 'PENDING',
    registerStatus: 1,
    nextStep,
    realName,
    phone,
    phoneMasked: maskPhone(phone),
    idCardMasked: `${idCard.slice(0, 6)}********${idCard.slice(-4)}`,
    email,
    authStatus: isVerified ? 1 : 0,
    bindCardStatus: cards.length ? 1 : 0,
    signStatus,
    merchantName: companyOf(market, merchantTenantCode)?.companyName,
    commissionRate: isBroker ? COMMISSION_RATE : undefined,
    agreementPeriod: isBroker ? AGREEMENT_YEARS : undefined,
  }
}

export const routes = new Hono<Demo>()

routes.get('/app/tillpay/status', (c) => {
  const { market } = c.var
  const { userId, phonenumber: phone } = signedIn(c).person
  // Here a missing registration is a normal answer that leads to the choice of a role.
  // `signedInMember` would refuse these users.
  const member = memberOf(market, userId)
  const newcomer = {
    roleStatus: 'NONE',
    registerStatus: 0,
    nextStep: 'ROLE_SELECT',
    phone,
    phoneMasked: maskPhone(phone),
  }
  return ok<TillpayStatus>(c, member ? statusOf(market, member) : newcomer)
})

// ---- registering

routes.post('/app/tillpay/register', (c) => register(c, 'FARMER'))
routes.post('/app/tillpay/broker/register', (c) => register(c, 'BROKER'))

async function register(c: Context<Demo>, roleType: TillpayRole) {
  const { market } = c.var
  const { userId } = signedIn(c).person
  const { realName, idCard, email } = await c.req.json<TillpayRegistration>()
  // One registration for each user, whatever the role: a farmer can't register as a broker as
  // well. From here to `push` nothing is awaited, so two requests at the same time can't both pass
  // these tests.
  if (memberOf(market, userId)) refuse('您已注册禾田付，请勿重复提交')
  if (!realName.trim() || !/^\d{17}[\dX]$/.test(idCard)) refuse('请核对姓名和身份证号')
  if (members(market).some((member) => member.idCard === idCard)) refuse('该身份证号已被注册')
  // A new broker starts as invited (1) and still has to sign. Farmers get neither of the two
  // fields.
  const invitation = roleType === 'BROKER' ? { merchantTenantCode: INVITING_COMPANY, signStatus: 1 } : {}
  const fields = { userId, roleType, realName, idCard, email, isVerified: false, cards: [], qualifications: [] }
  const member: Member = { ...fields, ...invitation }
  members(market).push(member)
  return ok(c, statusOf(market, member))
}

// ---- face verification

routes.get('/app/tillpay/face/context', (c) => {
  const { userId, realName: name, idCard } = signedInMember(c)
  // False for user 134 alone.
  const localMockEnabled = userId !== WITHOUT_MOCK
  return ok<FaceContext>(c, {
    partnerUserId: `HTF${userId}`,
    localMockEnabled,
    faceEnvVersion: 'release',
    name,
    idCard,
  })
})

routes.post('/app/tillpay/face/result', async (c) => {
  const member = signedInMember(c)
  const { code, verifyResult, errMsg } = await c.req.json<{ code: string; verifyResult: string; errMsg?: string }>()
  // Both values are compared as text, so a boolean `true` is refused. An empty `errMsg` gives way
  // to the general message.
  if (code !== '0000' || verifyResult !== 'true') refuse(errMsg || '人脸认证未通过，请重试')
  // Changes the member in the list itself, so the status returned next already shows the following
  // step, BANK_CARD for a member without a card.
  member.isVerified = true
  return ok(c, statusOf(c.var.market, member))
})
