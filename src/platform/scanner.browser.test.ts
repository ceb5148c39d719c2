import { expect, it, vi } from 'vitest'
import { scan } from './scanner'

it('opens one camera for a double tap, and another one later', async () => {
  const openCamera = vi.spyOn(navigator.mediaDevices, 'getUserMedia')
  openCamera.mockRejectedValue(new DOMException('', 'NotAllowedError'))
  const failures = await Promise.allSettled([scan(), scan()])
  expect(failures).toMatchObject([
    { reason: { errMsg: 'scan:fail permission denied' } },
    { reason: { errMsg: 'scan:fail cancel' } },
  ])
  expect(openCamera).toHaveBeenCalledOnce()
  await expect(scan()).rejects.toMatchObject({ errMsg: 'scan:fail permission denied' })
})
