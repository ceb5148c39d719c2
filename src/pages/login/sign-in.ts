import type { LoginAnswer } from '@/api/sign-in'
import { isPhone } from '@/core/form/validators'
import { forgetDocuments } from '@/platform/documents'
import { useOrgStore } from '@/store/org'
import { ownCompanies } from '@/store/own-companies'
import { loadTenantContext } from '@/store/tenant-context'
import { useUserStore } from '@/store/user'
import { loadVisibleRoutes } from '@/store/visible-routes'

export type LoginTab = 'sms' | 'password'

export interface LoginForm {
  phone: string
  smsCode: string
  account: string
  password: string
}

/** The first error in the form; '' if it can be sent. */
export function loginError(tab: LoginTab, { phone, smsCode, account, password }: LoginForm): string {
  if (tab === 'sms') return isPhone(phone) && smsCode ? '' : '请填写手机号与验证码'
  if (!account.trim() || !password) return '请填写账号与密码'
  if (password.length < 5) return '密码不能少于 5 位'
  return password.length > 30 ? '密码不能超过 30 位' : ''
}

export function tokenOf(answer: LoginAnswer | null): string {
  return (answer?.access_token || answer?.accessToken || '').replace(/^"|"$/g, '')
}

/** Sends all further requests with this token. A session with another token is ended first. */
export function adoptLoginToken(token: string): void {
  const user = useUserStore()
  if (token === user.token) return
  user.clear()
  user.setAuth({ token })
  void forgetDocuments()
}

export async function completeLogin(token: string): Promise<void> {
  adoptLoginToken(token)
  await useUserStore().fetchProfile()
  await useOrgStore().resume()
  void loadVisibleRoutes(true)
  void loadTenantContext()
  void ownCompanies.load().catch(() => {}) // loaded in advance, because pages show their names
}
