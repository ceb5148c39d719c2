/*
 * Checks which items of a designed page a user gets to see: by login, company, role and
 * permission, by onboarding status and by quality capabilities. `enter` connects the demo back end
 * for an account and starts a new store; the tests then load or set the state that the rules read
 * before they ask for the visibility. The last test covers how lists are read from texts.
 */
import { createPinia, setActivePinia } from 'pinia'
import { describe, expect, it, vi } from 'vitest'
import type { DiyItem } from '@/api/diy'
import { setOnboardingStatus } from '@/core/session/onboarding-status'
import { refreshQualityCapability } from '@/store/quality-capability'
import { loadTenantContext } from '@/store/tenant-context'
import { answering, connectDemo } from '../../../tests/demo'
import { diyItemLink, filterVisibleDiyItems, isDiyItemVisible, toStringList } from './visibility'

vi.mock('@/platform/messages')

/**
 * Without an account, the user is a guest. The new Pinia keeps one account's company and
 * permissions from reaching the next.
 */
function enter(account?: string) {
  const demo = connectDemo(account)
  setActivePinia(createPinia())
  return demo
}

/** Account 01 is a merchant of the company 100101 (tenant type 2), account 10 is the administrator. */
it.each<{ item: DiyItem | null; visibleTo: Record<string, boolean> }>([
  { item: null, visibleTo: { '01': false } },
  { item: {}, visibleTo: { guest: true, '01': true } },
  { item: { visible: {} }, visibleTo: { guest: false, '01': true } },
  { item: { params: { visible: {} } }, visibleTo: { guest: false } },
  { item: { visible: { loginRequired: false } }, visibleTo: { guest: true } },
  { item: { visible: { tenantCodes: ['100101', 100201] } }, visibleTo: { '01': true, '02': true, '03': false } },
  { item: { visible: { loginRequired: false, tenantCodes: '100101' } }, visibleTo: { guest: false } },
  { item: { visible: { tenantTypes: '1, 2' } }, visibleTo: { '01': true } },
  { item: { visible: { tenantTypes: '1' } }, visibleTo: { '01': false } },
  { item: { visible: { loginRequired: false, tenantTypes: '1' } }, visibleTo: { guest: true } },
  { item: { visible: { roles: 'buyer,farmer' } }, visibleTo: { '01': false, '02': true, '10': true } },
  { item: { roles: ['seller'], params: { roles: 'buyer' } }, visibleTo: { guest: false, '01': true, '02': false } },
  { item: { params: { perms: 'shop:product:add' } }, visibleTo: { guest: false, '01': true, '02': false, '10': true } },
  { item: { roles: 'seller', perms: 'nobody:has:it' }, visibleTo: { '01': false } },
])('shows $item to these users: $visibleTo', async ({ item, visibleTo }) => {
  for (const [account, isVisible] of Object.entries(visibleTo)) {
    enter(account === 'guest' ? undefined : account)
    // The rules read the tenant context synchronously, so it must be loaded first. A guest has no
    // tenant type, which skips that check: `tenantTypes: '1'` hides an item from account 01, of
    // type 2, but not from a guest if no login is required.
    await loadTenantContext()
    // The account is part of the compared value, so a failure shows which user it concerns.
    expect([account, isDiyItemVisible(item)]).toEqual([account, isVisible])
  }
})

it('hides links to forms while the application is under review', () => {
  enter('11')
  const links = ['/pages-trade/listing/manage', '/pages-trade/hall/supply', '']
  const items = links.map((url) => ({ params: { url } }))
  // Status '0' means that the review is pending. Only the first link starts with a locked prefix;
  // an item without a link stays visible.
  setOnboardingStatus('0')
  expect(filterVisibleDiyItems(items).map(diyItemLink)).toEqual(links.slice(1))
  setOnboardingStatus('1')
  expect(filterVisibleDiyItems(items)).toEqual(items)
})

describe('links to the archives', () => {
  const archive = { linkUrl: '/pages-archive/merchant/detail?tenantCode=100101' }

  it.each([
    { capabilities: ['trace', 'bookingMy'], open: false },
    { capabilities: [], open: false },
    { capabilities: ['trace', 'test'], open: true },
    { capabilities: null, open: true },
  ])('are visible: $open, with the capabilities $capabilities', async ({ capabilities, open }) => {
    enter('01').once('app/quality/capabilities', answering(capabilities))
    // Two overlapping refreshes must still end with the capabilities of the single queued answer.
    await Promise.all([refreshQualityCapability(), refreshQualityCapability()])
    expect(isDiyItemVisible(archive)).toBe(open)
    // `archiveSelf` marks the user's own archive, which stays visible whatever the capabilities
    // are.
    expect(isDiyItemVisible({ ...archive, archiveSelf: true })).toBe(true)
  })
})

it.each([
  [null, []],
  ['a, b,,c', ['a', 'b', 'c']],
  [
    ['', 'x', 3],
    ['x', '3'],
  ],
])('reads %j as the list %j', (texts, list) => {
  // Texts are split at commas and trimmed, numbers become texts, and empty entries are dropped.
  expect(toStringList(texts)).toEqual(list)
})
