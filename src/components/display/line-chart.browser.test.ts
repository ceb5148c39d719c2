/*
 * Draws the chart in a box of fixed width and sends it synthetic pointer and mouse events. The
 * helper `show` plays the parent that owns the selected index, and its `touch` returns that index
 * after each event, so the tests read selection as a sequence of numbers.
 */
import { expect, it } from 'vitest'
import { render } from 'vitest-browser-vue'
import { h, ref } from 'vue'
import LineChart, { type ChartLine } from './line-chart.vue'
import '@/app/styles/variables.css'
import '@/app/styles/base.css'

const LINE: ChartLine = { values: [1, 5, 2, 4, 3], color: 'green', range: [0, 5], ticks: ['5', '0'] }

function show(lines: readonly [ChartLine] | readonly [ChartLine, ChartLine], count = 5) {
  // -1 stands for no selection. The chart's update event writes the new index here during the
  // dispatch, so `touch` can return it at once.
  const selected = ref(-1)
  const labels = Array.from({ length: count }, (_, index) => `${index}时`)
  const { container } = render(() =>
    h('div', { style: 'width: 300px' }, [
      h(LineChart, {
        lines,
        labels,
        selected: selected.value,
        'onUpdate:selected': (index) => (selected.value = index),
      }),
    ]),
  )
  const plot = container.querySelector('.plot')

  /** Touches the plot at `part` of its width, from 0 to 1. Returns the selected index. */
  function touch(type: string, part: number) {
    const { left, width, top } = plot!.getBoundingClientRect()
    const point = { clientX: left + width * part, clientY: top + 10, buttons: 1, bubbles: true }
    plot!.dispatchEvent(type === 'click' ? new MouseEvent(type, point) : new PointerEvent(type, point))
    return selected.value
  }
  return { container, plot, touch }
}

it('selects points of a single line under a sliding finger', () => {
  const { touch } = show([LINE])
  // The parts 2 and -1 lie outside the plot and select the last and the first of the five points.
  expect([0, 0.3, 0.9, 2, -1].map((part) => touch('pointermove', part))).toEqual([0, 1, 4, 4, 0])
})

it('selects points of two lines by a tap, and can be scrolled if there are many', () => {
  const values = Array.from({ length: 9 }, (_, index) => index)
  const { container, touch } = show(
    [
      { ...LINE, values },
      { ...LINE, values },
    ],
    9,
  )
  // With two lines a sliding finger leaves the selection at -1; only the click picks 4, the middle
  // of nine points.
  expect([touch('pointermove', 0.5), touch('click', 0.5)]).toEqual([-1, 4])
  const box = container.querySelector('.window')!
  expect(box.scrollWidth).toBeGreaterThan(box.clientWidth)
})

it('draws nothing for a single point', () => {
  expect(show([{ ...LINE, values: [3] }], 1).plot).toBeNull()
})
