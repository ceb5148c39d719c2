/*
 * Renders designed statistics widgets in a browser against the demo back end and checks what the
 * user can read. `show` connects the demo, queues the first answer and mounts the items. The tests
 * then queue further answers on the same path and tap a period to use them up. Without statistics,
 * `show` provides no context, so it also covers widgets on an ordinary page.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, it } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page } from 'vitest/browser'
import { defineComponent, h } from 'vue'
import type { DiyItem } from '@/api/diy'
import type { LogisticsStat } from '@/api/logistics-admin'
import { createFrame, pageFrameKey } from '@/platform/pages/frame'
import { answering, connectDemo, lateAnswer, offline } from '../../../../tests/demo'
import { button, expectText, tap } from '../../../../tests/screen'
import Diy from '../diy.vue'
import { provideStatContext } from './context'
import '@/app/styles/variables.css'
import '@/app/styles/base.css'
import '@/app/styles/elements.css'

const PATH = 'app/logistics/admin/stat'
const global = { provide: { [pageFrameKey as symbol]: createFrame('/pages/index/index') } }

/** Renders the items on a page with these statistics, or on a page without any. */
function show(items: DiyItem[], stat?: LogisticsStat) {
  const demo = connectDemo('10')
  setActivePinia(createPinia())
  // Queue the answer before rendering: the page's setup already sends the request.
  if (stat) demo.once(PATH, answering(stat))
  const Page = defineComponent(() => {
    if (stat) void provideStatContext().load()
    return () => h(Diy, { items })
  })
  return { ...demo, container: render(Page, { global }).container }
}

const ordered = (orderCount: number): LogisticsStat => ({ kpi: { orderCount } })

it('shows only figures of the period that was chosen last', async () => {
  const { once } = show([{ type: 'statFilter' }, { type: 'statKpi' }], ordered(111))
  await expectText('111')
  const late = lateAnswer()
  // The tap on 昨日 gets the held answer 222, the tap on 近7天 gets 333 at once.
  once(PATH, () => late.answer(answering(ordered(222))))
  once(PATH, answering(ordered(333)))
  await tap('昨日')
  await tap('近7天')
  await expectText('333')
  // 222 belongs to a period that is no longer chosen, so it must not replace 333 although it
  // arrives last.
  late.arrive()

  // If the request for a new period fails, the figures of the former one must go, or they would
  // stand under the wrong period.
  once(PATH, offline)
  await tap('全部')
  await expect.element(page.getByText('333')).not.toBeInTheDocument()
  await expect.element(page.getByText('222')).not.toBeInTheDocument()
})

it('lets the user choose the period in a sheet', async () => {
  const { once } = show([{ type: 'statFilter', style: { mode: 'select' } }, { type: 'statKpi' }], ordered(111))
  once(PATH, answering(ordered(222)))
  await tap(/^今日/)
  await tap(/近3天 含今天在内 3 天/)
  await expectText('222')
  await expect.element(button(/^近3天/)).toBeVisible()
})

it('shows the values of the highest bar, or of the tapped one', async () => {
  const points = [0, 50, 100].map((amount, hour) => ({ label: `0${hour}:00`, amount, value: hour }))
  const { container } = show([{ type: 'statTrend' }], { range: { end: '2025-03-11 23:59:59' }, trend: { points } })
  await expectText('2025-03-11 02:00')
  // Heights are relative to the highest amount, 100. The amount 0 still gets a bar of 6%.
  expect([...container.querySelectorAll<HTMLElement>('.track i')].map(({ style }) => style.height)).toEqual([
    '6%',
    '50%',
    '100%',
  ])
  await tap('01:00')
  await expectText('运费 ￥50.00')
  // A second tap on the same bar drops the choice, so the highest bar counts again.
  await tap('01:00')
  await expectText('运费 ￥100.00')
})

it('ranks merchants and drivers, up to the limit', async () => {
  const { container } = show(
    [{ type: 'statMerchantTop', params: { limit: '2' } }, { type: 'statDriverTop' }, { type: 'statScene' }],
    {
      merchantTop: [{ stall: 'A12档口', name: '秦记蔬菜', amount: 1234.5 }, {}, { name: '明珂鲜果' }],
      driverTop: [{ plate: '冀d12345' }],
    },
  )
  await expectText('司机师傅 冀D 12345')
  // The cell texts run together: rank, name, figure. The limit '2' cuts off the third merchant,
  // and an entry without data gets a substitute name and 0.00.
  const rows = [...container.querySelectorAll('tbody tr')].map((row) => row.textContent)
  expect(rows).toEqual(['1A12档口1,234.50', '2未知商户0.00', '1司机师傅 冀D 123450'])
  expect(container.textContent).not.toContain('业务分布')
})

it('renders on a page without statistics', async () => {
  const types = ['Filter', 'Kpi', 'Metrics', 'Trend', 'Settle', 'Scene', 'MerchantTop', 'DriverTop']
  const { container } = show(types.map((type) => ({ type: `stat${type}`, style: { marginTop: '' } })))
  await expectText('该时间段内暂无司机接单记录')
  await expectText('该区间暂无趋势数据')
  // There is no context to hold another period, so 今日 stays pressed.
  await tap('昨日')
  await expect.element(button('今日')).toHaveAttribute('aria-pressed', 'true')
  expect(container.textContent).toContain('数据截止 —')
  expect(container.querySelector('section')!.style.marginTop).toBe('0rem')
})
