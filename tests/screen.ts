import { expect } from 'vitest'
import { type Locator, page } from 'vitest/browser'
import { hastyMsLeft, SEEING_MS } from '@/platform/hasty-taps'

// For browser tests: what a user sees on a page and does there. A string is a whole name or text, a `RegExp` matches a
// part of it. If several elements match, the test fails.

type Text = string | RegExp

export const button = (name: Text) => page.getByRole('button', { name, exact: true })

/** A button in the open sheet or dialog, for names that the page below has too. */
export const dialogButton = (name: Text) => page.getByRole('dialog').getByRole('button', { name, exact: true })

export const tab = (name: Text) => page.getByRole('tab', { name, exact: true })

/** The row with this label, in a form or on a detail page. */
export const row = (label: Text) => page.getByRole('group', { name: label, exact: true })

export const field = (label: Text) => row(label).getByRole('textbox')

/** Waits until the text is on the screen. */
export const expectText = (text: Text) => expect.element(page.getByText(text, { exact: true })).toBeVisible()

/** Waits for a toast. Unlike `expectText`, it ignores the same text elsewhere, such as an error below a field. */
export const expectToast = (text: Text) =>
  expect.element(page.getByRole('status').getByText(text, { exact: true })).toBeVisible()

export const expectHeading = (text: Text) =>
  expect.element(page.getByRole('heading', { name: text, exact: true })).toBeVisible()

/** The texts of all elements on the current page that match the CSS selector. */
export const textsOnPage = (selector: string) =>
  Array.from(document.querySelectorAll(`.frame.shown ${selector}`), (element) => element.textContent.trim())

/** Scrolls to the end of the current page, or of a list that scrolls by itself. If more rows load, call it again. */
export function scrollToEnd(scroller = document.querySelector('.frame.shown > .scroller')!) {
  scroller.scrollTop = scroller.scrollHeight
}

export const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms))

/** Whether the app has ignored the last tap. It stops such taps at `document`, before they reach any element. */
let isIgnored = false
window.addEventListener('click', () => (isIgnored = true), { capture: true })
document.documentElement.addEventListener('click', () => (isIgnored = false), { capture: true })

/**
 * Taps the button with this name, or another element. The app ignores a tap that follows at once in the same place:
 * then this waits a moment and taps again, as a person would. To test such hasty taps, use `click` or `dblClick`.
 */
export async function tap(target: Text | Locator): Promise<void> {
  const locator = typeof target === 'string' || target instanceof RegExp ? button(target) : target
  await locator.click()
  while (isIgnored) {
    await wait(hastyMsLeft())
    await locator.click()
  }
}

/** Waits until the app accepts taps on what it has just refreshed. It gives users this moment to notice the change. */
export const waitAfterRefresh = () => wait(SEEING_MS)

/** Opens the row with this label, and chooses these options one after the other in its sheet. */
export async function choose(label: Text, ...options: Text[]): Promise<void> {
  await tap(row(label).getByRole('button').last())
  for (const option of options) await tap(dialogButton(option))
}
