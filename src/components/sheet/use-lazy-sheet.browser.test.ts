/*
 * Checks both ways of loading a sheet's code on first opening: `useLazySheet`, which hands out the
 * sheet with its `shown` state, and `lazySheet`, which wraps it in a component for `v-if`. Each
 * test fails the first load and lets the second succeed, following the messages and the sheet on
 * screen.
 */
import { expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page } from 'vitest/browser'
import { defineComponent, type FunctionalComponent, h, ref } from 'vue'
import { button, expectText, tap } from '../../../tests/screen'
import { lazySheet, useLazySheet } from './use-lazy-sheet'

it('says when a sheet is slow to load, and when it has failed', async () => {
  const Sheet = defineComponent({ props: { show: Boolean }, setup: (props) => () => props.show && h('p', '近期行情') })
  let arrive = (_: { default: typeof Sheet }) => {}
  let fail = () => {}
  render(
    defineComponent(() => {
      // Every call of the loader puts its own resolve and reject into `arrive` and `fail`, so the
      // test decides when and how that load ends.
      const trend = useLazySheet(() => new Promise<{ default: typeof Sheet }>((...ways) => ([arrive, fail] = ways)))
      return () => [h('button', { onClick: trend.open }, '走势'), trend.sheet && h(trend.sheet, { show: trend.shown })]
    }),
  )
  const opener = button('走势')
  const message = page.getByRole('status')

  await tap(opener)
  // This message appears only after 300 ms of waiting, which is why the load is left pending until
  // it shows.
  await expect.element(message).toHaveTextContent('加载中')
  fail()
  await expect.element(message).toHaveTextContent('网络异常，请重试')

  await tap(opener)
  await expect.element(message).toHaveTextContent('加载中')
  arrive({ default: Sheet })
  await expectText('近期行情')
  // When a slow load arrives, an empty toast clears the message.
  await expect.element(page.getByText('加载中')).not.toBeInTheDocument()
})

it('works in a template like an imported component, and can be opened again after a failure', async () => {
  const Sheet: FunctionalComponent<{ variety: string }, { close: [] }> = ({ variety }, { emit }) =>
    h('button', { onClick: () => emit('close') }, `${variety}的行情`)
  Sheet.props = ['variety']
  // Only the first call rejects; later ones deliver the sheet.
  const load = vi.fn(async () => ({ default: Sheet })).mockRejectedValueOnce(new Error('offline'))
  const Trend = lazySheet(load)
  const isOpen = ref(false)
  // After a failure the wrapper emits `close`, which sets `isOpen` to false and removes it. The
  // next tap therefore creates a new wrapper, and that one loads again. `variety` and `onClose`
  // reach the sheet as attributes that Vue passes on.
  render(() => [
    h('button', { onClick: () => (isOpen.value = true) }, '走势'),
    isOpen.value && h(Trend, { variety: '番茄', onClose: () => (isOpen.value = false) }),
  ])
  const opener = button('走势')
  expect(load).not.toHaveBeenCalled()

  await tap(opener)
  await expect.element(page.getByRole('status')).toHaveTextContent('网络异常，请重试')
  await tap(opener)
  await tap(page.getByText('番茄的行情'))
  await expect.element(page.getByText('番茄的行情')).not.toBeInTheDocument()
})
