/*
 * Drives the list, detail, to-do and order pages for warehouse documents against the demo back
 * end. Before each test, `demo` is connected anew and user 25 signed in; the last two tests switch
 * to user 01. Documents are prepared or settled directly in the demo market, and the cards are
 * read through `shown`, which is polled because the lists load after the page has opened.
 */
import { beforeEach, expect, it } from 'vitest'
import { page } from 'vitest/browser'
import ListPage from '@/pages-logistics/warehouse/doc.page.vue'
import { relaunch } from '@/platform/pages'
import { goBack } from '@/utils/router'
import {
  confirmDocument,
  createDocument,
  findDocument,
  openDocumentsOf,
} from '../../../../demo-backend/warehouse/documents'
import { startApp } from '../../../../tests/app'
import { connectDemo } from '../../../../tests/demo'
import { button, dialogButton, expectText, tab, tap } from '../../../../tests/screen'
import OrderPage from '../order.page.vue'
import TodoPage from '../todo.page.vue'
import DetailPage from './detail.page.vue'

const { signIn } = startApp({
  'pages-logistics/warehouse/doc/index': ListPage,
  'pages-logistics/warehouse/doc/detail': DetailPage,
  'pages-logistics/warehouse/todo/index': TodoPage,
  'pages-logistics/warehouse/order/index': OrderPage,
})

let demo: ReturnType<typeof connectDemo>

beforeEach(() => {
  demo = connectDemo('25')
  signIn(demo, '25')
})

/**
 * The last four characters of each card's label, in the order on the page, such as 6481. This
 * works because the numbers of the demo documents end in their ids. Each card needs an
 * `aria-label`, or the call throws.
 */
const shown = () =>
  button(/^单据/)
    .elements()
    .map((card) => card.getAttribute('aria-label')!.slice(-4))

it('finds all pending documents among many others', async () => {
  const waiting = findDocument(demo.market, 'inbound', 6481)!
  const older = createDocument(demo.market, { ...waiting, lines: [] })
  // Status 2 makes this one pending as well, and its January date puts it far behind in a list
  // that shows the newest first.
  Object.assign(older, { status: 2, createTime: '2026-01-01 04:00:00' })
  for (let count = 0; count < 60; count++) {
    const done = createDocument(demo.market, { ...waiting, lines: [] })
    // Every second finished document gets a June date: for an even count, `count % 2` is 0, and
    // spreading 0 adds nothing. That makes 30 finished documents newer than `older`.
    Object.assign(done, { status: 5, ...(count % 2 && { createTime: '2026-06-01 04:00:00' }) })
  }
  for (const path of ['doc', 'order'] as const) {
    await relaunch(`/pages-logistics/warehouse/${path}/index`)
    await expect.element(page.getByText('已入库', { exact: true }).first()).toBeVisible()
    await tap('待处理')
    await expectText(waiting.no)
    await expectText(older.no)
    await expect.element(page.getByText('已入库').first()).not.toBeInTheDocument()
  }
})

it('searches with the search key, and shows all statuses again when the type changes', async () => {
  await relaunch('/pages-logistics/warehouse/doc/index?type=transfer')
  await expect.poll(shown).toContain('6481')
  await tap('已取消')
  await expect.poll(shown).toEqual(['6485'])

  const field = page.getByPlaceholder('搜单据号')
  await field.fill(' 6483 ')
  // Submits the form as the search key would. Nothing is found, because the 已取消 filter still
  // applies and 6483 isn't cancelled.
  field.element().closest('form')!.requestSubmit()
  await expectText('这个条件下还没有单据')
  // Changing the type drops the status filter but keeps the search, so 6483 appears now, and the
  // next tab is empty again.
  await tap(tab('移库单'))
  await expect.poll(shown).toEqual(['6483'])
  await tap(tab('出库单'))
  await expectText('这个条件下还没有单据')
  await field.fill('')
  await expect.poll(shown).toContain('6482')
  // The new text isn't submitted. Changing the type has to be enough to search for it.
  await field.fill('6481')
  await tap(tab('入库单'))
  await expect.poll(shown).toEqual(['6481'])
})

it('confirms a document on its own page, and updates the list', async () => {
  await relaunch('/pages-logistics/warehouse/doc/index')
  await tap(/6481$/)
  // 1.5 × 2000 = 3000, the long form that only goods coming in get.
  await expectText('1.5吨（1吨=2000斤）= 3000 斤')
  await tap('确认单据')
  await tap(dialogButton('确认'))
  await expect.element(page.getByText('已入库', { exact: true }).first()).toBeVisible()
  await expect.element(button('确认单据')).not.toBeInTheDocument()
  await goBack()
  // Waits for a card first. Otherwise the check for the missing button could pass on a list that
  // hasn't loaded.
  await expect.poll(shown).toContain('6481')
  await expect.element(button('确认')).not.toBeInTheDocument()
})

it('confirms a document even if the answer lacks its id', async () => {
  // Passes the real answer on without the document's id, which then remains only in the address of
  // the page.
  demo.once('app/warehouse/doc/detail', async (send) => {
    const answer = await (await send()).json()
    delete answer.data.doc.inboundId
    return Response.json(answer)
  })
  await relaunch('/pages-logistics/warehouse/doc/detail?type=inbound&id=6481')
  await tap('确认单据')
  await tap(dialogButton('确认'))
  await expect.element(page.getByText('已入库', { exact: true }).first()).toBeVisible()
})

it('shows the new status if someone else has just confirmed the document', async () => {
  await relaunch('/pages-logistics/warehouse/doc/detail?type=outbound&id=6482')
  await expect.element(button('作废')).toBeVisible()
  // Settles the document behind the page's back. The page still offers 作废, so the tap asks for
  // something that is no longer possible.
  confirmDocument(demo.market, findDocument(demo.market, 'outbound', 6482)!)
  await tap('作废')
  await tap(dialogButton('作废'))
  await expectText('已出库')
  await expect.element(button('作废')).not.toBeInTheDocument()
})

it('counts the documents that are still to be confirmed', async () => {
  await relaunch('/pages-logistics/warehouse/todo/index')
  await tap('出库单 1')
  await expect.poll(shown).toEqual(['6482'])
  await tap('确认')
  await tap(dialogButton('确认'))
  await expectText('没有待办，都处理完了')
  await expect.element(button('出库单')).toBeVisible()
  // Of the four open documents, one has just been confirmed. The remaining three are compared with
  // the back end's own count below.
  await tap('全部 3')
  await expect.poll(shown).toEqual(['6484', '6483', '6481'])
  expect(openDocumentsOf(demo.market, '100108')).toHaveLength(3)
})

it('shows which company the documents belong to', async () => {
  signIn(demo, '01')
  await relaunch('/pages-logistics/warehouse/doc/index')
  await expectText('当前企业：丰屿湾秦记蔬菜商行')
})

// Document 6481 exists, as user 25 opens it above, but it isn't visible to user 01. The message
// covers both cases, and the company is shown with a way to switch it.
it('shows the current company if a document is not found', async () => {
  signIn(demo, '01')
  await relaunch('/pages-logistics/warehouse/doc/detail?type=inbound&id=6481')
  await expectText('单据不存在或无权查看')
  await expectText('当前企业：丰屿湾秦记蔬菜商行')
  await expect.element(button('企业切换 ›')).toBeVisible()
})
