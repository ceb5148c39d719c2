/*
 * Drives the real page stack in a browser, through the functions of `@/platform/pages` or the
 * browser's own history, and compares the stack, the address, the DOM and the `log` of page
 * events. The app is mounted once and shared by the tests; the hook before each test relaunches
 * the home tab and empties the log. `loadPage` is mocked: unless a test queues another answer,
 * each route opens the same `TestPage`, which takes its name from the query and runs `extra` in
 * its setup. So `extra` must be set before the navigation that opens the page.
 */
import { createPinia } from 'pinia'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { type App as VueApp, createApp, defineComponent, h, nextTick, ref } from 'vue'
import { setOnboardingStatusFetcher, setOnboardingStatus } from '@/core/session/onboarding-status'
import { actionSheet } from '@/platform/action-sheet'
import { fileAt, keepFile } from '@/platform/files'
import { hideLoading, showLoading } from '@/platform/messages'
import {
  back,
  confirmPageLeave,
  onBeforePageLeave,
  onPageHide,
  onPagePullDown,
  onPageReachBottom,
  onPageReady,
  onBeforePageReset,
  onPageShow,
  pageStack,
  push,
  relaunch,
  replace,
  switchTab,
  usePage,
  usePageQuery,
} from '@/platform/pages'
import { usePageScroller } from '@/platform/pages/scroller'
import { stack } from '@/platform/pages/transition'
import type { PageUrl } from '@/routes'
import { useUserStore } from '@/store/user'
import { button, expectHeading, expectText, tap, wait } from '../../tests/screen'
import App from './App.vue'
import './styles/variables.css'
import './styles/base.css'

/**
 * Hoisted for the mock factory below. Tests use the `Once` variants to change a single load, after
 * which `TestPage` is the answer again.
 */
const loadPage = vi.hoisted(() => vi.fn())
vi.mock('./load-page', () => ({ loadPage }))

/** The events that the pages have received, in order. */
let log: string[] = []
/** What a test adds to the setup of its pages. */
let extra = () => {}

/**
 * Has to run synchronously within a setup, because the hooks attach to the component that is being
 * set up.
 */
function follow(name: string) {
  log.push(`setup ${name}`)
  onPageReady(() => log.push(`ready ${name}`))
  onPageShow(() => log.push(`show ${name}`))
  // `covered` tells a navigation from the whole app going to the background. Only the second is
  // logged as 'with the app'.
  onPageHide((covered) => log.push(`hide ${name}${covered ? '' : ' with the app'}`))
  usePage().listeners.add({ name: 'unload', run: () => log.push(`unload ${name}`) })
}

/**
 * Listens from inside a page. It is added by a tap when the page is already open, and must still
 * get its own ready and show events.
 */
const PagePart = defineComponent(() => {
  follow('part')
  return () => h('i')
})

/**
 * Holds three kinds of state that a covered page must keep: typed text, the position of an inner
 * list, and the position of the page, which is 3000 px tall so that it can scroll.
 */
const TestPage = defineComponent(() => {
  const { name = 'home' } = usePageQuery()
  const hasPart = ref(false)
  follow(name)
  extra()
  return () => [
    h('h1', name),
    h('input'),
    h('button', { onClick: () => (hasPart.value = !hasPart.value) }, '部件'),
    hasPart.value ? h(PagePart) : null,
    h('ul', { style: 'height: 100px; overflow: auto' }, h('li', { style: 'height: 1000px' })),
    h('div', { style: 'height: 3000px' }),
  ]
})

let app: VueApp

/**
 * Called once for the file, and again by the last test, which unmounts the app first to imitate a
 * reload.
 */
function startApp() {
  const root = document.body.appendChild(document.createElement('div'))
  app = createApp(App).use(createPinia())
  app.mount(root)
}

/**
 * Puts the name into the address as it is, so the caller has to encode special characters.
 */
const detail = (name: string): PageUrl => `/pages-trade/order/detail?name=${name}`
/**
 * The home tab has no `name` in its query, so it appears here as 'pages/index/index', but as
 * 'home' in the log.
 */
