/*
 * Follows a tab choice through the phone's storage: a stored value outside the list, a change, and
 * a second start.
 */
import { expect, it } from 'vitest'
import { nextTick, reactive } from 'vue'
import { getStored, setStored } from '@/platform/storage'
import { useStoredChoice } from './use-stored-choice'

it('restores the last choice, unless it is no longer offered', async () => {
  setStored('logistics_driver_tab', 'refused')
  const filters = reactive({ tab: useStoredChoice('logistics_driver_tab', ['all', 'doing']) })
  expect(filters.tab).toBe('all')
  filters.tab = 'doing'
  // The watcher that stores the choice is queued by the assignment, so storage is read one tick
  // later.
  await nextTick()
  expect(getStored('logistics_driver_tab')).toBe('doing')
  expect(useStoredChoice('logistics_driver_tab', ['all', 'doing']).value).toBe('doing')
})
