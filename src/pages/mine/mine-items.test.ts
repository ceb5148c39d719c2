/*
 * Checks how mineItems turns a designed page into the one a user sees, and the helpers that supply
 * its input: the current company, the archive link and the onboarding notice. All input is passed
 * as plain objects, so no page is mounted. The company and its archive entry are shared by several
 * tests, which spread them into new objects and don't change them.
 */
import { describe, expect, it } from 'vitest'
import type { DiyItem } from '@/api/diy'
import { archiveEntry, currentCompany, onboardingNotice, mineItems, TILLPAY_ENTRY } from './mine-items'

const company = { tenantName: '秦记蔬菜', tenantCode: '100101' }
/**
 * The assertion holds because archiveEntry returns undefined only for an empty code or the
 * platform's own.
 */
const archive = archiveEntry(company)!
const [a, b] = [
  { text: 'A', linkUrl: '/a' },
  { text: 'B', linkUrl: '/b' },
]
/**
 * It has no linkUrl, so only the archiveSelf flag can get it removed from the designed entries.
 */
const oldArchive = { text: '档案', archiveSelf: true }

describe('the icon grid', () => {
  // params.items has to come first: the merged list is written there, while data keeps the entries
  // of the back end. In the last case, data still holds all three old entries.
  const textsOf = ({ params, data }: DiyItem) =>
    ((params?.items ?? data) as { text: string }[]).map(({ text }) => text).join(' ')

  it.each<{ holds: string; grid: DiyItem; shown: string }>([
    { holds: 'entries of its designer', grid: { params: { items: [a, b] } }, shown: '禾田付 我的档案 A B' },
    { holds: 'entries of the back end', grid: { data: [a] }, shown: '禾田付 我的档案 A' },
    { holds: 'nothing', grid: {}, shown: '禾田付 我的档案' },
    { holds: 'them already', grid: { data: [TILLPAY_ENTRY, a, oldArchive] }, shown: '禾田付 我的档案 A' },
  ])('with $holds shows "$shown"', ({ grid, shown }) => {
    const [item] = mineItems([{ type: 'navBar', ...grid }], { company, entries: [TILLPAY_ENTRY, archive] })
    expect(textsOf(item!)).toBe(shown)
  })
})

it('hides menus from guests, and shows applicants the status of their application', () => {
  const designed = ['basicInfo', 'navBar', 'myOrder', 'linkList'].map((type) => ({ type }))
  // Without overrides the entries are empty, which makes the user a guest. flatMap drops the null
  // that stands in for a missing notice, so the guest's basicInfo, null and myOrder become two
  // types.
  const typesFor = (own: Partial<Parameters<typeof mineItems>[1]>) =>
    mineItems(designed, { company, entries: [], ...own }).flatMap((item) => item?.type ?? [])
  expect(typesFor({})).toEqual(['basicInfo', 'myOrder'])
  expect(typesFor({ entries: [TILLPAY_ENTRY], notice: onboardingNotice('0', []) })).toEqual([
    'basicInfo',
    'notice',
    'navBar',
    'myOrder',
    'linkList',
  ])
})

it.each([
  { status: '0', roles: ['seller'], text: '入驻审核中' },
  { status: 'none', roles: [], text: '入驻后' },
  { status: '2', roles: [], text: '入驻申请未通过' },
  { status: '3', roles: [], text: '入驻后' },
  { status: 'none', roles: ['driver'], text: undefined },
  { status: '2', roles: ['driver'], text: undefined },
  { status: '1', roles: [], text: undefined },
])('for the onboarding status "$status" and the roles $roles, shows "$text"', ({ status, roles, text }) => {
  // Only the beginning is compared, because the notice appends an arrow and its text may be
  // longer. If text is undefined, slice keeps the whole string, so an unexpected notice still
  // fails the test.
  expect(onboardingNotice(status, roles)?.params.text.slice(0, text?.length)).toBe(text)
})

// A company marked as current wins over the profile's code. A code that matches no company is
// kept, with an empty name.
it.each([
  { code: '100102', marked: '100101', current: { tenantName: '秦记', tenantCode: '100101' } },
  { code: '100102', marked: '', current: { tenantName: '青垄禾', tenantCode: '100102' } },
  { code: '100109', marked: '', current: { tenantName: '', tenantCode: '100109' } },
  { code: undefined, marked: '', current: { tenantName: '', tenantCode: '' } },
])('finds $current if "$marked" is marked as current and $code is in the profile', ({ code, marked, current }) => {
  const companies = [
    { id: 1, name: '秦记', tenantCode: '100101' },
    { id: 2, name: '青垄禾', tenantCode: '100102' },
  ].map((own) => ({ ...own, current: own.tenantCode === marked }))
  expect(currentCompany(companies, code)).toEqual(current)
})

it.each(['', '000000'])('has no archive for the company "%s"', (tenantCode) => {
  expect(archiveEntry({ ...company, tenantCode })).toBeUndefined()
})