const names = () => pageStack().map(({ query, route }) => query.name ?? route)
const shown = () => document.querySelector<HTMLElement>('.frame.shown')!
const scroller = () => shown().querySelector('.scroller')!

// Comes before the start, so that the page opened by mounting the app already finds an answer.
loadPage.mockResolvedValue(TestPage)
startApp()

// The order matters: `extra` is reset before the relaunch sets up a new home page, the user is
// signed in because order pages are closed to guests, and the log is emptied last, so that it
// starts without the events of the relaunch itself.
beforeEach(async () => {
  extra = () => {}
  useUserStore().setAuth({ token: 'some user' })
  await relaunch('/pages/index/index')
  log = []
})

it('keeps every page as it was, twenty pages deep', async () => {
  // Each depth gets values of its own, so a mix-up of two pages would show. Page 7, for example,
  // holds 'typed 7', a list scrolled to 70 and a page scrolled to 700.
  const depths = Array.from({ length: 20 }, (_, index) => index + 1)
  for (const depth of depths) {
    await push(detail(`${depth}`))
    shown().querySelector('input')!.value = `typed ${depth}`
    shown().querySelector('ul')!.scrollTop = 10 * depth
    scroller().scrollTop = 100 * depth
    // Browsers fire scroll events with the next frame. Waiting for it lets their listeners see the
    // position before the next page covers this one.
    await new Promise(requestAnimationFrame)
  }
  for (const depth of [...depths].reverse()) {
    expect(shown().querySelector('h1')!.textContent).toBe(`${depth}`)
    expect(shown().querySelector('input')!.value).toBe(`typed ${depth}`)
    expect(shown().querySelector('ul')!.scrollTop).toBe(10 * depth)
    expect(scroller().scrollTop).toBe(100 * depth)
    await back()
  }
  expect(names()).toEqual(['pages/index/index'])
})

it('notifies pages and their components when they are shown, hidden and closed', async () => {
  await push(detail('a'))
  await tap('部件')
  await push(detail('b'))
  // `splice(0)` empties the log while reading it, so the next comparison starts afresh. The page
  // below is hidden before the new one is set up, and a page hears of each event before its parts
  // do.
  expect(log.splice(0)).toEqual([
    'hide home',
    ...['setup a', 'ready a', 'show a'],
    ...['setup part', 'ready part', 'show part'],
    ...['hide a', 'hide part'],
    ...['setup b', 'ready b', 'show b'],
  ])

  await back()
  expect(log.splice(0)).toEqual(['hide b', 'unload b', 'show a', 'show part'])

  await tap('部件') // removes the part, with its listeners
  // A test cannot send its own tab to the background, so the getter is faked and the event
  // dispatched by hand, once for each direction.
  const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true)
  document.dispatchEvent(new Event('visibilitychange'))
  hidden.mockReturnValue(false)
  document.dispatchEvent(new Event('visibilitychange'))
  expect(log.splice(0)).toEqual(['hide a with the app', 'show a'])
})

it('keeps tab pages while another is shown, until a relaunch', async () => {
  shown().querySelector('input')!.value = 'typed'
  await push(detail('a'))
  await switchTab('/pages/task/index')
  // The home tab has left the stack but is not closed: its typed text is still there after
  // switching back, and 'unload home' is never logged. The ordinary page 'a' is closed for good.
  expect(names()).toEqual(['pages/task/index'])
  expect(log).toContain('unload a')

  await switchTab('/pages/index/index')
  expect(shown().querySelector('input')!.value).toBe('typed')
  expect(log).not.toContain('unload home')

  await relaunch('/pages/index/index')
  expect(shown().querySelector('input')!.value).toBe('')
  expect(document.querySelectorAll('.frame')).toHaveLength(1)
})

