/*
 * Checks how companies from two lists, applications and shops are merged into one row per company.
 * The tests build their input with `admission` and `change`, whose defaults all point to company
 * A, so each case states just what differs. The expected rows show which of several applications
 * counts, which status and action follow from it, and in what order the companies appear.
 */
import { expect, it } from 'vitest'
import type { OnboardingApplication } from '@/api/applications'
import type { PublishTenant } from '@/api/tenants'
import { mergeEnterpriseRows } from './enterprise-rows'

/**
 * Shares its code with `buyer`, so both become one row. Identity 11 occurs in both, once as a
 * string and once as a number, and under two names.
 */
const seller = {
  tenantCode: 'A',
  companyName: '甲菜行',
  identityRoleIds: [14, '11'],
  identityRoleNames: ['供货商', '商户'],
}
const buyer = {
  tenantCode: 'A',
  companyName: '另一个名',
  identityRoleIds: [11, 13],
  identityRoleNames: ['卖方', '采购商'],
}

type Fields = Partial<OnboardingApplication>

/** By default, the application was approved and company A was created from it. */
function admission(fields: Fields): OnboardingApplication {
  return { applyId: 1, applyType: '1', applyStatus: '1', resultTenantCode: 'A', companyName: '甲菜行', ...fields }
}
/**
 * By default a pending change of identities. It names its company in `applyTenantCode`, whereas an
 * admission has it in `resultTenantCode`.
 */
function change(fields: Fields): OnboardingApplication {
  return { applyId: 50, applyType: '4', applyStatus: '0', applyTenantCode: 'A', companyName: '甲菜行', ...fields }
}

function merge(applications: OnboardingApplication[], supply: PublishTenant[] = [], purchase: PublishTenant[] = []) {
  return mergeEnterpriseRows(supply, purchase, applications, [])
}

const own = [seller]

// Each row gives the applications, the companies that the user acts for, the status with its
// style, and the action. While a change is pending, the row offers no action of its own; after a
// refused one, the user can apply for a change again.
it.each([
  ['waits', [admission({ applyStatus: '0' })], own, '待审核 wait', '撤回申请'],
  ['was admitted', [admission({})], own, '已通过 off', '入驻变更'],
  ['was admitted, but the user does not act for it', [admission({})], [], '已通过 off', undefined],
  ['was refused', [admission({ applyStatus: '2' })], [], '已驳回 bad', '重新提交'],
  ['was withdrawn', [admission({ applyStatus: '3' })], [], '已撤回 off', '重新提交'],
  ['never applied', [], own, '已入驻 off', '入驻变更'],
  ['never applied, and changes', [change({})], own, '变更审核中 wait', undefined],
  ['was admitted, and changes', [admission({}), change({})], own, '变更审核中 wait', undefined],
  [
    'was admitted, and was refused a change',
    [admission({}), change({ applyStatus: '2' })],
    own,
    '已通过 off',
    '入驻变更',
  ],
  ['is only known from a change', [change({ applyStatus: '2' })], [], '已入驻 off', undefined],
])('shows the status of a company that %s', (_, applications, supply, status, action) => {
  // All applications of a case concern company A, so a second row would mean that they were not
  // joined.
  const [row, ...others] = merge(applications, supply)
  expect(others).toEqual([])
  expect(`${row!.statusText} ${row!.statusClass}`).toBe(status)
  expect(row!.action?.text).toBe(action)
})

it('joins the identities of both lists, and keeps the company name of the first', () => {
  // Identity 11 is counted once and keeps the name from the first list, "商户" rather than "卖方". The
  // identities 14 and 11 joined with 11 and 13 come out in the order 11, 13, 14.
  expect(merge([], [seller], [buyer])).toMatchObject([{ companyName: '甲菜行', roleText: '商户 · 采购商 · 供货商' }])
})

// The status outweighs the age: a higher `applyId` decides only between equals. The pair 100 and
// 99 shows that ids are compared as numbers, since as text "99" would come last.
it.each<[string, Fields[], number]>([
  ['an approved one before a pending one', [{ applyId: 9, applyStatus: '0' }, { applyId: 1 }], 1],
  [
    'a pending one before a refused one',
    [
      { applyId: 9, applyStatus: '2' },
      { applyId: 1, applyStatus: '0' },
    ],
    1,
  ],
  [
    'the newest of two refused ones',
    [
      { applyId: 100, applyStatus: '2' },
      { applyId: 99, applyStatus: '2' },
    ],
    100,
  ],
  [
    'a withdrawn one after all others',
    [
      { applyId: 9, applyStatus: '3' },
      { applyId: 1, applyStatus: '2' },
    ],
    1,
  ],
])('of several applications for a company, shows %s', (_, fields, applyId) => {
  expect(merge(fields.map(admission))).toMatchObject([{ applyId }])
  // The same applications in reverse must give the same row, so the result does not hang on the
  // order in which the back end lists them.
  expect(merge(fields.map(admission).reverse())).toMatchObject([{ applyId }])
})

// The approved change has the higher id, but the pending one is what the user can still withdraw.
it('shows a pending change rather than an approved one', () => {
  const changes = [
    change({ applyId: 60, applyStatus: '1' }),
    change({ applyId: 50, createTime: '2026-12-30T15:30:00' }),
  ]
  expect(merge(changes, own)).toMatchObject([
    { changeId: 50, changeText: '变更申请已提交 · 2026-12-30 15:30', changeAction: { text: '撤回变更' } },
  ])
})

it('says why a change was rejected', () => {
  const texts = ['需先租有档口', null].map(
    (auditRemark) => merge([change({ applyStatus: '2', auditRemark })])[0]!.changeText,
  )
  expect(texts).toEqual(['身份变更未通过：需先租有档口', '身份变更未通过'])
})

it('shows the last application for a company that does not exist yet', () => {
  // Without a company code, applications are joined by company name: 8 and 12 become one row, and
  // the refused one goes before the withdrawn one. The application with neither code nor name gets
  // no row, so four applications give two.
  const fields = { resultTenantCode: null, companyName: '丙果行', onboardingRoleNames: ['商户', '采购商'] }
  const rows = merge([
    admission({ ...fields, applyId: 8, applyStatus: '3' }),
    admission({ ...fields, applyId: 12, applyStatus: '2' }),
    admission({ ...fields, companyName: '' }),
    admission({ ...fields, companyName: '戊果行', applyStatus: null as never }),
  ])
  expect(rows).toMatchObject([
    { key: 'apply:12', tenantCode: '', roleText: '商户 · 采购商', canChange: false, statusText: '已驳回' },
    { companyName: '戊果行', statusText: '未知状态' },
  ])
})

it('sorts by pending applications, then by companies that can be changed, then by name', () => {
  const tenants = [
    { tenantCode: 'Z', companyName: '周记' },
    { tenantCode: 'B', companyName: '白记' },
  ]
  const rows = merge(
    [
      admission({ resultTenantCode: 'X', companyName: '阿记' }),
      admission({ resultTenantCode: '', companyName: '新记', applyStatus: '0' }),
    ],
    tenants,
  )
  // "阿记" would come first by name, but the user does not act for it and can't change it. "白记" goes
  // before "周记" by pronunciation; by character code it would be the other way round.
  expect(rows.map(({ companyName }) => companyName)).toEqual(['新记', '白记', '周记', '阿记'])
})

it('names the shop of a company', () => {
  const shops = [{ storeId: 1, storeName: '甲的店', tenantCode: 'A' }]
  expect(mergeEnterpriseRows([seller], [], [], shops)).toMatchObject([{ storeName: '甲的店' }])
})
