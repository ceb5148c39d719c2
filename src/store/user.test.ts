/*
 * Runs the user store against the demo back end and checks what new rights, a profile, a sign-out
 * and an expired session leave in the store, in the phone's storage and in the `fyw:auth:change`
 * events. `startSignedIn` prepares the storage and then creates the store from it. `once` sets the
 * answer to the next request for an address, and `lateAnswer` holds an answer back until `arrive`,
 * so that another call can overtake it.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { saveAccountProfile } from '@/api/account'
import { createErrand } from '@/core/request/errand'
import { getOnboardingStatus, setOnboardingStatus } from '@/core/session/onboarding-status'
import { on } from '@/platform/events'
import { systemModal } from '@/platform/messages'
import { relaunch } from '@/platform/pages'
import { getStored, setStored, storedKeys } from '@/platform/storage'
import { after, answering, connectDemo, lateAnswer } from '../../tests/demo'
import { useOrgStore } from './org'
import { useUserStore } from './user'

vi.mock('@/platform/messages')
vi.mock('@/platform/pages')

const changes = vi.fn()
// Registered once for the whole file, so the calls of one test must be cleared before the next.
on('fyw:auth:change', ({ isLogin }) => changes(isLogin))

/** The merchant 秦家旺, signed in before the app started. */
function startSignedIn({ roles = ['buyer', 'seller'], perms = ['listing:add'] } = {}) {
  // This also stores the token that is returned below. Nothing else here writes one.
  const demo = connectDemo('01')
  setStored('roles', roles)
  setStored('perms', perms)
  setStored('orgId', '100101')
  // A status that isn't empty shows later whether `clearCaches` has run.
  setOnboardingStatus('1')
  // The store copies the token, roles and permissions into refs when it is created. It therefore
  // needs a new Pinia, and the stored values must be there first.
  setActivePinia(createPinia())
  return { user: useUserStore(), token: getStored('token'), ...demo }
}

beforeEach(() => {
  changes.mockClear()
})

describe('setAuth', () => {
  // `isOtherSet` compares sorted sets: "seller, buyer" equals "buyer, seller", but "buyer, farmer"
  // differs although it also has two roles. An empty list counts as given and takes all
  // permissions away, while a list that is left out changes nothing.
  it.each([
    { given: 'the same rights in another order', auth: { roles: ['seller', 'buyer'] }, isEmitted: false },
    { given: 'another name', auth: { userInfo: { nickName: '李' } }, isEmitted: false },
    { given: 'one role more', auth: { roles: ['buyer', 'seller', 'farmer'] }, isEmitted: true },
    { given: 'one role in place of another', auth: { roles: ['buyer', 'farmer'] }, isEmitted: true },
    { given: 'no permissions any more', auth: { perms: [] }, isEmitted: true },
  ])('emits an event only if the rights have changed: $given', ({ auth, isEmitted }) => {
    const { user, token } = startSignedIn()
    // The token is the current one, so only the roles and permissions decide whether this is a
    // change.
    user.setAuth({ token, ...auth })
    expect(changes.mock.calls).toEqual(isEmitted ? [[true]] : [])
    expect(getOnboardingStatus()).toBe(isEmitted ? '' : '1')
    expect(getStored('orgId')).toBe('100101')
  })

  it('starts a new session', () => {
    const { user } = startSignedIn()
    // A new token is a change by itself, even without roles or permissions.
    user.setAuth({ token: 'next' })
    expect([user.token, getStored('token'), getOnboardingStatus()]).toEqual(['next', 'next', ''])
    expect(changes.mock.calls).toEqual([[true]])
  })

  it('keeps the stored token if none is passed', () => {
    const { user } = startSignedIn()
    // Written past the store, whose ref still has the old token until `setAuth` reads the storage
    // again.
    setStored('token', 'of the other company')
    user.setAuth({ userInfo: { nickName: '李' } })
    expect([user.token, getStored('token')]).toEqual(['of the other company', 'of the other company'])
  })
})