it.each([
  { wish: 'less motion', reduce: true, slides: 0 },
  { wish: 'normal motion', reduce: false, slides: 2 },
])('slides pages in and out unless the phone is set to less motion: $wish', async ({ reduce, slides }) => {
  // Gives the same answer to every media query, whatever it asks for.
  const media = vi.spyOn(window, 'matchMedia').mockReturnValue({ matches: reduce } as MediaQueryList)
  const animate = vi.spyOn(Element.prototype, 'animate')
  await push(detail('a'))
  await back()
  // With normal motion there is one animation for the push and one for the way back. Both have
  // ended by the time the navigations resolve, as the next line checks.
  expect(animate).toHaveBeenCalledTimes(slides)
  expect(document.getAnimations()).toEqual([])
  for (const spy of [media, animate]) spy.mockRestore()
})

it.each([
  { move: () => push('/pages/task/index'), why: 'a tab page on top' },
  { move: () => push('/pages-trade/nowhere' as PageUrl), why: 'an unknown page' },
  { move: () => replace('/pages/task/index'), why: 'a tab page in place of another' },
  { move: () => replace('/pages-trade/nowhere?id=1' as PageUrl), why: 'an unknown page in place of another' },
  { move: () => relaunch('/' as PageUrl), why: 'a relaunch without a page' },
  { move: () => switchTab('/pages/task/index?id=1'), why: 'a tab page with a query' },
  { move: () => switchTab('/pages-trade/order/detail'), why: 'a switch to an ordinary page' },
  { move: () => back(), why: 'back from the last page' },
])('refuses $why and stays where it is', async ({ move }) => {
  // A refusal rejects with an `errMsg` that contains ':fail'. The empty log proves that the home
  // page was not even hidden for a moment.
  await expect(move()).rejects.toMatchObject({ errMsg: expect.stringContaining(':fail') })
  expect(names()).toEqual(['pages/index/index'])
  expect(log).toEqual([])
})

it('replaces several pages with one, in the browser history too', async () => {
  for (const name of ['a', 'b', 'c']) await push(detail(name))
  // The 2 takes away 'c' and 'b', so 'd' lands on top of 'a'. Going back in the browser then has
  // to reach 'a' directly, with no entry left for the replaced pages.
  await replace(detail('d'), 2)
  expect(names()).toEqual(['pages/index/index', 'a', 'd'])
  history.back()
  await expect.poll(names).toEqual(['pages/index/index', 'a'])
})

it.each([
  ['below', () => back()],
  ['in its place', () => replace(detail('next'))],
])('blocks taps on the page %s while a double tap is possible', async (_, move) => {
  await push(detail('form'))
  const tappedAfter = new Promise<number>((resolve) => {
    // An event's `timeStamp` and `performance.now()` run on the same clock, so the difference is
    // the time from the tap to the end of the navigation.
    const leave = ({ timeStamp }: Event) => void move().then(() => resolve(performance.now() - timeStamp))
    addEventListener('click', leave, { once: true })
  })
  await tap(page.getByText('部件'))
  // If the navigation ended sooner, the second tap of a double tap could hit whatever lies at the
  // same spot on the next page.
  expect(await tappedAfter).toBeGreaterThan(290)
})

it('runs overlapping navigations one after the other', async () => {
  // Started together without waiting. In order they give 'a', then 'a' and 'b', then 'a' again,
  // and finally 'c' in place of 'a'. Run at the same time, they would work from an outdated stack.
  await Promise.all([push(detail('a')), push(detail('b')), back(), replace(detail('c'))])
  expect(names()).toEqual(['pages/index/index', 'c'])
  expect(location.hash).toBe(`#${detail('c')}`)
})

