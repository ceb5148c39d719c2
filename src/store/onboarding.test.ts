import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { post } from '@/core/request'
import { awaitsDecision, clearSession, getOnboardingStatus, isStillPending, setOnboardingStatus } from '@/core/session'
import { admit, applications } from '../../demo-backend/accounts/applications'
import { after, connectDemo, offline } from '../../tests/demo'
import { readOnboardingAnswer, refreshOnboardingStatus } from './onboarding'
import { resolvePublishTenant } from './publish-tenants'
import { useUserStore } from './user'
import { loadVisibleRoutes } from './visible-routes'

vi.mock('@/platform/messages')

const PATH = 'app/auth/onboarding-status'

beforeEach(() => {
  setActivePinia(createPinia())
})

it.each([
  { answer: null, status: '' },
  { answer: 1, status: '1' },
  { answer: '5', status: '' },
  { answer: { hasApply: false, applyStatus: '0' }, status: 'none' },
  { answer: { tenantType: '1', applyStatus: '0' }, status: '' },
  { answer: { tenantType: '1', applyStatus: '1' }, status: '1' },
  { answer: { tenant_type: 2 }, status: '0' },
  { answer: { tenantType: '3' }, status: '' },
  { answer: { applyStatus: '', status: '0' }, status: '' }, // the first field there is counts, even empty
  { answer: { status: 2, auditRemark: '', rejectReason: '执照已过期' }, status: '2', remark: '执照已过期' },
])('reads $answer as "$status"', ({ answer, status, remark = '' }) => {
  expect(readOnboardingAnswer(answer)).toEqual({ status, remark, raw: answer })
})

describe('the stored status', () => {
  it('restricts nobody when the back end cannot be asked', async () => {
    connectDemo('11').once(PATH, offline)
    setOnboardingStatus('0')
    await refreshOnboardingStatus()
    expect(getOnboardingStatus()).toBe('')
  })

  it('takes nothing from an answer that outlived its session', async () => {
    connectDemo('11').once(PATH, after(clearSession))
    await refreshOnboardingStatus()
    expect(getOnboardingStatus()).toBe('')
  })

  it('is asked for before it holds anybody up', async () => {
    connectDemo('01')
    useUserStore()
    setOnboardingStatus('0')
    expect(await isStillPending()).toBe(false)
    expect(getOnboardingStatus()).toBe('1')
  })
})

describe('an admission while the app is open', () => {
  const ask = () => post('app/shop/follow', { shopId: 302 })

  it('lets the next write out, with the roles, pages and company that came with it', async () => {
    const { market } = connectDemo('11')
    const user = useUserStore()
    setOnboardingStatus('0')
    await resolvePublishTenant('supply')
    await expect(ask()).rejects.toMatchObject({ audit: true })

    const application = applications(market).find(({ applyId }) => applyId === 1011)!
    admit(market, application)
    await ask()
    const tenantCode = application.resultTenantCode
    expect([user.userInfo?.tenantCode, user.hasRole('seller')]).toEqual([tenantCode, true])
    expect(await resolvePublishTenant('supply')).toMatchObject({ mode: 'auto', tenantCode })
    expect(await loadVisibleRoutes()).toContain('/pages-trade/product/publish')
  })

  it.each([PATH, 'app/auth/tenants', 'app/auth/profile'])(
    'is asked about again when the answer of %s was lost',
    async (path) => {
      const { market, once } = connectDemo('11')
      const user = useUserStore()
      setOnboardingStatus('0')
      admit(
        market,
        applications(market).find(({ applyId }) => applyId === 1011)!,
      )
      once(path, offline)
      expect(await isStillPending()).toBe(false)
      expect(user.hasRole('seller')).toBe(false)
      await isStillPending()
      expect(user.hasRole('seller')).toBe(true)
      expect(awaitsDecision()).toBe(false)
    },
  )
})
