/*
 * Runs the picker inside a demo app, in a small publish page that passes `form` in and writes both
 * update events back to it. The tests tap through the sheet like a user and then compare `form`,
 * which shows what the picker has emitted. `form` lives outside the tests, so it is reset before
 * the page is launched anew for each of them.
 */
import { beforeEach, expect, it } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { defineComponent, h, reactive } from 'vue'
import { removeFriend } from '@/api/friends'
import type { Id } from '@/core/format/id'
import { currentPagePath } from '@/core/page/top-page'
import { createErrand } from '@/core/request/errand'
import { back, pageStack, push, relaunch } from '@/platform/pages'
import { startApp } from '../../../tests/app'
import { answering, connectDemo } from '../../../tests/demo'
import { button, tap } from '../../../tests/screen'
import VisibilityPicker from './visibility-picker.vue'

const form = reactive({ visibility: 0, picked: [] as readonly Id[] })
const PublishForm = defineComponent(
  () => () =>
    h(VisibilityPicker, {
      modelValue: form.visibility,
      'onUpdate:modelValue': (value) => (form.visibility = value),
      picked: form.picked,
      'onUpdate:picked': (ids) => (form.picked = ids),
    }),
)

const { signIn } = startApp({
  'pages-trade/product/publish': PublishForm,
  'pages-trade/friend/index': defineComponent(() => () => '好友'),
})

let demo: ReturnType<typeof connectDemo>

beforeEach(async () => {
  Object.assign(form, { visibility: 0, picked: [] })
  demo = connectDemo()
  signIn(demo, '01')
  await relaunch('/pages-trade/product/publish')
})

const option = (name: string) => page.getByRole('radio', { name })

it('limits the goods to chosen friends once at least one is chosen', async () => {
  await tap(option('指定好友'))
  await expect.element(button(/禾汀 林姐/)).toBeVisible()
  await userEvent.keyboard('{Escape}')
  await expect.element(button(/禾汀 林姐/)).not.toBeInTheDocument()
  // Opening the sheet must not change the form yet: leaving it with Escape keeps the former
  // choice.
  expect(form).toEqual({ visibility: 0, picked: [] })

  await tap(option('指定好友'))
  await tap(/禾汀 林姐/)
  await tap(/邻灶生鲜/)
  await tap('确定（2）')
  expect(form).toEqual({ visibility: 2, picked: [102, 126] })

  await tap('已选 2 位')
  await tap(/禾汀 林姐/)
  await tap(/邻灶生鲜/)
  await tap('确定（0）')
  // Confirming an empty choice falls back to 1, the value of 仅好友, as 2 without friends would show
  // the goods to nobody.
  expect(form).toEqual({ visibility: 1, picked: [] })
})

it('removes a chosen user who is no longer a friend', async () => {
  Object.assign(form, { visibility: 2, picked: [102, 126] })
  await push('/pages-trade/friend/index')
  // The friend is removed while another page lies on top, so the picker can only notice it once
  // the user is back.
  await removeFriend(102, createErrand())
  await back()
  await expect.element(button('已选 1 位')).toBeVisible()
  expect(form).toEqual({ visibility: 2, picked: [126] })
})

it('lets the 201st friend be picked', async () => {
  const list = Array.from({ length: 200 }, (_, index) => ({ friendUserId: index + 1, displayName: `${index + 1} 号` }))
  // The two answers are used in turn: 200 of 201 friends, then the last one. 老邵 is only in the
  // second, so the search finds him only if the picker loads beyond the first page.
  demo.once('app/friend/page', answering({ list, total: 201 }))
  demo.once('app/friend/page', answering({ list: [{ friendUserId: 201, displayName: '老邵' }], total: 201 }))
  await tap('选择好友')
  await page.getByPlaceholder('搜索好友').fill('老邵')
  await tap('老邵')
  await tap('确定（1）')
  expect(form.picked).toEqual([201])
})

it('opens the list of friends at a second tap on 仅好友', async () => {
  await tap(option('仅好友'))
  // The first tap only chooses: the visibility is 1, and the stack still holds just the publish
  // page.
  expect([form.visibility, pageStack().length]).toEqual([1, 1])
  await tap(option('仅好友'))
  await expect.poll(currentPagePath).toBe('/pages-trade/friend/index')
})