// `history` and `location.hash` return before their effect on the pages is complete, and give no
// promise to await. That is why these tests poll the stack or the address.
describe("the browser's own controls", () => {
  it('go back and forward, by several pages too', async () => {
    for (const name of ['a', 'b', 'c']) await push(detail(name))
    history.go(-2)
    await expect.poll(names).toEqual(['pages/index/index', 'a'])
    // Both pages above 'a' are unloaded, the top one first. 'b' gets no hide event, since it was
    // already covered.
    expect(log.slice(-4)).toEqual(['hide c', 'unload c', 'unload b', 'show a'])

    // 'b' was closed by the jump, so it has to be opened again from its history entry.
    history.forward()
    await expect.poll(names).toEqual(['pages/index/index', 'a', 'b'])
    await expectHeading('b')
  })

  it('never return to pages that a relaunch has closed', async () => {
    for (const name of ['a', 'b']) await push(detail(name))
    await relaunch(detail('c'))
    await push(detail('d'))
    history.back()
    await expect.poll(names).toEqual(['c'])
    expect(log.filter((line) => line.startsWith('show'))).toEqual(['show a', 'show b', 'show c', 'show d', 'show c'])
  })

  it('leave a page only if its `onBeforePageLeave` callback agrees', async () => {
    let answer: (leaves: boolean) => void = () => {}
    // Keeps the resolver in `answer`, so the test decides when the question is answered and can
    // look at the address in the meantime.
    const ask = vi.fn(() => new Promise<boolean>((resolve) => (answer = resolve)))
    extra = () => onBeforePageLeave(ask)
    await push(detail('form'))

    history.back()
    await expect.poll(() => ask.mock.calls.length).toBe(1)
    // The browser has already stepped back when the page is asked. The address must return to the
    // form while the question is open, or it would not match the page on screen.
    await expect.poll(() => location.hash).toBe(`#${detail('form')}`)
    answer(false)
    await expect.poll(names).toEqual(['pages/index/index', 'form'])

    history.back()
    await expect.poll(() => ask.mock.calls.length).toBe(2)
    answer(true)
    await expect.poll(names).toEqual(['pages/index/index'])
    // The form is closed and its callback gone with it, so nothing objects any more.
    expect(await confirmPageLeave()).toBe(true)
  })

  it('leave a page whose `onBeforePageLeave` callback fails', async () => {
    const error = vi.spyOn(console, 'error').mockReturnValue()
    // A callback that rejects counts as consent. Otherwise a broken one would lock the user in.
    extra = () => onBeforePageLeave(() => Promise.reject(new Error('broken')))
    await push(detail('form'))
    history.back()
    await expect.poll(names).toEqual(['pages/index/index'])
    error.mockRestore()
  })

  it('close an open sheet before the page', async () => {
    await push(detail('a'))
    const chosen = actionSheet({ items: ['甲', '乙'] })
    // The sheet uses up this step: it resolves with null, which means closed without a choice, and
    // the page below keeps its place and address.
    history.back()
    expect(await chosen).toBe(null)
    await expect.poll(() => location.hash).toBe(`#${detail('a')}`)
    expect(names()).toEqual(['pages/index/index', 'a'])
  })

  it('close a sheet over the first page, and leave no entry in the history', async () => {
    // Entry numbers reveal what the stack alone cannot: a leftover entry would cost the user an
    // extra press of the back button.
    const start = navigation.currentEntry!.index
    const chosen = actionSheet({ items: ['甲', '乙'] })
    await expect.poll(() => navigation.currentEntry!.index).toBe(start + 1)
    history.back()
    expect(await chosen).toBe(null)
    expect(navigation.currentEntry!.index).toBe(start)

    const answer = actionSheet({ items: ['甲', '乙'] })
    await tap('甲')
    expect(await answer).toBe(0)
    // The sheet was closed by a choice this time, not by going back. The new page still lands on
    // `start + 1`; with the sheet's entry left behind it would be `start + 2`.
    await push(detail('a'))
    expect(navigation.currentEntry!.index).toBe(start + 1)
    await back()
    expect(navigation.currentEntry!.index).toBe(start)
  })

  it('do nothing while the loading indicator blocks the page', async () => {
    await push(detail('a'))
    showLoading('切换中')
    history.back()
    // Waits for the browser's step to happen. Before it, the address is still that of 'a', and the
    // check below would pass without proving anything.
    await new Promise((resolve) => window.addEventListener('popstate', resolve, { once: true }))
    await expect.poll(() => location.hash).toBe(`#${detail('a')}`)
    expect(names()).toEqual(['pages/index/index', 'a'])
    hideLoading()
    expect(await confirmPageLeave()).toBe(true)
  })

  it('work while a page is still loading', async () => {
    const start = navigation.currentEntry!.index
    // This load never ends, so the push is not awaited. The stack lists the page before its file
    // has come.
    loadPage.mockReturnValueOnce(new Promise(() => {}))
    void push(detail('slow'))
    await expect.poll(names).toEqual(['pages/index/index', 'slow'])
    history.back()
    await new Promise((resolve) => window.addEventListener('popstate', resolve, { once: true }))
    location.hash = `#${detail('typed')}`
    await expect.poll(names).toEqual(['pages/index/index', 'typed'])
    // Going back returned to `start`, and the typed address added one entry. The page that never
    // loaded has left none.
    expect(navigation.currentEntry!.index).toBe(start + 1)
  })

  it('open an address typed by hand', async () => {
    await push(detail('a'))
    // Must be decoded exactly once: `%E5%BC%A0` becomes 张 and `%2525` becomes `%25`. A second
    // round would turn that into a bare `%`.
    location.hash = `#${detail('%E5%BC%A0%2525')}`
    await expect.poll(names).toEqual(['pages/index/index', 'a', '张%25'])
    location.hash = '#/pages-trade/nowhere?id=1'
    // An unknown address typed by hand still opens a page, with the address in its `from`, whereas
    // `push` refuses such a route.
    await expect.poll(() => pageStack().at(-1)?.query).toEqual({ from: '/pages-trade/nowhere?id=1' })
    location.hash = '#/pages/task/index'
    // A tab page cannot lie on top of others, so its address replaces the whole stack.
    await expect.poll(names).toEqual(['pages/task/index'])
  })
})