describe('fetchProfile', () => {
  // `rolePermission` goes before `roles` unless it is empty, and `menuPermission` before `perms`
  // unless it is missing. A text with commas becomes a list. Rights that are missing or empty in
  // the profile leave the current ones: the first row has no permissions, so `listing:add` stays.
  it.each([
    { profile: { rolePermission: ['farmer'], roles: 'buyer' }, roles: ['farmer'], perms: ['listing:add'] },
    { profile: { rolePermission: [], roles: 'buyer,seller', perms: 'a' }, roles: ['buyer', 'seller'], perms: ['a'] },
    { profile: { menuPermission: ['m'], perms: ['p'] }, roles: ['buyer', 'seller'], perms: ['m'] },
    { profile: null, roles: ['buyer', 'seller'], perms: ['listing:add'] },
  ])('reads the rights from $profile', async ({ profile, roles, perms }) => {
    const { user, once } = startSignedIn()
    once('app/auth/profile', answering(profile))
    await user.fetchProfile()
    expect([user.roles, user.perms]).toEqual([roles, perms])
    expect([getStored('roles'), getStored('perms')]).toEqual([roles, perms])
  })

  it('ignores a late answer for the previous company', async () => {
    const { user, once } = startSignedIn()
    // The token stays the same, so it can't tell the late profile of the old company from one of
    // the new company.
    once('app/auth/org-switch', answering(null)) // without a new token
    const late = lateAnswer()
    once('app/auth/profile', late.answer)
    const profile = user.fetchProfile()
    await useOrgStore().switchTo({ id: '100102', tenantCode: '100102' })
    late.arrive()
    await profile
    expect(user.userInfo?.tenantCode).toBe('100102')
  })

  it('keeps what the user has changed while the profile was loading', async () => {
    const { user, once } = startSignedIn()
    const late = lateAnswer()
    once('app/auth/profile', late.answer)
    const starting = user.fetchProfile()
    // The save counts as a write. If the first request began after 4 writes, the next one begins
    // after 5, so it has another key and does not share the running request. Once it is stored,
    // `writesBeforeProfile` is 5 and the late answer with 4 is dropped.
    await saveAccountProfile({ nickName: '秦掌柜' }, createErrand())
    await user.fetchProfile()
    late.arrive()
    await starting
    expect(user.userInfo?.nickName).toBe('秦掌柜')
  })

  it('drops an answer that comes after the end of its session', async () => {
    const { user, once } = startSignedIn()
    // The session ends before the answer is used, so `fetchProfile` returns before `setAuth` could
    // store the user again.
    once('app/auth/profile', after(user.clear))
    await user.fetchProfile()
    expect(user.userInfo).toBeNull()
    expect(getStored('userInfo')).toBe('')
  })
})

