import { viewTenant } from '@/api/finance'
import { toast } from '@/core/ui/feedback'

/** What cannot be done for a company that the user only looks at. */
export type Doing = '申请' | '办理'

export function viewedName(): string {
  return viewTenant.value?.name || viewTenant.value?.code || ''
}

/** False under the view of another company: the user is told why. */
export function mayAct(doing: Doing): boolean {
  if (!viewTenant.value) return true
  toast(`当前为「${viewedName()}」只读视图，${doing}请用该企业账号登录`, 2500)
  return false
}