describe('a page that fails', () => {
  beforeEach(() => {
    vi.spyOn(console, 'error').mockReturnValue()
    vi.spyOn(console, 'warn').mockReturnValue()
  })

  const broken = () => {
    throw new Error('broken')
  }

  it.each([
    { what: 'its file fails to load', fail: () => loadPage.mockRejectedValueOnce(new TypeError('Failed to fetch')) },
    { what: 'its setup throws', fail: () => loadPage.mockResolvedValueOnce({ setup: broken }) },
    { what: 'its template throws', fail: () => loadPage.mockResolvedValueOnce({ render: broken }) },
    { what: 'a part of it throws', fail: () => loadPage.mockResolvedValueOnce(() => [h('p'), h({ setup: broken })]) },
  ])('can be tried again when $what', async ({ fail }) => {
    // Spoils a single load. The retry gets `TestPage` again, so the heading appears only if the
    // page is really loaded anew.
    fail()
    await push(detail('a'))
    // The navigation counts as opened even though the page failed, since the message and its
    // buttons are shown in the page's place.
    expect(await stack.at(-1)!.opened).toBe(true)
    await expectText('页面没有打开')
    await tap('重试')
    await expectHeading('a')
  })

  it('stays open when only a part of it fails later', async () => {
    const [hasPart, count] = [ref(false), ref(0)]
    loadPage.mockResolvedValueOnce(() => [hasPart.value ? h({ setup: broken }) : null, h('p', `${count.value} 件`)])
    await push(detail('a'))
    hasPart.value = true
    // Lets the part fail in a render of its own. The count changes after that, which proves that
    // the rest of the page still updates.
    await nextTick()
    count.value = 7
    await expectText('7 件')
  })

  it('has a button to go back', async () => {
    loadPage.mockRejectedValueOnce(new TypeError('Failed to fetch'))
    await push(detail('a'))
    await tap('返回')
    await expectHeading('home')
  })
})

