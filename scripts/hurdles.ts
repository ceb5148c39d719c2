import axe from 'axe-core'
import type { Page } from 'playwright-core'

/** In px. Controls have 44, and neighbours may share some of it. */
const LEAST_TAP = 32

/** The bars of a chart are narrow, and their neighbours harmless. */
const CONTROLS = 'a[href], button:enabled:not(.columns > *), input:enabled, textarea:enabled'

const RULES = {
  'color-contrast': { enabled: false }, // the colours are given, and it takes longer than all others
  'heading-order': { enabled: false }, // so are the texts that the back end sends
  list: { enabled: false }, // one may say that it is empty
}

/** What keeps somebody with wet fingers, with a keyboard or with a screen reader from using the page that is shown. */
export async function findHurdles(page: Page): Promise<string[]> {
  if (!(await page.evaluate(() => 'axe' in window))) await page.evaluate(axe.source)
  const faults = await page.evaluate(async (rules) => {
    const { violations } = await (window as unknown as { axe: typeof axe }).axe.run('.frame.shown', {
      resultTypes: ['violations'],
      rules,
    })
    return violations.flatMap(({ help, nodes }) => nodes.map(({ html }) => `${help}: ${html}`))
  }, RULES)
  return [...faults, ...(await page.evaluate(listTightSpots, { leastTap: LEAST_TAP, selector: CONTROLS }))]
}

/** Runs in the browser: controls that a finger misses, and texts that the edge of the screen or of a button cuts off. */
function listTightSpots({ leastTap, selector }: { leastTap: number; selector: string }): string[] {
  const page = document.querySelector<HTMLElement>('.frame.shown > .scroller')!
  const spots: string[] = []

  /** How far around its centre taps reach a control. That is nothing while something else lies over it. */
  function roomOf(control: HTMLElement): [number, number] {
    const area = control.closest('label') ?? control
    const box = control.getBoundingClientRect()
    const [x, y] = [box.x + box.width / 2, box.y + box.height / 2]
    function reach(dx: number, dy: number) {
      let px = 0
      while (px < leastTap && area.contains(document.elementFromPoint(x + dx * px, y + dy * px))) px++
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
      if (Math.min(width, height) >= leastTap) controls.delete(control)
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
