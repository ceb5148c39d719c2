import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { clearSession, getOnboardingStatus, setOnboardingStatus } from '@/core/session'
import { emit } from '@/platform/events'
import { after, answering, connectDemo, offline } from '../../tests/demo'
import { currentTenantContext, loadTenantContext, readOnboardingAnswer, refreshOnboardingStatus } from './onboarding'
import { useOrgStore } from './org'
import { useUserStore } from './user'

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

  it('is put right after a guess', async () => {
    connectDemo('01')
    setOnboardingStatus('0')
    emit('fyw:onboarding:guessed')
    await vi.waitFor(() => expect(getOnboardingStatus()).toBe('1'))
  })
})

describe('the tenant context', () => {
  it('is asked for once a session, follows the company and ends with the session', async () => {
    const { once } = connectDemo('01')
    once(PATH, answering({ tenantType: 3, subject_type: '2' }))
    once(PATH, answering({ tenantType: 4 }))
    await Promise.all([loadTenantContext(), loadTenantContext()])
    expect(currentTenantContext.value).toMatchObject({ tenantCode: '100101', tenantType: '3', subjectType: '2' })

    await useOrgStore().switchTo({ id: '100102', tenantCode: '100102' })
    await loadTenantContext()
    expect(currentTenantContext.value).toMatchObject({ tenantCode: '100102', tenantType: '4', subjectType: '' })

    useUserStore().clear()
    await loadTenantContext()
    expect(currentTenantContext.value).toEqual({ token: '', tenantCode: '', tenantType: '', subjectType: '' })
  })
})