describe('a page for signed-in users', () => {
  it('is set up only for them, and opens by itself after the sign-in', async () => {
    const user = useUserStore()
    await push(detail('a'))
    user.clear()
    await expectText('登录后即可查看订单')
    // This heading is the title of the route. The page itself would show its name, 'a'.
    await expectHeading('订单详情')
    // Storing this token leaves the guest text in place and sets up nothing. The next token does
    // open the page, with a full round of events.
    user.setAuth({ token: 'mock-token-1' })
    await expectText('登录后即可查看订单')
    expect(log.splice(0)).toEqual(['hide home', 'setup a', 'ready a', 'show a'])

    user.setAuth({ token: 'another user' })
    await expectHeading('a')
    expect(log).toEqual(['setup a', 'ready a', 'show a'])
  })

  it('can show its own text to guests', async () => {
    useUserStore().clear()
    // A copy, so that `TestPage` itself gets no guest texts. The log shows that guests see the
    // texts without the page being set up.
    loadPage.mockResolvedValueOnce({ ...TestPage, guest: { text: '登录后切换', hint: '每家企业各有各的' } })
    await push('/pages-user/tenant-switch/index')
    await expectText('登录后切换')
    await expectText('每家企业各有各的')
    expect(log).toEqual(['hide home'])
  })
})

it('sets up a covered page again for another user or company, but not if the same user signs in again', async () => {
  const user = useUserStore()
  const signIn = (userId: string, tenantCode: string) => {
    user.clear()
    // The token depends on the user alone, so a change of company shows up in `tenantCode` only.
    user.setAuth({ token: `of ${userId}`, userInfo: { userId, tenantCode } })
  }
  // Changes the session while the page 'below' is covered, then goes back to it. The log is
  // emptied after the change, so a setup found in it belongs to the return.
  async function isSetUpAgain(change: () => void) {
    await push('/pages-trade/hall/detail?name=above')
    change()
    log = []
    await back()
    return log.includes('setup below')
  }
  signIn('1', '')
  await push('/pages-trade/hall/detail?name=below')
  // Each call starts from the session that the previous one left. Signing out sets up nothing, the
  // same user and company leave the page alone, and a new user or a new company sets it up again,
  // even from '100101' to '100102'.
  expect(await isSetUpAgain(() => signIn('1', ''))).toBe(false)
  expect(await isSetUpAgain(() => signIn('2', ''))).toBe(true)
  expect(await isSetUpAgain(() => user.clear())).toBe(false)
  expect(await isSetUpAgain(() => signIn('2', '100101'))).toBe(true)
  expect(await isSetUpAgain(() => signIn('2', '100101'))).toBe(false)
  expect(await isSetUpAgain(() => signIn('2', '100102'))).toBe(true)
})

it.each([
  { who: 'an idle user', setUps: 2 },
  { who: 'a typing user', isWriting: true, setUps: 1 },
])(
  'sets the page up again once the onboarding is approved, unless the user is typing: $who',
  async ({ isWriting, setUps }) => {
    const user = useUserStore()
    user.clear()
    user.setAuth({ token: 'of a newcomer', userInfo: { userId: '3' } })
    setOnboardingStatus('0')
    let statusRequests = 0
    // Stands in for the back end: the approval and the new company arrive 50 ms after the
    // question, well within the wait of 100 ms below.
    setOnboardingStatusFetcher(async () => {
      statusRequests++
      await wait(50)
      setOnboardingStatus('1')
      user.changeCompany('100103')
    })
    // Returning false keeps the page from being set up again. `isWriting` is undefined in the
    // first row, which gives true and allows it.
    extra = () => onBeforePageReset(() => !isWriting)
    await push(detail('waiting'))
    await wait(100)
    await push(detail('above'))
    expect(log.filter((entry) => entry === 'setup waiting')).toHaveLength(setUps)
    // The push of 'above' comes after the approval and must not ask for the status again.
    expect(statusRequests).toBe(1)
  },
)

it('releases the files of a closed page', async () => {
  await push(detail('a'))
  // The file belongs to the page that is open at this moment, 'a'. It stays readable while 'b'
  // covers that page (7 bytes for 'a photo') and is gone once `back(2)` has closed both.
  const path = keepFile(new Blob(['a photo']), 'photo.txt')
  await push(detail('b'))
  expect(fileAt(path).size).toBe(7)
  await back(2)
  expect(() => fileAt(path)).toThrow()
})

