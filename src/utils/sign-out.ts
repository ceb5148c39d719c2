/*
 * Signs the user out after a confirmation, which also warns if the result of an earlier submission
 * never arrived.
 */
import { hasLostAnswer } from '@/core/form/draft-storage'
import { confirm } from '@/core/ui/feedback'
import { forgetDocuments } from '@/platform/documents'
import { relaunch } from '@/platform/pages'
import { HOME_PAGE_PATH } from '@/routes'
import { useUserStore } from '@/store/user'

/** Asks the user first. */
export async function signOut(): Promise<void> {
  const doubt = hasLostAnswer() ? '有一次提交没有收到结果，可能已经成功，退出后不再提醒。' : ''
  if (!(await confirm(`${doubt}确认退出登录？`, '提示', { confirmText: '退出', danger: true }))) return
  // Both run at once; if either rejects, the relaunch below isn't reached.
  await Promise.all([useUserStore().logout(), forgetDocuments()])
  await relaunch(HOME_PAGE_PATH)
}
