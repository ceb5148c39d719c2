import { confirm } from '@/core/ui'
import { forgetDocuments } from '@/platform/documents'
import { relaunch } from '@/platform/pages'
import { HOME_PAGE_PATH } from '@/routes'
import { useUserStore } from '@/store/user'

/** Asks first. */
export async function signOut(): Promise<void> {
  if (!(await confirm('确认退出登录？', '提示', { confirmText: '退出', danger: true }))) return
  await Promise.all([useUserStore().logout(), forgetDocuments()])
  await relaunch(HOME_PAGE_PATH)
}
