/*
 * Drives the trace page in a browser against the demo back end. One code comes in through the
 * page's query, then another is typed over it. The old verdict has to vanish on typing alone,
 * before the query button is tapped.
 */
import { expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { relaunch } from '@/platform/pages'
import { batches } from '../../demo-backend/quality/gate'
import { startApp } from '../../tests/app'
import { connectDemo } from '../../tests/demo'
import { expectText, tap } from '../../tests/screen'
import TracePage from './trace.page.vue'

const { signIn } = startApp({ 'pages-quality/trace': TracePage })

it('removes the result when the user types another code', async () => {
  const demo = connectDemo()
  signIn(demo, '02')
  const codeOf = (id: number) => batches(demo.market).find(({ entryId }) => entryId === id)!.traceCode
  await relaunch(`/pages-quality/trace?code=${codeOf(7103)}`)
  await expectText('快检筛查合格')

  await page.getByRole('textbox').fill(codeOf(7108))
  await expect.element(page.getByText('快检筛查合格')).not.toBeInTheDocument()
  await tap('查询')
  await expectText('快检筛查不合格')
})
