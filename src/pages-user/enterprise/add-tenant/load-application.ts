import { fetchIdentities, fetchMyApplies, type IdentityOption, type OnboardingApplication } from '@/api/applications'
import type { Id } from '@/core/format/id'
import { toast } from '@/core/ui/feedback'
import { APPLY_STATUS, canResubmit } from '@/domain/applications'

export interface LoadedApplication {
  identities: IdentityOption[]
  /** The rejected or withdrawn application that the user corrects. */
  former?: OnboardingApplication
  /** Why the user can't apply now. Shown instead of the form. */
  block?: { text: string; hint: string }
  /** An application that is still under review. Until it is decided, the user can't send a new one. */
  pending?: OnboardingApplication
}

const isPending = ({ applyStatus }: OnboardingApplication) => String(applyStatus) === APPLY_STATUS.PENDING

/** Loads what the form needs. With `applyId`, the user corrects that application. */
export async function loadApplication(applyId?: Id): Promise<LoadedApplication> {
  const [identities, opening] = await Promise.all([fetchIdentities(), applyId ? loadFormer(applyId) : loadNew()])
  return { identities, ...opening }
}

async function loadNew(): Promise<Omit<LoadedApplication, 'identities'>> {
  // If this fails, the form opens all the same: the back end refuses a second application.
  const applies = await fetchMyApplies({ page: 1, pageSize: 20 }).catch(() => null)
  const pending = applies?.rows.find(isPending)
  if (!pending) return {}
  return {
    pending,
    block: {
      text: '已有待审核的入驻申请',
      hint: '请等待审核结果；审核通过或驳回后才能再提交新的入驻申请',
    },
  }
}

async function loadFormer(applyId: Id): Promise<Omit<LoadedApplication, 'identities'>> {
  const { rows } = await fetchMyApplies({ page: 1, pageSize: 50 })
  const former = rows.find((application) => String(application.applyId) === String(applyId))
  if (!former) {
    toast('原申请不存在，已按新申请填写')
    return {}
  }
  if (canResubmit(former.applyStatus)) return { former }
  return {
    block: isPending(former)
      ? {
          text: '这条申请仍在审核中',
          hint: '请等待审核结果，或先撤回该申请再重新填写；审核通过或驳回后才能再提交。',
        }
      : {
          text: '这条申请已通过审核',
          hint: '无需重新提交；如需为新企业申请入驻，请回到列表点「新增入驻申请」。',
        },
  }
}
