/*
 * Checks in a browser that `restoreBackup` lets the newer of a `localStorage` value and its
 * database copy win.
 */
import { beforeEach, expect, it } from 'vitest'
import { getStored, removeStored, setStored } from './storage'
import { restoreBackup } from './storage-backup'

const scan = (code: string) => ({ code, at: 1 })
const scans = () => (getStored('warehouse_scan_pending') || []).map(({ code }) => code)

/**
 * Remembers `localStorage` as it is on the disk now. The returned function goes back to that, as if the phone had died.
 */
function noteDisk() {
  const stored = { ...localStorage }
  return () => {
    localStorage.clear()
    Object.assign(localStorage, stored)
  }
}

beforeEach(() => {
  setStored('warehouse_scan_pending', [scan('P01-1')])
  localStorage.setItem('token', '"1"')
})

it.each([
  { name: 'the latest value', change: () => setStored('warehouse_scan_pending', [scan('P01-2')]), left: ['P01-2'] },
  { name: 'no deleted value', change: () => removeStored('warehouse_scan_pending'), left: [] },
])('restores $name after the phone has died', async ({ change, left }) => {
  const die = noteDisk()
  change()
  // This takes `lastingChange` back too, so the copy in the database now has the later time.
  die()
  await restoreBackup()
  expect(scans()).toEqual(left)
  // `token` is not a backed-up key, so restoring must leave it alone.
  expect(getStored('token')).toBe('1')
})

it('does not restore an outdated copy', async () => {
  const { open } = indexedDB
  indexedDB.open = () => {
    throw new DOMException('', 'UnknownError')
  }
  setStored('warehouse_scan_pending', [scan('P01-2')])
  // `setStored` has already called `open` by now and moved `lastingChange` on, so the copy from
  // `beforeEach` counts as outdated.
  indexedDB.open = open
  await restoreBackup()
  expect(scans()).toEqual(['P01-2'])
})
