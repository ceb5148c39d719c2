/*
 * Tests the company field against the demo back end, signed in as accounts that differ in the
 * companies they act for. `show` connects an account and renders the field, and `tenantCode` holds
 * the choice that the field reports back.
 */
import { beforeEach, expect, it } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page } from 'vitest/browser'
import { h, ref } from 'vue'
import { clearPublishTenantCache } from '@/store/publish-tenants'
import { connectDemo } from '../../../tests/demo'
import { button, expectText, tap, wait } from '../../../tests/screen'
import CompanyField from './company-field.vue'

const tenantCode = ref('')
const loading = page.getByText('加载中…')

function show(account: string, code = '') {
  connectDemo(account)
  tenantCode.value = code
  render(() =>
    h(CompanyField, {
      entry: 'purchase',
      label: '采购企业',
      hint: '发票、合同与对账都记在这家企业名下',
      title: '选择采购企业',
      subtitle: '以这家企业的名义下单',
      confirmText: '用这家企业采购',
      modelValue: tenantCode.value,
      'onUpdate:modelValue': (value: string) => (tenantCode.value = value),
    }),
  )
}

// The store's cache outlives a single test, and the next test may use another account.
beforeEach(clearPublishTenantCache)

it('asks a user with several companies to choose one, and lets them change it', async () => {
  show('01')
  await tap(/保定青垄禾/)
  await tap('用这家企业采购')
  expect(tenantCode.value).toBe('100102')
  await tap(/保定青垄禾/)
  await tap(/丰屿湾秦记/)
  await tap('用这家企业采购')
  expect(tenantCode.value).toBe('100101')
})

// Account 01 could choose, but already has a code. Account 02 gets its company without a tap.
// Account 12 ends with no company and doesn't even show the loading row.
it.each([
  { account: '01', code: '100102', expected: '100102', says: '保定青垄禾农产品有限公司' },
  { account: '02', code: '', expected: '100201', says: '石家庄禾汀鲜配供应链有限公司' },
  { account: '12', code: '', expected: '', says: '' },
])('asks nothing if account $account acts for "$expected"', async ({ account, code, expected, says }) => {
  show(account, code)
  expect(loading.elements()).toHaveLength(expected ? 1 : 0) // the row is there while the company loads
  if (says) await expectText(says)
  // Account 12 has no text to wait for, so a pause comes before the checks that nothing has
  // appeared.
  await wait(100)
  expect(tenantCode.value).toBe(expected)
  expect(loading.elements()).toEqual([])
  expect(button('用这家企业采购').elements()).toEqual([])
})
