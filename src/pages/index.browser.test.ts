/*
 * Tests the home page inside the real app, which is mounted once and shared by all tests, while
 * each test gets a new demo back end and starts as a guest. The page first loads a skeleton, then
 * fills its pending blocks one request at a time per block. Tests steer that by queueing answers
 * with demo.once before they open the page, and by releasing block answers in an order of their
 * choice. The later tests cover when the page loads again, what it falls back to and how it
 * recovers from failures.
 */
import { createPinia } from 'pinia'
import { beforeEach, describe, expect, it, onTestFinished, vi } from 'vitest'
import { page } from 'vitest/browser'
import { createApp } from 'vue'
import App from '@/app/App.vue'
import { currentPagePath } from '@/core/page/top-page'
import { back, push, relaunch } from '@/platform/pages'
import { emitPageEvent } from '@/platform/pages/frame'
import { frames } from '@/platform/pages/transition'
import { getStored, setStored } from '@/platform/storage'
import { useUserStore } from '@/store/user'
import { storedSession } from '../../demo-backend/sign-in-as'
import { answering, connectDemo, expired, offline, refusing } from '../../tests/demo'
import { pages } from '../../tests/load-page'
import { button, expectText, tap } from '../../tests/screen'
import HomePage from './index.page.vue'
import { preloadHome } from './index/use-home-content'
import '@/app/styles/variables.css'
import '@/app/styles/base.css'
import '@/app/styles/elements.css'

const SKELETON = 'app/home/page/skeleton'
const BLOCK = 'app/home/block'

// The page has to be registered before the app is mounted, so that the app finds it under its
// path.
pages['pages/index/index'] = HomePage
createApp(App)
  .use(createPinia())
  .mount(document.body.appendChild(document.createElement('div')))

const user = useUserStore()
let demo: ReturnType<typeof connectDemo>

beforeEach(() => {
  user.clear()
  demo = connectDemo()
})

/**
 * Signs in while the login page is on top of the home page. The home page therefore meets the new
 * user when it is shown again, as after a real sign-in.
 */
async function signInElsewhere(account: string) {
  await push('/pages/login/index')
  user.setAuth(storedSession(demo.market, account, location.origin) as Parameters<typeof user.setAuth>[0])
  await back()
}

/** Pass one of these to a function from `lateBlocks`, in place of a block: the request then fails in that way. */
const LOST = {}
/**
 * These markers are told apart by identity, not by content, so each needs an object of its own.
 */
const BUSY = {}
const REFUSED = {}
const FOR_USERS = {}