it('fires the show event once, even if the page has loaded while it was covered', async () => {
  let arrive = (_page: unknown) => {}
  loadPage.mockReturnValueOnce(new Promise((resolve) => (arrive = resolve)))
  // Not awaited, because the load stays open until `arrive` is called below, when 'a' already
  // covers the page.
  void push(detail('slow'))
  await push(detail('a'))
  arrive(TestPage)
  await back()
  // No hide event for 'slow' either, since it had not been shown before it was covered.
  expect(log.filter((line) => line.endsWith('slow'))).toEqual(['setup slow', 'ready slow', 'show slow'])
})

it('closes a page that is still loading', async () => {
  loadPage.mockReturnValueOnce(new Promise(() => {}))
  const opening = push(detail('slow'))
  await tap('返回')
  // The push has to settle when its page is closed, although the file never comes. Otherwise this
  // line would wait forever.
  await opening
  expect(names()).toEqual(['pages/index/index'])
})

it('focuses the page for the scroll keys, and returns the focus when the user comes back', async () => {
  await push(detail('a'))
  // Nothing has been clicked, so the key scrolls the page only if opening it has moved the focus
  // there.
  await userEvent.keyboard('{End}')
  await expect.poll(() => scroller().scrollTop).toBeGreaterThan(1000)

  const partButton = button('部件')
  partButton.element().focus()
  partButton.element().blur() // as when a focused button is removed
  await userEvent.keyboard('{Home}')
  await expect.poll(() => scroller().scrollTop).toBe(0)

  partButton.element().focus()
  await push(detail('b'))
  await expect.element(page.getByRole('main')).toHaveFocus()
  await back()
  await expect.element(partButton).toHaveFocus()

  shown().querySelector('input')!.focus()
  await push(detail('b'))
  await back()
  await expect.element(page.getByRole('main')).toHaveFocus() // a focused field would open the phone's keyboard
})

it('scrolls a focused element out from under a sticky header', async () => {
  loadPage.mockResolvedValueOnce(() => [
    h('header', { style: 'position: sticky; top: 0; height: 200px' }),
    Array.from({ length: 20 }, (_, index) => h('button', { style: 'display: block; height: 100px' }, `第 ${index} 个`)),
  ])
  await push(detail('list'))
  const buttonAt = (index: number) => button(`第 ${index} 个`)
  // The button to be reached, number 7, begins about 900 px into the list: 200 for the header and
  // 7 times 100. That is above this scroll position, so focusing it has to scroll back, and far
  // enough to clear the header as well.
  scroller().scrollTop = 1000
  buttonAt(10).element().focus()
  await userEvent.keyboard('{Shift>}{Tab}{Tab}{Tab}{/Shift}')
  await expect.element(buttonAt(7)).toHaveFocus()
  await expect.poll(() => buttonAt(7).element().getBoundingClientRect().top).toBeGreaterThanOrEqual(200)
})

