/*
 * Runs the price board in a browser against a demo back end. `once` sets the next answer for a
 * path, so a test registers it before the step that sends the request. Late answers are held until
 * `arrive()`, which lets a newer choice settle first.
 */
import { expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page } from 'vitest/browser'
import { answering, connectDemo, lateAnswer, offline } from '../../../tests/demo'
import { button, expectText, tap, wait } from '../../../tests/screen'
import PriceBoard from './price-board.vue'

/**
 * Three varieties with a limit of 2: 土豆 must not show until the prices of a category have loaded.
 */
const ITEM = {
  data: ['大白菜', '苹果', '土豆'].map((variety) => ({ variety, unit: '斤', price: 1 })),
  cats: [
    { label: '水果', marketType: 1 },
    { label: '', marketType: 3 },
    { label: '蔬菜', marketType: 2 },
  ],
  params: { limit: 2 },
}

/**
 * `element()` throws unless exactly one button is pressed, so this also checks that a single
 * category is chosen.
 */
const chosen = () => page.getByRole('button', { pressed: true }).element().textContent.trim()
const varieties = () => [...document.querySelectorAll('tbody .name .cut')].map((name) => name.textContent)

it('shows the prices that came with the page, then those of the chosen category', async () => {
  connectDemo()
  render(PriceBoard, { props: { itemData: ITEM } })
  expect([varieties(), chosen()]).toEqual([['大白菜', '苹果'], '全部'])
  await tap('水果')
  await expect.poll(varieties).toEqual(['红富士苹果', '砂糖橘'])
})

it('ignores a late answer for the category that was chosen before', async () => {
  const { once } = connectDemo()
  const late = lateAnswer()
  once('app/market/price/top', late.answer)
  render(PriceBoard, { props: { itemData: ITEM } })
  await tap('水果')
  await tap('蔬菜')
  await expect.poll(varieties).toEqual(['大白菜', '土豆'])
  late.arrive()
  // Gives the late answer time to be applied. Without the pause, the check could pass before a
  // wrong update shows.
  await wait(50)
  expect([varieties(), chosen()]).toEqual([['大白菜', '土豆'], '蔬菜'])
})

it('returns to the previous category if the chosen one fails to load', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const { once } = connectDemo()
  render(PriceBoard, { props: { itemData: ITEM } })
  once('app/market/price/top', offline)
  await tap('水果')
  // Polled, because the choice goes back only after the request has failed. The old prices must
  // still be there then.
  await expect.poll(chosen).toBe('全部')
  expect(varieties()).toEqual(['大白菜', '苹果'])
  expect(console.warn).toHaveBeenCalledWith(
    '[price-board] 行情接口取数失败，保留装修烘焙数据：',
    expect.objectContaining({ errMsg: expect.any(String) }),
  )
})

it('loads prices itself if the page has neither prices nor categories, and again after a tap on retry', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const { once } = connectDemo()
  // Categories without prices are no failure: the board says that there are no prices today.
  const { rerender } = await render(PriceBoard, { props: { itemData: { ...ITEM, data: [] } } })
  await expectText('今日暂无行情')

  // This failure is for the request that the new item triggers. The tap on retry then gets the
  // demo's usual answer, cut to one row by the limit.
  once('app/market/price/top', offline)
  await rerender({ itemData: { data: [], cats: [], params: { limit: 1 } } })
  await tap('行情加载失败，点此重试')
  await expect.poll(varieties).toEqual(['大白菜'])
  await expect.element(button('水果')).toBeVisible()
})

it('shows the recent prices of the variety that was tapped last', async () => {
  const { once } = connectDemo()
  const late = lateAnswer()
  render(PriceBoard, { props: { itemData: ITEM } })
  once('app/trade/price/history', late.answer)
  await tap('大白菜')
  const sheet = page.getByRole('dialog')
  await expect.element(sheet).toHaveTextContent('加载中…')
  await sheet.click({ position: { x: 10, y: 10 } })

  once('app/trade/price/history', answering([{ quoteDate: '2026-12-31', mediumPrice: 3.8 }]))
  await tap(page.getByRole('row', { name: '苹果' }).getByRole('cell').last()) // any cell opens the sheet
  await expect.element(sheet).toHaveTextContent('3.80')
  late.arrive()
  await wait(50)
  // The one row is from the second answer; the first must neither replace it nor add to it.
  expect(sheet.element().querySelectorAll('tbody tr')).toHaveLength(1)
})
