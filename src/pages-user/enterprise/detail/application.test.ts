/*
 * Checks that a history holds the applications of one company, newest first, and that an
 * application without a company stands alone.
 */
import { expect, it } from 'vitest'
import type { OnboardingApplication } from '@/api/applications'
import { applicationHistory } from './application'

function application(applyId: number, fields: Partial<OnboardingApplication>): OnboardingApplication {
  return { applyId, applyType: '1', applyStatus: '1', ...fields }
}

/**
 * This one and the next carry the code 'A' in different fields, yet must end up in one history.
 */
const admitted = application(1, { resultTenantCode: 'A', createTime: '2025-03-01T08:00:00' })
const changed = application(2, { applyTenantCode: 'A', createTime: '2026-03-01T08:00:00' })
/**
 * Neither this one nor the next has a company code; two blank codes must not count as the same
 * company.
 */
const refused = application(3, { createTime: '2026-05-01T08:00:00' })
const other = application(4, { createTime: '2026-06-01T08:00:00' })
const all = [admitted, changed, refused, other]

it.each([
  ['the company', admitted, [changed, admitted]],
  ['the company, from its change', changed, [changed, admitted]],
  ['no company yet', refused, [refused]],
])('lists the history of %s', (_, one, history) => {
  expect(applicationHistory(one, all)).toEqual(history)
})
