import { viewTenant } from '@/api/finance'
import { toast } from '@/core/ui/feedback'

/** What the user can't do for a company that they only view. */
export type BlockedAction = '申请' | '办理'

export function viewedName(): string {
  return viewTenant.value?.name || viewTenant.value?.code || ''
}

/**
 * Whether the user can act for the company on the page. If they only view another company, this shows a message and
 * returns false.
 */
export function mayAct(action: BlockedAction): boolean {
  if (!viewTenant.value) return true
  toast(`当前为「${viewedName()}」只读视图，${action}请用该企业账号登录`, 2500)
  return false
}
