/*
 * Checks how role keys and user profiles from the back end become what the app works with. Keys
 * are read from several shapes and mapped to the app's role codes, which then decide the home page
 * and the modules.
 */
import { describe, expect, it } from 'vitest'
import { normalizeRoles, normalizeUserInfo, resolveHome, resolveModules, toKeyList } from './roles'

describe('toKeyList', () => {
  // An object counts by its property names, so q is listed although its value is false. Blank
  // items and objects without a key are dropped.
  it.each([
    { value: null, keys: [] },
    { value: '', keys: [] },
    { value: ' a, b ,,c ', keys: ['a', 'b', 'c'] },
    { value: [{ roleKey: 'x' }, ' y ', null, { value: 'z' }, { key: 7 }, {}], keys: ['x', 'y', 'z', '7'] },
    { value: { p: true, q: false }, keys: ['p', 'q'] },
    { value: 5, keys: ['5'] },
  ])('reads $value', ({ value, keys }) => {
    expect(toKeyList(value)).toEqual(keys)
  })
})

// The home page follows the order of ROLES, the modules follow the order of the user's keys. In
// the last case, qc_inspector adds just quality after the buyer's three, and owner adds nothing
// because it is not enabled.
it.each([
  { roles: [], home: '/pages/index/index', modules: [] },
  { roles: ['broker'], home: '/pages/index/index', modules: [] }, // this role is not enabled
  { roles: ['unknown'], home: '/pages/index/index', modules: [] },
  { roles: ['buyer', 'seller'], home: '/pages-trade/listing/manage', modules: ['trade', 'message', 'user'] },
  { roles: ['qc_inspector'], home: '/pages-quality/test', modules: ['quality', 'message', 'user'] },
  {
    roles: ['buyer', 'qc_inspector', 'owner'],
    home: '/pages/hall/purchase',
    modules: ['trade', 'message', 'user', 'quality'],
  },
])('$roles start at $home', ({ roles, home, modules }) => {
  expect(resolveHome(roles)).toBe(home)
  expect(resolveModules(roles)).toEqual(modules)
})

it('counts all quality staff as one role', () => {
  expect(normalizeRoles(['cashier', 'gate_keeper', 'buyer'])).toEqual(['inspector_org', 'buyer'])
})

it.each([
  { profile: { nickname: 'A', phonenumber: '1' }, info: { nickName: 'A', phone: '1' } },
  { profile: { nickname: 'A', nickName: 'B' }, info: { nickName: 'B' } },
  { profile: { nickName: 'A', userInfo: { nickName: 'B', userId: 5 } }, info: { nickName: 'B', userId: 5 } },
  { profile: null, info: null },
])('reads the user from $profile', ({ profile, info }) => {
  // toMatchObject allows further fields, as the result also keeps the back end's own spellings.
  if (info) expect(normalizeUserInfo(profile)).toMatchObject(info)
  else expect(normalizeUserInfo(profile)).toBeNull()
})
