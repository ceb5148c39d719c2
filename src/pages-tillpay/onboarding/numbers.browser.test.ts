/*
 * Walks through registration, face verification and bank card while it records what leaves the
 * pages, then searches the record for the two numbers. Failed requests and a reopened form are
 * part of the path, since error logs and drafts are likely places for a leak. `recordOutput` has
 * to run before the first number is typed, because it sees only later calls.
 */
import { expect, it, vi } from 'vitest'
import { currentPagePath } from '@/core/page/top-page'
import { push, relaunch } from '@/platform/pages'
import { startApp } from '../../../tests/app'
import { connectDemo, offline } from '../../../tests/demo'
import { expectText, field, tap } from '../../../tests/screen'
import DetailPage from '../bank/detail.page.vue'
import ConfirmPage from '../register/confirm.page.vue'
import FormPage from '../register/form.page.vue'
import BankPage from './bank.page.vue'
import FacePage from './face.page.vue'

const { signIn } = startApp({
  'pages-tillpay/register/form': FormPage,
  'pages-tillpay/register/confirm': ConfirmPage,
  'pages-tillpay/onboarding/face': FacePage,
  'pages-tillpay/onboarding/bank': BankPage,
  'pages-tillpay/bank/detail': DetailPage,
})

const ID_CARD = '13060919920315402X'
const BANK_CARD = '6211880000000000112'

/**
 * Records what is written to `localStorage`, `sessionStorage`, the history or the console, and the URL of each `fetch`.
 * The returned list keeps growing.
 */
function recordOutput(): string[] {
  const recorded: string[] = []
  // Turns values into text at once, so later changes to an object don't alter the record.
  const record = (...values: unknown[]) => void recorded.push(...values.map(textOf))
  const recordCalls = <T extends object>(target: T, names: (keyof T)[]) => {
    for (const name of names) {
      const real = target[name] as (...values: unknown[]) => unknown
      // A plain function, not an arrow function, because the real method needs its own `this`:
      // `setItem` has to know which storage it was called on.
      vi.spyOn(target, name as never).mockImplementation(function (this: T, ...values: unknown[]) {
        record(...values)
        return real.apply(this, values)
      } as never)
    }
  }
  // Both storages inherit `setItem` from this prototype, so one spy covers them.
  recordCalls(Storage.prototype, ['setItem'])
  recordCalls(history, ['pushState', 'replaceState'])
  recordCalls(console, ['log', 'info', 'debug', 'warn', 'error'])

  // Wraps the `fetch` that is in place now and passes each call on to it. Only the URL is
  // recorded, since request bodies have to contain the numbers.
  const answer = globalThis.fetch
  globalThis.fetch = (input, init) => {
    record(input instanceof Request ? input.url : String(input))
    return answer(input, init)
  }
  return recorded
}

function textOf(value: unknown): string {
  // `JSON.stringify` leaves out the message and stack of an error, so they're added below,
  // together with its chain of causes. For undefined it returns undefined, which becomes ''.
  const own = typeof value === 'string' ? value : JSON.stringify(value)
  return value instanceof Error ? `${value.stack} ${own} ${textOf(value.cause)}` : (own ?? '')
}

it('never writes the number of an identity or bank card to storage, history, console or URLs', async () => {
  const demo = connectDemo()
  signIn(demo, '12')
  await relaunch('/pages/mine/index')
  const recorded = recordOutput()

  await push('/pages-tillpay/register/form')
  await field(/^真实姓名/).fill('林小满')
  await field('身份证号').fill(ID_CARD)
  await tap('下一步')
  // The first attempt fails and may log an error. The second tap repeats it.
  demo.once('app/tillpay/register', offline)
  await tap('确认并注册')
  await tap('确认并注册')
  await expect.poll(currentPagePath).toBe('/pages-tillpay/onboarding/face')
  await tap('模拟认证通过')
  await expect.poll(currentPagePath).toBe('/pages-tillpay/onboarding/bank')

  await field('银行卡账号').fill(BANK_CARD)
  demo.once('app/tillpay/bank/cards', offline)
  await tap('下一步')
  // The text has to occur twice, as the registration and the card each had a request that failed.
  // `[^]` also matches line breaks.
  await expect.poll(() => recorded.join('\n')).toMatch(/提交失败[^]*提交失败/)
  await relaunch('/pages/mine/index')
  await push('/pages-tillpay/onboarding/bank')
  // Nothing is typed after reopening: the form gets the number back from its draft, which must not
  // hold it as readable text.
  await tap('下一步')
  await expect.poll(currentPagePath).toBe('/pages-tillpay/onboarding/qualification')

  await push('/pages-tillpay/onboarding/bank?mode=manage')
  await tap('显示完整号码')
  await expectText('6211 8800 0000 0000 112')
  await tap('卡片详情')
  await tap('显示完整号码')
  await expectText(ID_CARD)

  // Shows that recording worked. With an empty record, the next check would pass without proving
  // anything.
  expect(recorded.join('\n')).toContain('app/tillpay/bank/cards')
  // Finds the numbers only as unbroken text, not in groups of four as the page shows them.
  expect(recorded.filter((text) => text.includes(ID_CARD) || text.includes(BANK_CARD))).toEqual([])
})