describe('scrolling', () => {
  /** Moves a finger down by this many px. */
  function drag(by: number) {
    const target = shown().querySelector('h1')!
    const touch = (type: string, clientY: number) => {
      // No finger is left at a `touchend`, so its list is empty and the position passed with it is
      // unused.
      const touches = type === 'touchend' ? [] : [new Touch({ identifier: 1, target, clientX: 100, clientY })]
      target.dispatchEvent(new TouchEvent(type, { touches, bubbles: true }))
    }
    touch('touchstart', 100)
    touch('touchmove', 100 + by / 2)
    touch('touchmove', 100 + by)
    touch('touchend', 0)
  }

  it('reloads when the page is pulled down, and hides the indicator after a failure', async () => {
    let fail = () => {}
    const reload = vi.fn(() => new Promise((_, reject) => (fail = reject)))
    extra = () => onPagePullDown(reload)
    await push('/pages-trade/order/list')

    // 60 px are too short to reload, 200 px are enough. The second long pull comes while the first
    // reload is still running and must not start another.
    drag(60)
    expect(reload).not.toHaveBeenCalled()
    drag(200)
    drag(200)
    expect(reload).toHaveBeenCalledOnce()
    await expect.poll(() => shown().querySelector('.reloading')).toBeTruthy()
    fail()
    await expect.poll(() => shown().querySelector('.reloading')).toBeNull()

    // Away from the top, pulling down is ordinary scrolling.
    scroller().scrollTop = 50
    drag(200)
    expect(reload).toHaveBeenCalledOnce()
  })

  it('scrolls smoothly to a position on the page', async () => {
    let pageScroller!: ReturnType<typeof usePageScroller>
    extra = () => {
      pageScroller = usePageScroller()
    }
    await push(detail('a'))
    pageScroller.scrollTo(700)
    await expect.poll(() => pageScroller.scrollTop()).toBe(700)
  })

  it('fires `reachBottom` once near the end, and once at the end', async () => {
    const reach = vi.fn()
    extra = () => onPageReachBottom(reach)
    await push(detail('a'))
    const { scrollHeight, clientHeight } = scroller()
    const end = scrollHeight - clientHeight
    // With a view of 800 px and content of 3200 px, `end` is 2400 and `near` is 1200. The rows
    // then scroll to 400, 1200, 1220, 2380, 2400 and 2380: the second position fires the first
    // call, the fourth fires the other, and moving about near the end adds none.
    const near = end - 1.5 * clientHeight
    for (const [top, calls] of [
      [near - clientHeight, 0],
      [near, 1],
      [near + 20, 1],
      [end - 20, 2],
      [end, 2],
      [end - 20, 2],
    ] as const) {
      scroller().scrollTop = top
      // The event comes with a later frame, so this listener is added in time. Each row must move
      // the page, as no event follows an unchanged position.
      await new Promise((resolve) => scroller().addEventListener('scroll', resolve, { once: true }))
      expect(reach).toHaveBeenCalledTimes(calls)
    }
  })
})

it.each([
  { browser: 'this browser', prepare: () => {} },
  // @ts-expect-error -- older browsers have no `navigation`
  { browser: 'an older browser', prepare: () => delete window.navigation },
])('leaves an embedded page in one step, wherever the user has gone in it: $browser', async ({ prepare }) => {
  const { navigation } = window
  prepare()
  await push(detail('a'))
  const embedded = document.createElement('iframe')
  embedded.src = '/favicon.svg'
  scroller().prepend(embedded)
  await new Promise((resolve) => (embedded.onload = resolve))
  const inner = embedded.contentWindow!
  // Each change of the hash inside the frame adds an entry to the history that it shares with the
  // app. A single step back would only undo '#2' in the frame and leave the page open.
  for (const hash of ['#1', '#2']) {
    inner.location.hash = hash
    await new Promise((resolve) => (inner.onhashchange = resolve))
  }

  await back()
  expect(location.hash).toBe('#/pages/index/index')
  await push(detail('b'))
  expect(names()).toEqual(['pages/index/index', 'b'])
  // Puts back what the second row has deleted, since the next test needs it.
  Object.assign(window, { navigation })
})

it('closes pages even if the browser has lost their history entries', async () => {
  for (const name of ['a', 'b']) await push(detail(name))
  // With no entries listed and a `go` that does nothing, the browser never reports a step back.
  // The page must close all the same, and the next push must still work.
  const ways = [vi.spyOn(navigation, 'entries').mockReturnValue([]), vi.spyOn(history, 'go').mockReturnValue()]
  await back()
  await push(detail('c'))
  expect(names()).toEqual(['pages/index/index', 'a', 'c'])
  for (const way of ways) way.mockRestore()
})

it('restores all pages after a reload', async () => {
  for (const name of ['a', 'b']) await push(detail(name))
  // The document stays, so the history and the storage survive as they would in a reload, while
  // the components are gone.
  app.unmount()
  log = []
  startApp()

  await expectHeading('b')
  expect(names()).toEqual(['pages/index/index', 'a', 'b'])
  await back()
  // Only the top page is set up at the start. 'a' is on the stack from its entry alone, and is set
  // up when the user gets back to it.
  expect(log).toEqual(['setup b', 'ready b', 'show b', 'hide b', 'unload b', 'setup a', 'ready a', 'show a'])
  history.back()
  await expectHeading('home')
})
