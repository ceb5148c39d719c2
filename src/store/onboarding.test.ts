/*
 * Checks how the onboarding status is read from differently shaped answers, when it is stored, and
 * how an approval reaches a running app. The tests store '0' on the phone while the demo back end
 * may already know better. They then trigger a recheck, directly or through a write, and look at
 * the status, roles, company and pages that result.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { post } from '@/core/request/request'
import { clearSession } from '@/core/session/clear-session'
import {
  awaitsDecision,
  getOnboardingStatus,
  recheckOnboardingPending,
  setOnboardingStatus,
} from '@/core/session/onboarding-status'
import { toast } from '@/platform/messages'
import { admit, applications } from '../../demo-backend/accounts/applications'
import { after, connectDemo, offline, refusing } from '../../tests/demo'
import { readOnboardingAnswer, refreshOnboardingStatus, refreshAfterApproval } from './onboarding'
import { resolvePublishTenant } from './publish-tenants'
import { useUserStore } from './user'
import { loadVisibleRoutes } from './visible-routes'

vi.mock('@/platform/messages')

const PATH = 'app/auth/onboarding-status'

beforeEach(() => {
  setActivePinia(createPinia())
})

// Codes arrive as numbers or strings, and an unknown one such as '5' gives ''. Tenant type 1
// together with `applyStatus` '0' also gives '', but with '1' it gives '1'. An empty `auditRemark`
// gives way to `rejectReason`, unlike an empty `applyStatus`, which hides `status`.
it.each([
  { answer: null, status: '' },
  { answer: 1, status: '1' },
  { answer: '5', status: '' },
  { answer: { hasApply: false, applyStatus: '0' }, status: 'none' },
  { answer: { tenantType: '1', applyStatus: '0' }, status: '' },
  { answer: { tenantType: '1', applyStatus: '1' }, status: '1' },
  { answer: { tenant_type: 2 }, status: '0' },
  { answer: { tenantType: '3' }, status: '' },
  { answer: { applyStatus: '', status: '0' }, status: '' }, // the first field that exists counts, even if it is empty
  { answer: { status: 2, auditRemark: '', rejectReason: '执照已过期' }, status: '2', remark: '执照已过期' },
])('reads $answer as "$status"', ({ answer, status, remark = '' }) => {
  expect(readOnboardingAnswer(answer)).toEqual({ status, remark, raw: answer })
})

describe('the stored status', () => {
  it("restricts nobody if the back end can't be reached", async () => {
    connectDemo('11').once(PATH, offline)
    // Stored first, so that the '' below shows that the failure replaced the old status.
    setOnboardingStatus('0')
    await refreshOnboardingStatus()
    expect(getOnboardingStatus()).toBe('')
  })

  it('is not changed by an answer that arrives after the end of its session', async () => {
    // The session is cleared while the request is under way. A status written after that would
    // outlive the session it belongs to.
    connectDemo('11').once(PATH, after(clearSession))
    await refreshOnboardingStatus()
    expect(getOnboardingStatus()).toBe('')
  })

  it('is refreshed before it blocks a write', async () => {
    connectDemo('01')
    useUserStore()
    // The phone holds '0', but the back end answers '1' for this account. The recheck has to
    // report false and also store the new status.
    setOnboardingStatus('0')
    expect(await recheckOnboardingPending()).toBe(false)
    expect(getOnboardingStatus()).toBe('1')
  })
})

describe('an approval of the onboarding while the app is open', () => {
  // A write to try out: it is rejected with `audit: true` as long as the application is undecided.
  const followShop = () => post('app/shop/follow', { shopId: 302 }, { errand: null })

  /** The application has been approved, but the phone does not know it yet. */
  function admitted() {
    const { market, once } = connectDemo('11')
    const user = useUserStore()
    setOnboardingStatus('0')
    const application = applications(market).find(({ applyId }) => applyId === 1011)!
    admit(market, application)
    return { user, application, once }
  }

  it('allows the next write, and updates the roles, pages and company', async () => {
    const { market } = connectDemo('11')
    const user = useUserStore()
    setOnboardingStatus('0')
    // Asked once before the approval, so that the same question below has to give the new company
    // and not an earlier result.
    await resolvePublishTenant('supply')
    await expect(followShop()).rejects.toMatchObject({ audit: true })

    const application = applications(market).find(({ applyId }) => applyId === 1011)!
    admit(market, application)
    // The test calls no refresh after the approval. The write itself has to find out about it
    // before it is sent.
    await followShop()
    const tenantCode = application.resultTenantCode
    expect([user.userInfo?.tenantCode, user.hasRole('seller')]).toEqual([tenantCode, true])
    expect(await resolvePublishTenant('supply')).toMatchObject({ mode: 'auto', tenantCode })
    expect(await loadVisibleRoutes()).toContain('/pages-trade/product/publish')
  })

  const SWITCH = 'app/auth/org-switch'

  // Each round loses the answer to one of the four requests. The user is not held back by that,
  // but has no company yet, and the next recheck has to complete the update.
  it.each([PATH, 'app/auth/profile', 'app/auth/tenants', SWITCH])(
    'is checked again if the answer of %s was lost',
    async (path) => {
      const { user, application, once } = admitted()
      once(path, offline)
      expect(await recheckOnboardingPending()).toBe(false)
      expect(user.userInfo?.tenantCode).toBeFalsy()
      await recheckOnboardingPending()
      expect(user.userInfo?.tenantCode).toBe(application.resultTenantCode)
      expect(awaitsDecision()).toBe(false)
    },
  )

  it('is applied even if the back end refuses to switch to the company, and the switch is not repeated', async () => {
    const { user, once } = admitted()
    const refuse = vi.fn(refusing('当前已是该企业'))
    // The mocked `toast` is shared by the tests of this file, so calls from earlier ones must not
    // count.
    vi.mocked(toast).mockClear()
    once(SWITCH, refuse)
    await recheckOnboardingPending()
    // The refused switch neither withholds the seller's role nor leaves the application undecided.
    expect([user.hasRole('seller'), awaitsDecision()]).toEqual([true, false])
    expect(refuse).toHaveBeenCalledOnce()
    expect(toast).not.toHaveBeenCalled()
    // Queued again as a trap: a second switch would use this refusal and raise the count to 2.
    once(SWITCH, refuse)
    expect(await refreshAfterApproval()).toBe(true)
    expect(refuse).toHaveBeenCalledOnce()
  })
})
