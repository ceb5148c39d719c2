import { beforeEach, expect, it, vi } from 'vitest'
import { OnboardingStatus, setOnboardingStatus } from '@/core/session/onboarding-status'
import { modal, toast } from '@/core/ui/feedback'
import { visits } from '../../demo-backend/trade/visits'
import { connectDemo, offline } from '../../tests/demo'
import { reportVisit, VISIT_TARGET_LISTING, VISIT_TARGET_SHOP } from './visits'

vi.mock('@/core/ui/feedback', () => ({ toast: vi.fn(), modal: vi.fn() }))
beforeEach(() => void vi.clearAllMocks())

it('counts each visit, for the user or else for the phone', async () => {
  const { market, signIn } = connectDemo()
  reportVisit(VISIT_TARGET_LISTING, 2001)
  reportVisit(VISIT_TARGET_LISTING, 2001)
  reportVisit(VISIT_TARGET_LISTING, '')
  signIn('02')
  reportVisit(VISIT_TARGET_SHOP, 301)
  await expect.poll(() => visits(market)).toHaveLength(3)
  const [first, second, third] = visits(market)
  expect(first).toEqual({ targetType: '2', targetId: '2001', visitorKey: expect.stringMatching(/^a:[0-9a-z]{9,}$/) })
  expect(second).toEqual(first)
  expect(third).toEqual({ targetType: '3', targetId: '301', visitorKey: 'u:102' })
})

it('shows no message, neither after a failure nor while the user is under review', async () => {
  const { market, once } = connectDemo('11')
  setOnboardingStatus(OnboardingStatus.PENDING)
  once('app/visit/report', offline)
  reportVisit(VISIT_TARGET_LISTING, 2001)
  reportVisit(VISIT_TARGET_LISTING, 2002)
  await expect.poll(() => visits(market)).toHaveLength(1)
  expect(toast).not.toHaveBeenCalled()
  expect(modal).not.toHaveBeenCalled()
})