describe('blocks', () => {
  /** A home page of `count` blocks that have not loaded yet. All are notices, because these only show a text. */
  const skeletonOf = (count: number) => answering({ items: Array(count).fill({ type: 'notice', __pending: true }) })
  // One text for each block in the order of the document. A block that is still loading counts as
  // an empty text, and a removed one is absent.
  const texts = () => [...document.querySelectorAll('.content > *')].map((item) => item.textContent)

  /**
   * Holds back the answers to the next `count` requests for blocks. Each request adds a function to the returned array:
   * call it with a block to send the answer.
   */
  function lateBlocks(count: number) {
    const requests: ((block: object | null) => void)[] = []
    // Queues one handler for each expected request. The index in the returned array is the order
    // in which the requests came in, so a function exists only once its request has been made.
    for (let block = 0; block < count; block++) {
      demo.once(BLOCK, async () => {
        const answer = await new Promise((resolve) => requests.push(resolve))
        if (answer === LOST) return offline()
        if (answer === FOR_USERS) return expired()
        if (answer === BUSY) return refusing('系统繁忙，请稍后再试')()
        return (answer === REFUSED ? refusing('无权限') : answering(answer))()
      })
    }
    return requests
  }
  const notice = (text: string) => ({ data: [{ text }] })

  it('appear as they load, four at a time, and disappear if they have nothing to show', async () => {
    demo.once(SKELETON, skeletonOf(7))
    const blocks = lateBlocks(7)
    await relaunch('/pages/index/index')
    // Seven blocks are pending but four requests are out. Each answer frees a place: after the
    // first one there are five requests.
    await expect.poll(() => blocks.length).toBe(4)

    blocks[2]!(notice('三'))
    await expect.poll(texts).toEqual(['', '', '三', '', '', '', ''])
    expect(blocks.length).toBe(5)
    blocks[0]!(notice('一'))
    // A block can vanish in several ways: an answer with remove, an empty answer, a refusal or a
    // demand to sign in. Of the seven, 一, 三 and 五 are left at the end.
    blocks[1]!({ remove: true })
    await expect.poll(texts).toEqual(['一', '三', '', '', '', ''])
    blocks[4]!(notice('五'))
    blocks[5]!(REFUSED)
    blocks[6]!(FOR_USERS)
    blocks[3]!(null)
    await expect.poll(texts).toEqual(['一', '三', '五'])
  })

  it('of an older page never change the newer one', async () => {
    demo.once(SKELETON, skeletonOf(2))
    const old = lateBlocks(2)
    await relaunch('/pages/index/index')
    await expect.poll(() => old.length).toBe(2)

    // The new skeleton and its blocks are queued before the sign-in, because returning to the home
    // page starts the second load.
    demo.once(SKELETON, skeletonOf(2))
    const newer = lateBlocks(2)
    await signInElsewhere('01')
    await expect.poll(() => newer.length).toBe(2)
    // The answers for the old page arrive first, when the new blocks are still empty. Had they
    // been accepted, 旧 would show up here.
    old[0]!(notice('旧'))
    old[1]!(null)
    newer[0]!(notice('新一'))
    await expect.poll(texts).toEqual(['新一', ''])
    newer[1]!(notice('新二'))
    await expect.poll(texts).toEqual(['新一', '新二'])
  })

  it('can be loaded again if they have failed, while the others stay', async () => {
    demo.once(SKELETON, skeletonOf(3))
    const blocks = lateBlocks(3)
    await relaunch('/pages/index/index')
    await expect.poll(() => blocks.length).toBe(3)
    blocks[0]!(notice('一'))
    blocks[2]!(notice('三'))
    blocks[1]!(LOST)
    await expect.poll(texts).toEqual(['一', '加载失败，点此重试', '三'])
    // Queued after the first three answers are used up, so it catches the request of the retry.
    // The block is empty again while that runs.
    const retried = lateBlocks(1)
    await tap(/点此重试/)
    await expect.poll(() => retried.length).toBe(1)
    expect(texts()).toEqual(['一', '', '三'])
    retried[0]!(notice('二'))
    await expect.poll(texts).toEqual(['一', '二', '三'])
  })

  it('stay until newer ones have loaded', async () => {
    demo.once(SKELETON, skeletonOf(2))
    const old = lateBlocks(2)
    await relaunch('/pages/index/index')
    await expect.poll(() => old.length).toBe(2)
    old[0]!(notice('一'))
    old[1]!(notice('二'))
    await expect.poll(texts).toEqual(['一', '二'])

    demo.once(SKELETON, skeletonOf(2))
    const newer = lateBlocks(2)
    // Calls the handlers of the top page directly, in place of a gesture, and waits for all of
    // them to finish.
    await Promise.all(emitPageEvent(frames.at(-1)!, 'pullDown'))
    await expect.poll(() => newer.length).toBe(2)
    // Both new requests are open, yet the old texts are still there.
    expect(texts()).toEqual(['一', '二'])
    // A block that fails to refresh keeps its old text 一, and a message tells the user that the
    // content is partly out of date.
    newer[0]!(BUSY)
    newer[1]!(notice('新二'))
    await expect.poll(texts).toEqual(['一', '新二'])
    await expectText('部分内容没有更新，请稍后重试')
  })
})

