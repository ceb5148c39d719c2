/*
 * The epoch and the last bump live in the module and outlast each test, so the tests compare with
 * a starting value or import the module afresh.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { getStored, setStored } from '@/platform/storage'
import { bumpDataEpoch, dataEpoch } from './data-epoch'

beforeEach(() => localStorage.clear())

describe('the data epoch', () => {
  it('counts bumps within 300 ms as one', () => {
    vi.useFakeTimers()
    const start = dataEpoch.value
    // The bumps fall at 0, 100, 299 and 300 ms. Ignored ones do not prolong the pause, so the last
    // one counts.
    const grown = [0, 100, 199, 1].map((ms) => {
      vi.advanceTimersByTime(ms)
      bumpDataEpoch()
      return dataEpoch.value - start
    })
    expect(grown).toEqual([1, 1, 1, 2])
    expect(getStored('dataEpoch')).toBe(start + 2)
    vi.useRealTimers()
  })

  it('counts each change of company, however quickly they follow', () => {
    const start = dataEpoch.value
    for (const company of ['100101', '100102', '100102']) {
      setStored('orgId', company)
      bumpDataEpoch()
    }
    // The third bump repeats the company within the pause.
    expect(dataEpoch.value).toBe(start + 2)
  })

  it.each([
    ['7', 7],
    ['0', 1],
    ['-3', 1],
    ['"x"', 1],
  ])('stored as %s starts at %i', async (stored, start) => {
    localStorage.setItem('dataEpoch', stored)
    // The stored number is read only on import.
    vi.resetModules()
    expect((await import('./data-epoch')).dataEpoch.value).toBe(start)
  })
})
