/*
 * Checks who is sent home from an inventory page. Each row puts one path on the mocked page stack,
 * connects the demo back end for the account in `as`, runs the gate once, and compares the calls
 * of the mocked `relaunch` and `toast`.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { toast } from '@/core/ui/feedback'
import { relaunch } from '@/platform/pages'
import { resetVisibleRoutes } from '@/store/visible-routes'
import { connectDemo, offline } from '../../tests/demo'
import { leaveClosedInventory } from './inventory-gate'

vi.mock('@/core/ui/feedback')
/**
 * Hoisted, because `vi.mock` runs before ordinary constants exist.
 */
const stack = vi.hoisted(() => [{ fullPath: '' }])
vi.mock('@/platform/pages', () => ({ pageStack: () => stack, relaunch: vi.fn() }))

beforeEach(() => {
  vi.resetAllMocks()
  resetVisibleRoutes()
})

it.each([
  { who: 'a merchant', as: '01', leaves: [] },
  { who: 'somebody without a shop', as: '02', leaves: [['/pages/index/index']] },
  { who: 'somebody without a shop, offline', as: '02', isOffline: true, leaves: [] },
  { who: 'a guest', as: '', leaves: [] },
  { who: 'somebody on another page', as: '02', page: '/pages-trade/shop/index', leaves: [] },
])('redirects $who: $leaves', async ({ as, isOffline, page = '/pages-inventory/sale/list', leaves }) => {
  stack[0]!.fullPath = page
  const { once } = connectDemo(as)
  if (isOffline) for (const path of ['app/home/bootstrap', 'app/route/visible']) once(path, offline)
  await leaveClosedInventory()
  expect(vi.mocked(relaunch).mock.calls).toEqual(leaves)
  // One message per relaunch, so the rows with an empty `leaves` also prove that nobody is told
  // off without being moved.
  expect(vi.mocked(toast).mock.calls).toEqual(leaves.map(() => ['进销存仅对入驻商户开放']))
})
