/*
 * Lists the sub-accounts of a company, reads from `status` whether one is enabled, and asks the
 * back end to switch it on or off.
 */
import type { Id } from '@/core/format/id'
import { post } from '@/core/request/request'
import { getList } from './lists'

/** Somebody who works for the user's current company. */
export interface SubAccount {
  id: Id
  userId: Id
  nickName?: string | null
  userName?: string | null
  phone?: string | null
  roleName?: string | null
  /** "0": may sign in. */
  status?: string | number | null
}

export function fetchSubAccounts(): Promise<SubAccount[]> {
  return getList('app/subaccount/list')
}

export function isEnabled({ status }: SubAccount): boolean {
  // `String` makes 0 and "0" equal; a null or missing status becomes "null" or "undefined", so it
  // counts as disabled.
  return String(status) === '0'
}

export function toggleSubAccount(userId: Id, enable: boolean): Promise<unknown> {
  return post('app/subaccount/toggle', { userId, status: enable ? '0' : '1' }, { errand: null })
}
