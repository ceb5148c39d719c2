/*
 * Checks that region lists come from storage for a day after the last request, and that a failed
 * request leaves nothing there.
 */
import { expect, it, onTestFinished, vi } from 'vitest'
import { getStored } from '@/platform/storage'
import { connectDemo, serverError } from '../../tests/demo'
import { regionsIn } from './region-lists'

const CHILDREN = 'app/region/children'
const BAODING = 84

async function namesIn(id: number) {
  return (await regionsIn(id)).map(({ regionName }) => regionName)
}

it('loads a list once a day', async () => {
  // Only `Date` is faked, so that timers used by the requests keep running.
  vi.useFakeTimers({ toFake: ['Date'] })
  onTestFinished(() => void vi.useRealTimers())
  const { market } = connectDemo()
  expect(await namesIn(BAODING)).toContain('徐水区')
  expect(await namesIn(37)).toContain('保定市')

  // From here on the back end has no regions, so a filled list must come from storage.
  market.regions = []
  vi.advanceTimersByTime(86_399_999)
  expect(await namesIn(BAODING)).toContain('徐水区')
  vi.advanceTimersByTime(1)
  expect(await namesIn(BAODING)).toEqual([])
  // The expired cache counts as empty when the new list is merged in, so the list for 37 is gone.
  expect(Object.keys((getStored('fyw_region_cache_v1') || { data: {} }).data)).toEqual(['84'])
})

it('stores nothing if the list fails to load', async () => {
  const { once } = connectDemo()
  // Several failures are queued so that a repeated request would fail as well.
  for (let tries = 0; tries < 3; tries++) once(CHILDREN, serverError)
  await expect(regionsIn(BAODING)).rejects.toBeTruthy()
  expect(getStored('fyw_region_cache_v1')).toBe('')
})
