/*
 * Takes the loader through a failure, a partly invalid answer and a cached call. The order
 * matters, since all steps share one policy.
 */
import { expect, it, vi } from 'vitest'
import { get } from '@/core/request/request'
import { loadSmsPolicy, smsPolicy } from './sms-policy'

vi.mock('@/core/request/request', () => ({ get: vi.fn() }))

it('uses default values for missing or invalid ones, and retries until the back end has answered', async () => {
  vi.mocked(get).mockRejectedValueOnce({ errMsg: 'request:fail' })
  await loadSmsPolicy()
  expect(smsPolicy).toEqual({ codeLength: 6, resendIntervalSeconds: 60, expireSeconds: 600 })

  // The text '90' and the 0 are both rejected, so these two fields keep their defaults.
  vi.mocked(get).mockResolvedValueOnce({ codeLength: 4, resendIntervalSeconds: '90', expireSeconds: 0 })
  await Promise.all([loadSmsPolicy(), loadSmsPolicy()])
  await loadSmsPolicy()
  expect(smsPolicy).toEqual({ codeLength: 4, resendIntervalSeconds: 60, expireSeconds: 600 })
  expect(get).toHaveBeenCalledTimes(2)
})
