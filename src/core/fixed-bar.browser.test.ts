/*
 * Renders a page whose bottom padding comes from `useFixedBarPadding`, and reads that padding from
 * the DOM while the bar appears, resizes and vanishes. The tests share the reactive `bar`, and the
 * second starts on the page that the first leaves open.
 */
import { expect, it, vi } from 'vitest'
import { defineComponent, h, reactive } from 'vue'
import { back, push } from '@/platform/pages'
import { startApp } from '../../tests/app'
import { useFixedBarPadding } from './fixed-bar'

/** What the page shows at its bottom. */
const bar = reactive({ height: 0 })

const BarPage = defineComponent(() => {
  const { pagePad } = useFixedBarPadding('.bar', { fallback: 'calc(160rpx + env(safe-area-inset-bottom))' })
  return () => [
    h('main', { style: { paddingBottom: pagePad.value } }),
    bar.height ? h('footer', { class: 'bar', style: `position: fixed; height: ${bar.height}px` }) : null,
  ]
})

vi.mock('@/app/load-page', () => import('../../tests/load-page'))
startApp({ 'pages-trade/order/detail': BarPage })

const padding = () => document.querySelector('main')!.style.paddingBottom

it('follows a bar that comes with the data, changes and goes', async () => {
  await push('/pages-trade/order/detail')
  expect(padding()).toBe('calc(1.6rem + env(safe-area-inset-bottom))')
  bar.height = 60.4
  // The bar's height plus 12, rounded up: 60.4 + 12 = 72.4 becomes 73px.
  await expect.poll(padding).toBe('73px')
  bar.height = 110
  await expect.poll(padding).toBe('122px')

  bar.height = 0
  // A poll would pass at once, because the padding is already 122px. Waiting shows that it stays
  // so until the user leaves the page and returns.
  await new Promise((resolve) => setTimeout(resolve, 50))
  expect(padding()).toBe('122px')
  await push('/pages-trade/order/pending')
  await back()
  await expect.poll(padding).toBe('env(safe-area-inset-bottom)')
  bar.height = 50
  await expect.poll(padding).toBe('62px')
})

it('stops waiting for a bar that does not come', async () => {
  bar.height = 0
  await back()
  await push('/pages-trade/order/detail')
  await expect.poll(padding).toBe('env(safe-area-inset-bottom)')
})
