/*
 * Checks `currentPosition` against a fake location plugin: the conversion of coordinates, and the
 * reasons given for failures.
 */
import { expect, it, vi } from 'vitest'
import { currentPosition } from './geolocation'

/**
 * Vitest moves `vi.mock` above the imports, so the spy it uses must be hoisted too.
 */
const getCurrentPosition = vi.hoisted(() => vi.fn())
vi.mock('@capacitor/geolocation', () => ({ Geolocation: { getCurrentPosition } }))

it('converts the position to the coordinates of Chinese maps', async () => {
  getCurrentPosition.mockResolvedValue({ coords: { latitude: 39.90733, longitude: 116.39127 } })
  const { latitude, longitude } = await currentPosition()
  expect([latitude.toFixed(4), longitude.toFixed(4)]).toEqual(['39.9087', '116.3975'])
})

// Only the number 1 becomes "auth deny". The other codes leave the plugin's message as it is.
it.each([
  [{ code: 1, message: 'User denied Geolocation' }, /deny/],
  [{ code: 'OS-PLUG-GLOC-0003', message: 'Location permission request was denied.' }, /permission/],
  [{ code: 3, message: 'Timeout expired' }, /^getLocation:fail Timeout expired$/],
])('gives the reason if there is no position: %o', async (refusal, errMsg) => {
  getCurrentPosition.mockRejectedValue(refusal)
  await expect(currentPosition()).rejects.toMatchObject({ errMsg: expect.stringMatching(errMsg) })
})
