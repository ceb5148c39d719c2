/*
 * Runs the stock list, detail and log pages in a browser against a demo back end. Each test starts
 * with a fresh connection and user 06 signed in, then opens the list and follows what the screen
 * shows. Stock is also changed directly in the demo's ledger, to see whether the pages notice.
 */
import { beforeEach, expect, it } from 'vitest'
import { page } from 'vitest/browser'
import StockPage from '@/pages-logistics/warehouse/stock.page.vue'
import { relaunch } from '@/platform/pages'
import { goBack } from '@/utils/router'
import { changeStock, findBatch } from '../../../../demo-backend/warehouse/ledger'
import { startApp } from '../../../../tests/app'
import { connectDemo, offline } from '../../../../tests/demo'
import { button, expectText, tap } from '../../../../tests/screen'
import DetailPage from './detail.page.vue'
import LogPage from './log.page.vue'

const { signIn } = startApp({
  'pages-logistics/warehouse/stock/index': StockPage,
  'pages-logistics/warehouse/stock/detail': DetailPage,
  'pages-logistics/warehouse/stock/log': LogPage,
})

let demo: ReturnType<typeof connectDemo>

beforeEach(() => {
  demo = connectDemo('06')
  signIn(demo, '06')
})

/**
 * Matches the goods rows by the end of their accessible names. It is a function, so each call
 * looks at the current screen.
 */
const goods = () => button(/，详情$/)

it('filters goods by keyword and by room', async () => {
  await relaunch('/pages-logistics/warehouse/stock/index')
  await expectText('在库 83000斤')
  await expectText('全部仓（2 个）')

  const field = page.getByPlaceholder('搜品名 / 批次 / 货位')
  await field.fill('皇冠')
  await expectText('在库 17000斤')
  await field.fill('榴莲')
  await expectText('没有匹配「榴莲」的品类')
  await field.fill('')
  // Polls, because the list may still be filtering when the field has been cleared.
  await expect.poll(() => goods().elements().length).toBe(3)

  await tap(/^当前在库范围/)
  await tap(/A02仓 暂无货物/)
  await expectText('这个仓里没有货')
})

it('opens the log of a batch, and notices on the way back that the batch is gone', async () => {
  await relaunch('/pages-logistics/warehouse/stock/index')
  await tap(/^洛川红富士/)
  await expectText('合计 22000斤')
  await tap(/^货位 A01-1/)
  await expectText('1300箱（1箱=20斤）= 26000斤')
  await expectText('+22000斤')

  // Takes the batch's 22000斤 out behind the pages' backs. Both pages must load again on return:
  // the detail page finds the batch gone, and the list falls from 83000 to 61000.
  changeStock(demo.market, findBatch(demo.market, 6301), -22_000, { bizType: 2 })
  await goBack()
  await expectText('这批货已不在库')
  await goBack()
  await expectText('在库 61000斤')
})

it('offers to try again if the stock could not be loaded', async () => {
  // Only the next request fails, so the retry gets a real answer. The address names no scope,
  // hence the "mine" request.
  demo.once('app/warehouse/stock/mine', offline)
  await relaunch('/pages-logistics/warehouse/stock/index')
  await tap('重试')
  await expectText('在库 83000斤')
})
