/*
 * Tests the message centre and the message page together, as reading a message in one changes the
 * rows and counts of the other. Answers from the demo back end are held back or made to fail,
 * which fixes the order of events that would otherwise race. Each test starts from the home page
 * with a new connection.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { markAllMessagesRead } from '@/api/messages'
import { currentPagePath } from '@/core/page/top-page'
import { OnboardingStatus, setOnboardingStatus } from '@/core/session/onboarding-status'
import { back, relaunch } from '@/platform/pages'
import { startApp } from '../../tests/app'
import { connectDemo, lateAnswer, offline } from '../../tests/demo'
import { button, expectText, scrollToEnd, tab, tap } from '../../tests/screen'
import DetailPage from './detail.page.vue'
import CentrePage from './index.page.vue'

const CENTRE = '/pages-message/index/index'
const LIST = 'app/message/page'
const DETAIL = 'app/message/detail'

const { user, signIn } = startApp({
  'pages-message/index/index': CentrePage,
  'pages-message/detail/index': DetailPage,
})

let demo: ReturnType<typeof connectDemo>

beforeEach(async () => {
  user.clear()
  demo = connectDemo()
  await relaunch('/pages/index/index')
})

/**
 * Rows are recognised by the date in their names.
 */
const messages = button(/202\d-/)
/**
 * Looks only in the frame on show, so rows of a page beneath it don't count.
 */
const unreadRows = () => document.querySelectorAll('.frame.shown .card.unread')
const scroller = () => document.querySelector('.frame.shown > .scroller')!

describe('the message centre', () => {
  it('keeps its rows and its scroll position while the user reads a message', async () => {
    signIn(demo, '01')
    await relaunch(CENTRE)
    await expect.element(button('加载更多')).toBeInTheDocument()
    scrollToEnd()
    await expectText('没有更多了')
    const thirtieth = messages.nth(29)
    await tap(thirtieth)
    await expectText('已读')
    // Called directly and not through the page, so the list doesn't know that its rows are out of
    // date.
    await markAllMessagesRead()

    // Holds back the reload on return. Until it arrives, the old rows must stay, with the
    // thirtieth in view and some still unread.
    const late = lateAnswer()
    demo.once(LIST, late.answer)
    await back()
    await expect.element(thirtieth).toBeInViewport()
    expect(unreadRows()).not.toHaveLength(0)
    late.arrive()
    scroller().scrollTo(0, 0)
    await expect.poll(unreadRows).toHaveLength(0)
    // The reload must not shorten the list to less than the user had scrolled through.
    expect(messages.elements().length).toBeGreaterThan(30)
  })

  it('counts unread messages, down to none', async () => {
    signIn(demo, '02')
    await relaunch(CENTRE)
    await tap(tab('只看未读 4'))
    await expect.poll(() => messages.elements()).toHaveLength(4)
    demo.once(DETAIL, lateAnswer().answer) // the message counts as read even if it doesn't load
    // The request that marks the message as read finishes only after the user is back, so a count
    // fetched on return could still be 4. It must end at 3 all the same.
    const mark = lateAnswer()
    demo.once('app/message/read', mark.answer)
    await tap(messages.first())
    await back()
    mark.arrive()
    await expect.element(tab('只看未读 3')).toBeVisible()
    await expect.poll(() => messages.elements()).toHaveLength(3)

    await tap('全部已读')
    await expectText('没有未读消息')
    await expect.element(button('全部已读')).not.toBeInTheDocument()
  })

  it('offers a retry without a connection, and does not look empty', async () => {
    // This user has no messages. The empty text is thus right after the retry, but would be
    // misleading while the request has failed.
    signIn(demo, '12')
    demo.once(LIST, offline)
    await relaunch(CENTRE)
    await tap('重试')
    await expectText('暂无消息')
  })

  // The encoded space after WAREHOUSE must not matter. An unknown module keeps the general title,
  // yet still filters.
  it.each([
    { sourceModule: 'WAREHOUSE%20', title: '仓储消息', empty: '暂无仓储消息' },
    { sourceModule: 'gate', title: '消息中心', empty: '暂无相关消息' },
  ])('shows only messages from $sourceModule', async ({ sourceModule, title, empty }) => {
    signIn(demo, '01')
    await relaunch(`${CENTRE}?sourceModule=${sourceModule}`)
    await expectText(title)
    await expectText(empty)
  })
})

describe('a message', () => {
  it('appears at once when its row is tapped, and opens what it is about', async () => {
    signIn(demo, '01')
    await relaunch(CENTRE)
    // With the details unavailable, the page has only what the row already knew. That must be
    // enough for the link to the order.
    demo.once(DETAIL, offline)
    await tap(/DD\d{8}001/)
    await expect.element(button('加载失败，点此重试')).toBeVisible()
    await tap('查看订单 ›')
    expect(currentPagePath()).toBe('/pages-trade/order/detail?id=4001&view=buy')
  })

  it('can be loaded again after a failure, and is missing only if the back end says so', async () => {
    signIn(demo, '01')
    demo.once(DETAIL, offline)
    // Opened by address, there is no row to borrow from, so the failure takes the place of the
    // message.
    await relaunch('/pages-message/detail/index?id=9701')
    await expectText('加载失败，请稍后重试')
    await tap('重试')
    await expectText('流程审批结果在电脑端（管理端）查看，App 只做通知。')

    await relaunch('/pages-message/detail/index?id=1')
    await expectText('消息不存在')
  })

  it('can be read while the onboarding is under review', async () => {
    signIn(demo, '11')
    // Set after signing in, so that it applies to this user's session.
    setOnboardingStatus(OnboardingStatus.PENDING)
    await relaunch(CENTRE)
    await tap(/入驻申请已受理/)
    await expectText('已读')
    await back()
    await expect.element(button('全部已读')).not.toBeInTheDocument()
    await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
  })
})

it('asks guests to sign in, without sending a request', async () => {
  // The spy lets requests through and just records them. One check at the end covers both
  // addresses.
  const ask = vi.spyOn(globalThis, 'fetch')
  for (const address of [CENTRE, '/pages-message/detail/index?id=9701'] as const) {
    await relaunch(address)
    await expect.element(button('去登录')).toBeVisible()
  }
  expect(ask).not.toHaveBeenCalled()
})
