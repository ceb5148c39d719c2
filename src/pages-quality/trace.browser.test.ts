import { expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { relaunch } from '@/platform/pages'
import { batches } from '../../demo-backend/quality/gate'
import { startApp } from '../../tests/app'
import { connectDemo } from '../../tests/demo'
import TracePage from './trace.page.vue'

const { signIn } = startApp({ 'pages-quality/trace': TracePage })

it('removes the result when the user types another code', async () => {
  const demo = connectDemo()
  signIn(demo, '02')
  const codeOf = (id: number) => batches(demo.market).find(({ entryId }) => entryId === id)!.traceCode
  await relaunch(`/pages-quality/trace?code=${codeOf(7103)}`)
  await expect.element(page.getByText('快检筛查合格')).toBeVisible()

  await page.getByRole('textbox').fill(codeOf(7108))
  await expect.element(page.getByText('快检筛查合格')).not.toBeInTheDocument()
  await page.getByRole('button', { name: '查询', exact: true }).click()
  await expect.element(page.getByText('快检筛查不合格')).toBeVisible()
})
