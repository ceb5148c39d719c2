/*
 * Checks the page for the slots of a room: which room it opens with, and that it stays with the
 * chosen room through each change. The tests act through the page and compare the result with the
 * slots in the demo market. User 01 is signed in before each test, with the company that has rooms
 * B01 and B02.
 */
import { beforeEach, expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { relaunch } from '@/platform/pages'
import { findPlace } from '../../../demo-backend/warehouse/places'
import { startApp } from '../../../tests/app'
import { connectDemo } from '../../../tests/demo'
import { dialogButton, expectText, expectToast, tap } from '../../../tests/screen'
import SlotsPage from './location.page.vue'

const { signIn } = startApp({ 'pages-logistics/warehouse/location/index': SlotsPage })

let demo: ReturnType<typeof connectDemo>

/** User 01 has two companies. This makes the one with two rooms the current one. */
beforeEach(() => {
  demo = connectDemo()
  demo.market.people.find(({ phonenumber }) => phonenumber === '13800000001')!.tenants.reverse()
  signIn(demo, '01')
})

/**
 * Reads the names from the back end in their stored order, so the tests also notice where a new
 * slot is added.
 */
const slotsOf = (siteId: number) => findPlace(demo.market, siteId)!.room.slots.map(({ locationNo }) => locationNo)

it('opens with the room from the address, or else with the first one', async () => {
  await relaunch('/pages-logistics/warehouse/location/index?siteId=6116')
  await expect.element(page.getByText(/^2号保鲜库 · B02仓/).first()).toBeVisible()
  // No room of this company has the id 1, so the page falls back to the first one.
  await relaunch('/pages-logistics/warehouse/location/index?siteId=1')
  await expect.element(page.getByText(/^2号保鲜库 · B01仓/).first()).toBeVisible()
})

it('keeps the chosen room while the user renames, adds and deletes slots', async () => {
  await relaunch('/pages-logistics/warehouse/location/index')
  await tap(/^当前仓/)
  await tap(/B02仓 2 个货位/)

  await tap('改名 B02-1')
  const name = page.getByPlaceholder('例如 靠门、里侧、A区')
  // Spaces alone count as no name. Below, the spaces around 里侧 are removed before it is saved.
  await name.fill('  ')
  await tap('保存')
  await expectToast('请填写货位名')
  await name.fill(' 里侧 ')
  await tap('保存')
  await expectText('里侧')
  expect(slotsOf(6116)).toEqual(['里侧', 'B02-2'])

  await tap('批量生成')
  // The first number is left at its preset 1, as the preview below shows.
  await page.getByRole('textbox', { name: '至' }).fill('2')
  await expectText('按「B02-1、B02-2」一次建好，已有的会跳过。')
  await tap(/^生成$/)
  // Two names were requested, but B02-2 exists. B02-1 is free again since the renaming, so one
  // slot is created, at the end of the list.
  await expectText('已生成 1 个货位')
  expect(slotsOf(6116)).toEqual(['里侧', 'B02-2', 'B02-1'])

  await tap('删除 B02-2')
  await tap(dialogButton('删除'))
  await expect.poll(() => slotsOf(6116)).toEqual(['里侧', 'B02-1'])
  // The page would show B01, the first room, if a change had reset the choice.
  await expect.element(page.getByText(/^2号保鲜库 · B02仓/).first()).toBeVisible()
})
