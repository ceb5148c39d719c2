/*
 * Checks which tabs users see in transport and in warehouses, by comparing the tab keys in order.
 * Warehouse tabs also depend on the stored role, so the storage is set up anew for each row.
 */
import { expect, it } from 'vitest'
import { removeStored, setStored } from '@/platform/storage'
import { transportTabs, warehouseTabs } from './logistics-tabs'

const keysOf = (tabs: readonly { key: string }[]) => tabs.map(({ key }) => key).join(' ')

it.each([
  ['driver', 'LONG_HAUL', 'hall order receipt message mine'],
  ['driver', '', 'hall order message mine'],
  ['admin', '', 'stat billing order perm'],
  ['dispatcher', 'LONG_HAUL', 'ship order message mine'],
])('shows a transport %s of type "%s" the tabs %s', (role, driverType, keys) => {
  expect(keysOf(transportTabs(role, driverType))).toBe(keys)
})

it.each([
  ['warehouse_boss', 'warehouse_qc', 'board doc message mine'],
  ['merchant', 'warehouse_qc', 'doc message mine'],
  ['', '', 'work doc message mine'],
])('in a warehouse, shows the role "%s" with the former role "%s" the tabs %s', (role, stored, keys) => {
  removeStored('warehouse_role')
  if (stored) setStored('warehouse_role', stored)
  expect(keysOf(warehouseTabs(role))).toBe(keys)
})
