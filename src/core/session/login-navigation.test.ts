/*
 * Follows a guest to the login page with the page stack, `push` and the dialog faked, while the
 * redirect and the way back go through real storage. The flag for a login page being opened is
 * module state that outlasts a test, so each `push` must settle before a later test can navigate.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { setStored } from '@/platform/storage'
import {
  getLoginRedirect,
  navigateToLogin,
  readLoginNav,
  rememberLoginBack,
  requireLogin,
  setLoginRedirect,
} from './login-navigation'

const pages = vi.hoisted(() => ({ pageStack: vi.fn(), push: vi.fn() }))
const modal = vi.hoisted(() => vi.fn())
vi.mock('@/platform/pages', () => pages)
vi.mock('@/core/ui/feedback', () => ({ modal }))

beforeEach(() => {
  localStorage.clear()
  // This also drops the fakes' answers, so `push` and the page stack get theirs again below.
  vi.resetAllMocks()
  pages.push.mockResolvedValue(undefined)
  pages.pageStack.mockReturnValue([{ fullPath: '/pages/index/index' }, { fullPath: '/pages-trade/hall/detail?id=5' }])
})

describe('the way to the login page', () => {
  it('remembers the target and the starting page, and ignores a second call at the same time', async () => {
    let refuse!: () => void
    // Stays pending until `refuse` is called, which keeps the second call locked out.
    pages.push.mockReturnValueOnce(new Promise((_, reject) => (refuse = () => reject({ errMsg: 'push:fail' }))))
    navigateToLogin({ redirect: '/pages-trade/order/buy?id=5' })
    navigateToLogin()
    expect(pages.push.mock.calls).toEqual([
      [`/pages/login/index?redirect=${encodeURIComponent('/pages-trade/order/buy?id=5')}`],
    ])
    expect(getLoginRedirect()).toBe('/pages-trade/order/buy?id=5')
    expect(readLoginNav()).toMatchObject({ back: '/pages-trade/hall/detail?id=5', land: '' })

    refuse()
    // The lock opens a few microtasks after the rejection. Until then the repeated calls do
    // nothing, so the count reaches two only once it is open.
    await vi.waitFor(() => {
      navigateToLogin()
      expect(pages.push).toHaveBeenCalledTimes(2)
    })
  })

  it('changes only the target if the login page is open already', () => {
    pages.pageStack.mockReturnValue([{ fullPath: '/pages/login/index?redirect=x' }])
    navigateToLogin({ redirect: '/pages/mine/index' })
    // Without a redirect the target is the login page itself, which is not stored, so the earlier
    // target stays.
    navigateToLogin()
    expect(pages.push).not.toHaveBeenCalled()
    expect(getLoginRedirect()).toBe('/pages/mine/index')
  })

  it('does not carry the secret of a payment', () => {
    pages.pageStack.mockReturnValue([{ fullPath: '/pages/app/pay?secret=abc' }])
    navigateToLogin()
    expect(pages.push).toHaveBeenCalledWith('/pages/login/index')
  })

  // Storage starts out empty, so '' shows that nothing was written.
  it.each(['', '/pages/login/index?redirect=x', '/pages/app/pay?secret=abc'])('never leads back to "%s"', (address) => {
    setLoginRedirect(address)
    rememberLoginBack(address)
    expect([getLoginRedirect(), readLoginNav().back]).toEqual(['', ''])
  })

  it.each([
    { confirm: true, moves: 1 },
    { confirm: false, moves: 0 },
  ])('begins after a guest has confirmed it: $confirm', async ({ confirm, moves }) => {
    modal.mockResolvedValue({ confirm })
    expect(requireLogin()).toBe(false)
    // Lets the handler of the dialog's answer run first.
    await Promise.resolve()
    expect(pages.push).toHaveBeenCalledTimes(moves)

    setStored('token', 'abc')
    expect(requireLogin()).toBe(true)
    // Still one dialog: a signed-in user is not asked.
    expect(modal).toHaveBeenCalledOnce()
  })
})