describe('the home page', () => {
  it('loads again only after a sign-in on another page', async () => {
    const fetch = vi.spyOn(globalThis, 'fetch')
    // Counts the requests for the skeleton among all calls of fetch, which still go through.
    const timesRequested = () => fetch.mock.calls.filter(([address]) => String(address).includes(SKELETON)).length
    // Starts the load before the page opens. Two requests in total after the sign-in mean that the
    // page used this one and did not send its own.
    preloadHome()
    await relaunch('/pages/index/index')
    await expectText('今日行情')
    expect(page.getByText('我的生意').elements()).toEqual([])

    await signInElsewhere('01')
    await expectText('我的生意')
    expect(timesRequested()).toBe(2)
    await push('/pages-user/info/index')
    await back()
    // A visit to another page without a sign-in must not add a third request.
    expect(timesRequested()).toBe(2)
    fetch.mockRestore()
  })

  it('loads again when it is shown on another day', async () => {
    const notice = (text: string) => answering({ items: [{ type: 'notice', data: [{ text }] }] })
    demo.once(SKELETON, notice('昨天的价格'))
    await relaunch('/pages/index/index')
    await expectText('昨天的价格')
    await push('/pages-user/info/index')
    // Only the date is faked, 86,400,000 ms ahead. Real timers have to go on, since the checks
    // poll and the app may wait.
    vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 24 * 3_600_000 })
    onTestFinished(() => void vi.useRealTimers())
    demo.once(SKELETON, notice('今天的价格'))
    await back()
    await expectText('今天的价格')
  })

  it('is the built-in one if the market has designed none', async () => {
    // Swallows a single warning. Any further one still reaches the console.
    vi.spyOn(console, 'warn').mockReturnValueOnce()
    demo.once(SKELETON, answering({ items: [] }))
    // Both sources of a designed page are empty: the skeleton has no items and the whole page is
    // null.
    demo.once('app/home/page', answering(null))
    await relaunch('/pages/index/index')
    for (const text of ['我的订单', '优选店铺', '最新挂单']) await expectText(text)
  })

  it('is the built-in one if the designed one has nothing for this user', async () => {
    // None of the three can be shown to a guest: the first is for sellers, the second has an
    // unknown type and the third is no item at all.
    const designed = [{ type: 'notice', roles: 'seller', params: { text: '给商户' } }, { type: 'unknown' }, null]
    demo.once(SKELETON, answering({ items: designed }))
    await relaunch('/pages/index/index')
    for (const text of ['我的订单', '最新挂单']) await expectText(text)
  })

  const cutOff = () => {
    // Each path fails for one request only, so a second attempt gets real answers.
    for (const path of [SKELETON, 'app/home/page', 'app/trade/product/page', 'app/shop/list']) demo.once(path, offline)
  }

  it('stays when the user pulls it down without a network', async () => {
    await relaunch('/pages/index/index')
    await expectText('今日行情')
    cutOff()
    await Promise.all(emitPageEvent(frames.at(-1)!, 'pullDown'))
    await expectText('今日行情')
  })

  // The same recovery by two routes: the retry button, and the event that a page receives when it
  // is shown again.
  it.each([
    { how: 'can be tried again', again: () => tap(/重试/) },
    { how: 'tries again when the user comes back', again: () => emitPageEvent(frames.at(-1)!, 'show') },
  ])('$how if nothing could be loaded', async ({ again }) => {
    cutOff()
    await relaunch('/pages/index/index')
    await expect.element(button(/重试/)).toBeVisible()
    await again()
    await expectText('今日行情')
    expect(button(/重试/).elements()).toEqual([])
  })
})

it('opens a code that was scanned by a guest after the sign-in, and only once', async () => {
  // Stands for a code that a guest scanned earlier. As long as nobody has signed in, the home page
  // stays where it is.
  setStored('pendingScanRaw', demo.market.tests[0]!.testNo)
  await relaunch('/pages/index/index')
  expect(currentPagePath()).toBe('/pages/index/index')

  await signInElsewhere('08')
  await expect.poll(currentPagePath).toContain('/pages-quality/trace?code=')
  // The stored code is cleared once it has been opened. Otherwise going back would lead straight
  // to the trace page again.
  expect(getStored('pendingScanRaw')).toBe('')
  await back()
  expect(currentPagePath()).toBe('/pages/index/index')
})
