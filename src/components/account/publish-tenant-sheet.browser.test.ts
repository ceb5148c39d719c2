import { expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page } from 'vitest/browser'
import { button, tap } from '../../../tests/screen'
import PublishTenantSheet from './publish-tenant-sheet.vue'

const COMPANIES = [{ tenantCode: '100101', companyName: '秦记蔬菜' }, { tenantCode: '100102' }]

const confirm = button('确定发布')

it.each([
  { preferred: '100102', chosen: '100102' },
  { preferred: '100109', chosen: '100101' },
])('preselects the company $chosen if $preferred is the default', async ({ preferred, chosen }) => {
  const onConfirm = vi.fn()
  render(PublishTenantSheet, { props: { show: true, list: COMPANIES, defaultTenantCode: preferred, onConfirm } })
  await tap(confirm)
  expect(onConfirm).toHaveBeenCalledExactlyOnceWith(chosen)
})

it('confirms the tapped company, and disables the button if there is none', async () => {
  const onConfirm = vi.fn()
  const sheet = await render(PublishTenantSheet, { props: { show: true, list: COMPANIES, onConfirm } })
  await tap(page.getByText('100102'))
  await sheet.rerender({ list: [{ tenantCode: '100100' }, ...COMPANIES] })
  await tap(confirm)
  expect(onConfirm).toHaveBeenCalledExactlyOnceWith('100102')

  await sheet.rerender({ list: [] })
  await expect.element(confirm).toBeDisabled()
})
