/*
 * Checks `watchFirstPage` against a bare document with a splash element and an empty app element.
 * Text in the app element ends the splash, while the returned promise also waits for tracked
 * loading.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { trackLoading } from '@/platform/network-idle'
import { wait } from '../../tests/screen'
import { watchFirstPage } from './first-page'

beforeEach(() => {
  document.body.innerHTML = '<div id="boot-splash"></div><div id="app"></div>'
})

const splash = () => document.getElementById('boot-splash')
const app = () => document.getElementById('app')!

it('removes the splash screen with the first text, and waits until the page has loaded its data', async () => {
  const complete = vi.fn()
  let answer = () => {}
  // This promise stays pending until `answer()` is called, which keeps the network busy for
  // `untilIdle`.
  const loading = trackLoading(new Promise<void>((resolve) => (answer = resolve)))
  void watchFirstPage().then(complete)
  app().append(document.createElement('section'))
  // The empty section changes the DOM but adds no text, so the splash must still lack its
  // `is-hide` class after this wait.
  await wait(50)
  expect(splash()?.className).toBe('')

  app().firstElementChild!.textContent = '首页'
  await vi.waitFor(() => expect(splash()).toBeNull())
  expect(complete).not.toHaveBeenCalled()
  answer()
  await loading
  await vi.waitFor(() => expect(complete).toHaveBeenCalled(), 2000)
})
