import axe from 'axe-core'
import type { Page } from 'playwright-core'

/** The smallest size of a control, in px. Normally controls have 44, but neighbours may cover a part of that. */
const MIN_TAP_PX = 32

/** Selects all controls that can be used, except the bars of charts: it does no harm to tap the wrong one of these. */
const CONTROLS = 'a[href], button:enabled:not(.columns > *), input:enabled, textarea:enabled'

const RULES = {
  'color-contrast': { enabled: false }, // the design sets the colours, and this takes longer than all other rules
  'heading-order': { enabled: false }, // texts from the back end have headings of their own
  list: { enabled: false }, // an empty list may contain a message
}

/** Lists what makes the current page hard to use with wet fingers, a keyboard or a screen reader. */
export async function findHurdles(page: Page): Promise<string[]> {
  if (!(await page.evaluate(() => 'axe' in window))) await page.evaluate(axe.source)
  const errors = await page.evaluate(async (rules) => {
    const { violations } = await (window as unknown as { axe: typeof axe }).axe.run('.frame.shown', {
      resultTypes: ['violations'],
      rules,
    })
    return violations.flatMap(({ help, nodes }) => nodes.map(({ html }) => `${help}: ${html}`))
  }, RULES)
  return [...errors, ...(await page.evaluate(listTightSpots, { minTap: MIN_TAP_PX, selector: CONTROLS }))]
}

/**
 * Runs in the browser. Lists controls that are hard to hit, and texts that are cut off at the edge of the screen, a
 * button or a tag.
 */
function listTightSpots({ minTap, selector }: { minTap: number; selector: string }): string[] {
  const page = document.querySelector<HTMLElement>('.frame.shown > .scroller')!
  const spots: string[] = []

  /** The width and height of the area where taps reach a control, in px. 0 if something covers the control's centre. */
  function roomOf(control: HTMLElement): [number, number] {
    const area = control.closest('label') ?? control
    const box = control.getBoundingClientRect()
    const [x, y] = [box.x + box.width / 2, box.y + box.height / 2]
    function reach(dx: number, dy: number) {
      let px = 0
      while (px < minTap && area.contains(document.elementFromPoint(x + dx * px, y + dy * px))) px++
      return px
    }
    return [reach(-1, 0) + reach(1, 0), reach(0, -1) + reach(0, 1)]
  }

  const controls = new Set(page.parentElement!.querySelectorAll<HTMLElement>(selector))
  const small = new Map<HTMLElement, string>()
  const { scrollTop } = page
  for (let top = 0; top < page.scrollHeight; top += page.clientHeight / 2) {
    page.scrollTop = top
    for (const control of controls) {
      const [width, height] = roomOf(control)
      if (width && height) small.set(control, `${width} × ${height}`)
      if (Math.min(width, height) >= minTap) controls.delete(control)
    }
  }
  page.scrollTop = scrollTop
  for (const control of controls) {
    const name = control.innerText || control.ariaLabel || control.className
    if (small.has(control)) spots.push(`Hard to tap, ${small.get(control)} px: ${name}`)
  }

  const texts = document.createTreeWalker(page.parentElement!, NodeFilter.SHOW_TEXT)
  const range = document.createRange()
  while (texts.nextNode()) {
    range.selectNodeContents(texts.currentNode)
    const { left, right, width } = range.getBoundingClientRect()
    if (!width) continue
    const box = texts.currentNode.parentElement!.closest('button, .tag, .frame')!
    const edges = box.getBoundingClientRect()
    if (left >= edges.left - 1 && right <= edges.right + 1) continue
    let clip = texts.currentNode.parentElement!
    while (clip !== box.parentElement && getComputedStyle(clip).overflowX === 'visible') clip = clip.parentElement!
    if (clip === box.parentElement || clip.matches('.scroller')) spots.push(`Cut off: ${texts.currentNode.textContent}`)
  }
  return spots
}
