import { expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { cdp, page, userEvent } from 'vitest/browser'
import { h } from 'vue'
import FywGestureLock from './fyw-gesture-lock.vue'
import '@/app/styles/variables.css'
import '@/app/styles/base.css'

const pad = page.getByRole('application')

/**
 * Draws with real touch events. `path` lists points in px, such as "34,34 100,100". The pad is 200 px wide and high,
 * with dots at 34, 100 and 166 px.
 */
async function draw(path: string, end: 'touchEnd' | 'touchCancel' = 'touchEnd') {
  const frame = window.frameElement!.getBoundingClientRect()
  const scale = frame.width / window.innerWidth // the test's frame is shrunk to fit the window
  const { left, top } = pad.element().getBoundingClientRect()
  const points = path.split(' ').map((point) => point.split(',').map(Number) as [number, number])
  for (const [index, [x, y]] of points.entries()) {
    const point = { x: frame.left + (left + x) * scale, y: frame.top + (top + y) * scale }
    await cdp().send('Input.dispatchTouchEvent', { type: index ? 'touchMove' : 'touchStart', touchPoints: [point] })
  }
  await cdp().send('Input.dispatchTouchEvent', { type: end, touchPoints: [] })
}

/** Renders the pad on a page that can scroll. Returns a mock that receives its events. */
function open(disabled = false) {
  const onEvent = vi.fn()
  const lock = h(FywGestureLock, { size: 200, disabled, onStart: () => onEvent('start'), onEnd: onEvent })
  render(() => h('main', { style: 'height: 100vh; overflow: auto' }, [lock, h('p', { style: 'height: 200vh' })]))
  return onEvent
}

it.each([
  { way: 'round a corner', path: '34,34 100,34 166,34 166,100 166,166', pattern: '0,1,2,5,8' },
  { way: 'back over a dot', path: '34,166 34,100 34,34 34,100 100,100', pattern: '6,3,0,4' },
  { way: 'past the middle dot', path: '34,34 100,67 166,100', pattern: '0,5' },
  { way: 'just within reach', path: '34,34 100,59 191,34', pattern: '0,1,2' },
  { way: 'just out of reach', path: '34,60 67,67', pattern: '' },
])('draws "$pattern" with a finger that moves $way', async ({ path, pattern }) => {
  const onEvent = open()
  await draw(path)
  expect(onEvent.mock.calls).toEqual([['start'], [pattern]])
})

it('discards the drawing when the system cancels the touch', async () => {
  const onEvent = open()
  await draw('34,34 100,34 166,34 166,100', 'touchCancel')
  expect(onEvent.mock.calls).toEqual([['start']])
})

it('ignores the finger while it is disabled', async () => {
  const onEvent = open(true)
  await draw('34,34 100,34 166,34 166,100')
  expect(onEvent).not.toHaveBeenCalled()
})

it('can be drawn with the digit keys, too', async () => {
  const onEvent = open()
  ;(pad.element() as HTMLElement).focus()
  await userEvent.keyboard('1{Backspace}12369{Enter}')
  expect(onEvent).toHaveBeenLastCalledWith('0,1,2,5,8')
})