describe('the end of a session', () => {
  it("removes the user's data at once, and signs the old session out at the back end", async () => {
    const { user, token, once } = startSignedIn()
    // `forgetStored` cuts this key and `wh_ratio_箱` down to their prefixes to find them in
    // `USER_KEYS`. `appThemeIndex` is not listed there, so it stays.
    setStored('myAvatarUrl:5', 'https://oss.example.com/5.png')
    setStored('orgs', [{ id: 9 }])
    setStored('loginRedirect', '/pages/mine/index')
    setStored('wh_ratio_箱', 30)
    setStored('appThemeIndex', 1)
    const fetch = vi.spyOn(globalThis, 'fetch')
    // The back end never answers, and `logout` is not awaited. The checks below therefore see only
    // what happens before its first `await`.
    once('app/auth/logout', () => new Promise(() => {}))
    void user.logout()
    expect(user.isLogin).toBe(false)
    // The request must be built before `clear` deletes the token, or it would go out without it.
    expect(fetch.mock.calls[0]![1]!.headers).toMatchObject({ Authorization: `Bearer ${token}` })
    // `announce` changes the data epoch, which is not a value of the user.
    expect(storedKeys().filter((key) => key !== 'dataEpoch')).toEqual(['appThemeIndex'])
    expect(changes.mock.calls).toEqual([[false]])
  })

  it('is not undone by a late answer to a switch of companies', async () => {
    const { user, once } = startSignedIn()
    const late = lateAnswer()
    once('app/auth/org-switch', late.answer)
    const switched = useOrgStore().switchTo({ id: '100102', tenantCode: '100102' })
    await user.logout()
    // The switch succeeds at the back end only after the sign-out. It has to reject, or it would
    // store a token and a company for a user who has left.
    late.arrive()
    await expect(switched).rejects.toBeDefined()
    expect([user.isLogin, getStored('token'), getStored('orgId')]).toEqual([false, '', ''])
  })

  it('keeps what the user has begun if the session has only expired', () => {
    const { user } = startSignedIn()
    setStored('loginRedirect', '/pages/mine/index')
    setStored('tpySelectedRole', 'BROKER')
    // `clear` alone deletes the "session" keys. The two keys above are marked "signOut", so only
    // `logout` or another user's sign-in removes them.
    user.clear()
    expect([getStored('token'), getStored('loginRedirect'), getStored('tpySelectedRole')]).toEqual([
      '',
      '/pages/mine/index',
      'BROKER',
    ])
  })

  it('emits no event if nobody was signed in', () => {
    const { user } = startSignedIn()
    user.clear()
    // The first `clear` ended a real session and emitted an event, which must not count here.
    changes.mockClear()
    // A leftover without a token: it is still deleted, but `hadSession` is false.
    setStored('roles', ['seller'])
    user.clear()
    expect(getStored('roles')).toBe('')
    expect(changes).not.toHaveBeenCalled()
  })
})

// `hasRole` searches the back end's names together with those that `normalizeRoles` derives from
// them, which is how `market_manager` also passes as `inspector_org`. `includesKey` refuses an
// empty key before it looks for `superadmin`.
it.each([
  { roles: ['market_manager'], key: 'market_manager', has: true },
  { roles: ['market_manager'], key: 'inspector_org', has: true },
  { roles: ['market_manager'], key: 'qc_inspector', has: false },
  { roles: ['superadmin'], key: 'anything', has: true },
  { roles: ['superadmin'], key: '', has: false },
])('says whether a user with the roles $roles has the role "$key": $has', ({ roles, key, has }) => {
  expect(startSignedIn({ roles }).user.hasRole(key)).toBe(has)
})

it('keeps the user signed in if the storage is full, and shows a warning', () => {
  const { user } = startSignedIn()
  vi.stubGlobal('localStorage', {
    ...localStorage,
    getItem: () => null,
    removeItem: () => {},
    setItem: () => {
      throw new DOMException('', 'QuotaExceededError')
    },
  })
  // Neither the token nor the roles can be written, but only `storeToken` shows a message, so
  // there is exactly one. `getStored` still returns both although `getItem` gives null.
  user.setAuth({ token: 'next', roles: ['buyer'] })
  expect([user.isLogin, getStored('token'), getStored('roles')]).toEqual([true, 'next', ['buyer']])
  expect(systemModal).toHaveBeenCalledOnce()
  // Removes the values of this session before the real storage is back, so that they don't reach
  // the next tests.
  user.clear()
  vi.unstubAllGlobals()
})

it('ignores stored roles that are not a list', () => {
  // Without the check in `storedKeysOf`, `hasRole` would spread the text into single letters.
  expect(startSignedIn({ roles: 'seller' as never }).user.roles).toEqual([])
})

it('opens the home page of the role', async () => {
  const { user } = startSignedIn({ roles: ['seller'] })
  // `home` is computed from the roles, so a seller lands on the page for managing listings.
  await user.gotoHome()
  expect(relaunch).toHaveBeenCalledExactlyOnceWith('/pages-trade/listing/manage')
})
