import type { LogisticsAdmin } from '@/api/logistics-admin'

type Account = Pick<LogisticsAdmin, 'name' | 'userName' | 'adminTitle'>

/** Names that must not be shown: they may be a password, such as "pwd123". */
const SECRET = /密码|口令|passwd|password|pwd/i

const NAMELESS = '未命名账号'

function namesOf({ name, userName }: Account): string[] {
  return [name, userName].map((text) => text?.trim() ?? '').filter(Boolean)
}

export function accountName(account: Account): string {
  return namesOf(account).find((name) => !SECRET.test(name)) ?? NAMELESS
}

/** The name on the page of the user's own account: 管理员 if the real one must not be shown. */
export function ownName(account: Account): string {
  const [name = NAMELESS] = namesOf(account)
  return SECRET.test(name) ? '管理员' : name
}

export function titlesOf({ adminTitle }: Account): string[] {
  const titles = (adminTitle ?? '').split('/').map((title) => title.trim())
  return titles.some(Boolean) ? titles.filter(Boolean) : ['管理员']
}

export function matchesKeyword(admin: LogisticsAdmin, keyword: string): boolean {
  const texts = [accountName(admin), admin.userName, admin.phone, admin.adminTitle]
  return texts.join(' ').toLowerCase().includes(keyword.trim().toLowerCase())
}
