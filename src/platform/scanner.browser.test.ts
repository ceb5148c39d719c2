/*
 * Checks in a browser that of two overlapping scans only the first asks for the camera.
 */
import { expect, it, vi } from 'vitest'
import { scan } from './scanner'

it('opens the camera once for a double tap, and again for a later one', async () => {
  const openCamera = vi.spyOn(navigator.mediaDevices, 'getUserMedia')
  openCamera.mockRejectedValue(new DOMException('', 'NotAllowedError'))
  const failures = await Promise.allSettled([scan(), scan()])
  expect(failures).toMatchObject([
    { reason: { errMsg: 'scan:fail permission denied' } },
    { reason: { errMsg: 'scan:fail cancel' } },
  ])
  expect(openCamera).toHaveBeenCalledOnce()
  // The failed scan has reset `isScanning` in its `finally`; otherwise this call would fail with
  // `cancel`.
  await expect(scan()).rejects.toMatchObject({ errMsg: 'scan:fail permission denied' })
})
