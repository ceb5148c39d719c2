import { type Refusal, refusalText } from '@/core/request/request'

/** Why a `staff-board` has no figures to show. */
export interface BoardProblem {
  /** The user lacks the permission, so trying again won't help. */
  isDenied: boolean
  text: string
}

/** Whether the user lacks a permission. Some refusals have a code for that, others only a message that says so. */
function isFinancePermissionDenied(error: unknown): boolean {
  const { code = 0 } = (error ?? {}) as Partial<Refusal>
  return code === 403 || code === -2 || /无权限|无权查看|仅.*管理岗/s.test(refusalText(error, ''))
}

export function boardProblem(error: unknown): BoardProblem {
  return isFinancePermissionDenied(error)
    ? { isDenied: true, text: refusalText(error, '请联系平台运营开通权限') }
    : { isDenied: false, text: refusalText(error, '网络或服务异常，请稍后重试') }
}
