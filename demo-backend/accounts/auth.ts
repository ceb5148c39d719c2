/*
 * Handles signing up, signing in and out, and passwords. SMS codes and phone lookups are free up
 * to a limit, after which a captcha token is needed; password sign-in and a password reset need
 * one each time. Tokens are spent by `takeCaptchaToken`, so their place in the order of checks
 * matters. Registration creates the person and passes the rest of the form to `apply`, while a
 * successful login opens the session that other routes read.
 */
import { Hono } from 'hono'
import type { ApplicationBody, PhoneStatus } from '@/api/applications'
import type { Tour } from '../app'
import { ok, refuse } from '../envelope'
import { perMarket, type Market, type Person } from '../market'
import { endSession, openSession, signedIn, type Demo } from '../session'
import { apply } from './applications'
import { takeCaptchaToken } from './captcha'

const RESEND_SECONDS = 60

/** When the last SMS code was sent to each phone number, in milliseconds. */
const codesSent = perMarket(() => new Map<string, number>())

const MAX_PHONE_LOOKUPS = 3

/** How many phone numbers can still be looked up before the user has to solve a captcha. */
const lookupsLeft = perMarket(() => ({ count: MAX_PHONE_LOOKUPS }))

export const TOUR: readonly Tour[] = [
  { url: '/pages/login/index' },
  { url: '/pages/register/index' },
  { url: '/pages-user/account/reset-password' },
]

export const routes = new Hono<Demo>()

routes.get('/app/auth/sms-policy', (c) =>
  ok(c, { codeLength: 6, resendIntervalSeconds: RESEND_SECONDS, expireSeconds: 600 }),
)

/** Sends an SMS code. For a second one within a minute, the user has to solve a captcha first. */
routes.post('/app/auth/sms', (c) => {
  const { phonenumber = '', scene, captchaToken } = c.req.query()
  const { market } = c.var
  // Called just for its refusal: other scenes need a registered number, but someone who registers
  // doesn't have one yet.
  if (scene !== 'register') personByPhone(market, phonenumber)
  const lastSent = codesSent(market).get(phonenumber) ?? 0
  // A token is spent only inside the waiting time. After 40 seconds, 40,000 is below 60,000 and a
  // token is needed; after 60 seconds it isn't. A number without an earlier code counts from 0, so
  // it passes.
  if (Date.now() - lastSent < RESEND_SECONDS * 1000 && !takeCaptchaToken(market, captchaToken)) {
    return ok(c, { captchaRequired: true })
  }
  codesSent(market).set(phonenumber, Date.now())
  return ok(c, { captchaRequired: false })
})

routes.get('/app/account/phone-status', (c) => {
  const { phonenumber, captchaToken } = c.req.query()
  const { market } = c.var
  const lookups = lookupsLeft(market)
  // The count is shared by the whole market, not kept for each number. Three lookups pass, and the
  // fourth needs a token. That token sets the count to 3 again, and the lookup itself then leaves
  // 2.
  if (!lookups.count) {
    if (!takeCaptchaToken(market, captchaToken)) return ok<PhoneStatus>(c, { captchaRequired: true })
    lookups.count = MAX_PHONE_LOOKUPS
  }
  lookups.count--
  return ok<PhoneStatus>(c, { registered: market.people.some((person) => person.phonenumber === phonenumber) })
})

type Registration = ApplicationBody & { phonenumber: string; smsCode: string; nickName?: string }

routes.post('/app/auth/register', async (c) => {
  const { phonenumber, smsCode, nickName = phonenumber, ...application } = await c.req.json<Registration>()
  const { market } = c.var
  if (market.people.some((person) => person.phonenumber === phonenumber)) refuse('该手机号已注册，请直接登录')
  checkSmsCode(market, smsCode)
  const person: Person = {
    userId: market.nextId(),
    phonenumber,
    nickName,
    roles: [],
    perms: [],
    tenants: [],
    password: '',
  }
  // Must come before `apply`, since `admit` looks for the person in this list when the application
  // is approved at once.
  market.people.push(person)
  return ok(c, apply(market, person, application))
})

interface Login {
  grantType: 'sms' | 'password'
  phonenumber?: string
  smsCode?: string
  username?: string
  password?: string
  captchaToken?: string
}

routes.post('/app/auth/login', async (c) => {
  const login = await c.req.json<Login>()
  const { market } = c.var
  const person = personByPhone(market, login.phonenumber ?? login.username)
  if (login.grantType === 'sms') {
    checkSmsCode(market, login.smsCode)
  } else {
    if (!takeCaptchaToken(market, login.captchaToken)) refuse('请先完成安全验证')
    // A person who registered by SMS has an empty password. Without the first check, sending an
    // empty password would match it.
    if (!person.password || login.password !== person.password) refuse('账号或密码错误')
  }
  if (person.clerk?.isOff) refuse('账号已停用，请联系你的企业')
  // Tells the app that no password has been set yet, as after a registration.
  return ok(c, { access_token: openSession(person).token, pwdChangeRequired: !person.password })
})

routes.post('/app/auth/logout', (c) => {
  // Without a session there is nothing to end, and the answer is the same.
  if (c.var.session) endSession(c.var.market, c.var.session.token)
  return ok(c, null)
})

routes.put('/app/account/initialPassword', async (c) => {
  const { person } = signedIn(c)
  person.password = (await c.req.json<{ newPassword: string }>()).newPassword
  return ok(c, null)
})

routes.post('/app/account/reset-password', async (c) => {
  const reset = await c.req.json<{
    phonenumber: string
    smsCode: string
    newPassword: string
    captchaToken?: string
  }>()
  const { market } = c.var
  const person = personByPhone(market, reset.phonenumber)
  checkSmsCode(market, reset.smsCode)
  // Comes after the SMS code, so that a mistyped code doesn't use up the token.
  if (!takeCaptchaToken(market, reset.captchaToken)) refuse('请先完成安全验证')
  person.password = reset.newPassword
  return ok(c, null)
})

function personByPhone(market: Market, phone = ''): Person {
  return market.people.find((person) => person.phonenumber === phone) ?? refuse('该手机号还没有注册')
}

function checkSmsCode(market: Market, code = ''): void {
  if (code !== market.about.signIn.smsCode) refuse('验证码错误或已过期')
}
