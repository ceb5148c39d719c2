/*
 * Checks the form for a self-check after a loan in a browser: what a user may do while viewing
 * another company, and how the date follows the clock. The second test moves the system date, so
 * it compares with dayText() at each step and not with a fixed day.
 */
import { expect, it, vi } from 'vitest'
import { setViewTenant } from '@/api/finance'
import { listPostloanChecks } from '@/api/finance-support'
import { dayAfter, dayText } from '@/core/format/days'
import { push } from '@/platform/pages'
import { startApp } from '../../../tests/app'
import { connectDemo } from '../../../tests/demo'
import { choose, expectText, field, row, tap } from '../../../tests/screen'
import PostloanCheck from './apply.page.vue'

const { signIn } = startApp({ 'pages-finance/postloan/apply': PostloanCheck })

it("shows the viewed company's loans, but sends no report about them", async () => {
  signIn(connectDemo(), '09')
  setViewTenant({ code: '100103', name: '明珂鲜果' })
  await push('/pages-finance/postloan/apply')
  await expect.element(row('当前企业')).toHaveTextContent('明珂鲜果')
  await choose('关联融资', /栖霞红富士/)
  await field('经营与回款情况').fill('回款正常')

  await tap('提交自查')
  await expectText('当前为「明珂鲜果」只读视图，申请请用该企业账号登录')
  // The refusal must not cost the user what they typed.
  await expect.element(field('经营与回款情况')).toHaveValue('回款正常')
  expect(await listPostloanChecks()).toEqual([])
})

it('moves the date on to today after midnight, unless the user has chosen a day', async () => {
  const passNight = () => {
    // Fake timers are not switched on here, so this changes the date alone and timers run on. The
    // event imitates a return to the page, which is when it can notice the new day.
    vi.setSystemTime(Date.now() + 24 * 3_600_000)
    document.dispatchEvent(new Event('visibilitychange'))
  }
  signIn(connectDemo(), '06')
  await push('/pages-finance/postloan/apply')
  await expect.element(row('检查日期')).toHaveTextContent(dayText())
  passNight()
  await expect.element(row('检查日期')).toHaveTextContent(dayText())

  const tomorrow = dayAfter(1)
  await tap(row('检查日期').getByRole('button'))
  await tap('明天')
  await expect.element(row('检查日期')).toHaveTextContent(tomorrow)
  await choose('关联融资', /栖霞红富士/)
  await field('经营与回款情况').fill('回款正常')
  await tap('提交自查')
  await expectText('自查已提交')
  await expect.element(field('经营与回款情况')).toHaveValue('')
  // Two nights are needed. After one, the chosen day would be today, and a date that had wrongly
  // moved on would look the same.
  passNight()
  passNight()
  await expect.element(row('检查日期')).toHaveTextContent(tomorrow)
})
