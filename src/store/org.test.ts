/*
 * Runs the organisation and user stores against a demo back end and checks what a change of
 * company does to the token, the profile and the stored ids. Each test gets fresh stores from
 * `start`, and some queue a one-time answer with `once` to force a failure, a sign-out in
 * mid-request or an odd reply. Results are compared in the stores and in storage, since the stores
 * start from storage.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { getStored } from '@/platform/storage'
import { openSession } from '../../demo-backend/session'
import { after, answering, connectDemo, offline } from '../../tests/demo'
import { useOrgStore } from './org'
import { useUserStore } from './user'

vi.mock('@/platform/messages')

const OTHER_COMPANY = { id: '100102', tenantCode: '100102' }

/** The merchant 秦家旺, who owns the companies 100101 and 100102 and acts for the first. */
function start() {
  // The organisation store reads storage when it is created, so the demo has to be connected
  // first. The token is read before any switch, for later comparison.
  const demo = connectDemo('01')
  setActivePinia(createPinia())
  return { org: useOrgStore(), user: useUserStore(), token: getStored('token'), ...demo }
}

it('acts for the other company after a switch, in requests and on the phone', async () => {
  const { org, user, token } = start()
  await org.fetchOrgs()
  await org.switchTo(OTHER_COMPANY)
  expect(org.currentOrg?.name).toContain('青垄禾')
  expect(user.token).not.toBe(token)
  expect(getStored('token')).toBe(user.token)
  expect(user.userInfo?.tenantCode).toBe('100102')
  expect(getStored('userInfo')).toEqual(user.userInfo)

  // `switchTo` has set the company in the local profile. Fetching the profile again shows that the
  // back end acts for 100102 too.
  await user.fetchProfile()
  expect(user.userInfo?.tenantCode).toBe('100102')
})

it('keeps the token when the back end sends no other', async () => {
  const { org, user, token, once } = start()
  // With null as the answer, `answer?.token` is undefined, yet the company id is still stored.
  once('app/auth/org-switch', answering(null))
  await org.switchTo(OTHER_COMPANY)
  expect([user.token, getStored('orgId')]).toEqual([token, '100102'])
})

it('changes nothing when the switch fails', async () => {
  const { org, user, token, once } = start()
  once('app/auth/org-switch', offline)
  // The request rejects before `switchTo` writes anything, so `orgId` keeps the '' of a user who
  // has not switched yet.
  await expect(org.switchTo(OTHER_COMPANY)).rejects.toBeDefined()
  expect([user.token, user.userInfo?.tenantCode, getStored('orgId')]).toEqual([token, '100101', ''])
})

it('does not sign the user in again if they have signed out during the switch', async () => {
  const { org, user, once } = start()
  // The session ends before the answer is handled, so `isSameSession()` is false and `switchTo`
  // throws instead of storing a token.
  once('app/auth/org-switch', after(user.clear))
  await expect(org.switchTo(OTHER_COMPANY)).rejects.toBeDefined()
  expect([user.token, getStored('token'), getStored('orgId')]).toEqual(['', '', ''])
})

it.each([
  { who: 'an expired session', as: '01', company: '100102' },
  { who: 'a sign-out', as: '01', signsOut: true, company: '100101' },
  { who: 'another user', as: '06', company: '100103' },
])('returns to the last company only after an expired session: $who', async ({ as, signsOut, company }) => {
  const { org, user, market } = start()
  await org.switchTo(OTHER_COMPANY)
  await (signsOut ? user.logout() : user.clear())
  user.setAuth({ token: openSession(market.people.find(({ phonenumber }) => phonenumber.endsWith(as))!).token })
  await user.fetchProfile()
  await org.resume()
  // Asks the back end which company the session acts for, instead of relying on what `resume` has
  // set locally.
  await user.fetchProfile()
  expect(user.userInfo?.tenantCode).toBe(company)
})

it("never shows the next user the former one's companies", async () => {
  const { org, user } = start()
  await org.fetchOrgs()
  await org.switchTo(OTHER_COMPANY)
  user.clear()
  // These are still the same store objects: the auth event made them read the emptied storage
  // again.
  expect([org.orgs, org.currentOrgId, org.isOwner]).toEqual([[], '', false])
  expect([getStored('orgs'), getStored('isOwner')]).toEqual(['', ''])
})

// The flag goes through `Boolean`, so 1 counts as true. A bare array carries no flag, which gives
// false.
it.each([
  { answer: { list: [OTHER_COMPANY], isOwner: true }, orgs: [OTHER_COMPANY], isOwner: true },
  { answer: { list: [OTHER_COMPANY], isOwner: 1 }, orgs: [OTHER_COMPANY], isOwner: true },
  { answer: [OTHER_COMPANY], orgs: [OTHER_COMPANY], isOwner: false },
  { answer: {}, orgs: [], isOwner: false },
  { answer: { list: null }, orgs: [], isOwner: false },
  { answer: null, orgs: [], isOwner: false },
])('reads the companies out of $answer', async ({ answer, orgs, isOwner }) => {
  const { org, once } = start()
  once('app/auth/orgs', answering(answer))
  await org.fetchOrgs()
  expect([org.orgs, org.isOwner]).toEqual([orgs, isOwner])
  // Nothing has been switched, so `currentOrgId` is '' and `isAggregate` depends on `isOwner`
  // alone.
  expect(org.isAggregate).toBe(isOwner)
})
