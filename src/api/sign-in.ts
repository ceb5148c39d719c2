import type { Errand } from '@/core/request/errand'
import { post, put } from '@/core/request/request'
import { config } from '@/env/config'
import { withQuery } from '@/platform/query'
import { unnested } from './unnested'

/** What the user needs an SMS code for. */
export type SmsScene = 'login' | 'register' | 'reset'

export interface SmsSendAnswer {
  /** No code was sent: the user has to solve a captcha first. */
  captchaRequired?: boolean | null
}

/** Each captcha token is valid for one SMS code. */
export function sendSmsCode(phonenumber: string, scene: SmsScene, captchaToken = ''): Promise<SmsSendAnswer | null> {
  const query = { phonenumber, scene, ...(captchaToken && { captchaToken }) }
  return unnested<SmsSendAnswer>(post(withQuery('app/auth/sms', query), {}, { loading: '发送中', errand: null }))
}

export interface LoginAnswer {
  access_token?: string | null
  /** The token may come under this name instead. */
  accessToken?: string | null
  /** The account has no password yet. */
  pwdChangeRequired?: boolean | null
}

export function loginBySms(phonenumber: string, smsCode: string, errand: Errand): Promise<LoginAnswer | null> {
  return login({ grantType: 'sms', phonenumber, smsCode }, errand)
}

/** `captchaToken` may only be '' if captchas are switched off. */
export function loginByPassword(
  username: string,
  password: string,
  captchaToken: string,
  errand: Errand,
): Promise<LoginAnswer | null> {
  return login({ grantType: 'password', username, password, ...(captchaToken && { captchaToken }) }, errand)
}

function login(credentials: object, errand: Errand): Promise<LoginAnswer | null> {
  return post('app/auth/login', { clientId: config.clientId, ...credentials }, { loading: '登录中', errand })
}

export function setInitialPassword(newPassword: string, errand: Errand): Promise<unknown> {
  return put('app/account/initialPassword', { newPassword }, { loading: '设置中', skipAuditCheck: true, errand })
}

export function resetPassword(
  phonenumber: string,
  smsCode: string,
  newPassword: string,
  captchaToken: string,
  errand: Errand,
): Promise<unknown> {
  const reset = { phonenumber, smsCode, newPassword, ...(captchaToken && { captchaToken }) }
  return post('app/account/reset-password', reset, { loading: '重置中', skipAuditCheck: true, errand })
}
