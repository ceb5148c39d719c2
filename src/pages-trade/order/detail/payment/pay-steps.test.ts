/*
 * Checks what follows once a payment has been started, which methods a buyer may choose, and how a
 * payment link is rewritten to open in an app. The answers are often incomplete or hold several
 * ways to pay at once, so the tables mainly fix which way takes precedence and what the fallback
 * is.
 */
import { expect, it } from 'vitest'
import type { PayStart } from '@/api/payments'
import { appLink, buyerMethods, nextStep } from './pay-steps'

/**
 * The padded userName and the textual type are deliberate: the expected program below has them
 * trimmed and as a number.
 */
const miniProgram = { wxAppId: 'wx1', userName: ' gh_1 ', path: 'pay?id=1', miniProgramType: '2' }
const program = { appId: 'wx1', userName: 'gh_1', path: 'pay?id=1', type: 2 }
const notOpened = expect.stringContaining('未能拉起微信小程序')
const jumpUrl = 'https://pay.example.com/1'

// paid outranks everything else. A mini program with a blank path cannot be opened, so the payer
// must continue elsewhere. Links are tried with the app's own first, and blank ones are skipped. A
// charge number alone offers no way to pay and counts as a failure, like no answer.
it.each<[answer: PayStart | null, sells: boolean, next: object]>([
  [{ paid: true, miniProgram }, false, { step: 'paid' }],
  [
    { miniProgram, payInfo: {}, jumpUrl },
    false,
    { step: 'miniProgram', program: expect.objectContaining(program), text: notOpened },
  ],
  [{ miniProgram: { ...miniProgram, path: ' ' }, jumpUrl }, false, { step: 'elsewhere', text: notOpened }],
  [{ payInfo: {}, jumpUrl, tip: '请到银行 App 付款' }, false, { step: 'elsewhere', text: '请到银行 App 付款' }],
  [{ appSchema: 'bank://pay', jumpUrl, qrCodeUrl: 'x' }, false, { step: 'leave', links: ['bank://pay', jumpUrl] }],
  [{ appSchema: ' ', qrCodeUrl: jumpUrl }, false, { step: 'leave', links: [jumpUrl] }],
  [{ jumpUrl, qrImage: 'code.png' }, true, { step: 'collect' }],
  [{ chargeNo: 'C1' }, false, { step: 'failed', text: '支付发起失败，请重试' }],
  [null, true, { step: 'failed', text: '支付发起失败，请重试' }],
])('continues after %o (as the seller: %s) with %o', (answer, sells, next) => {
  expect(nextStep(answer, sells)).toEqual(next)
})

// Without any usable option data both methods are offered, but an explicitly disabled one stays
// out, even if that leaves none. A missing `enabled` counts as enabled.
it.each<[Parameters<typeof buyerMethods>[0], number[]]>([
  [null, [2, 3]],
  [{ options: [{ payType: 2, enabled: false }, { payType: 3 }] }, [3]],
  [
    {
      options: [
        { payType: 3, label: null },
        { payType: 9, label: null },
      ],
    },
    [3],
  ], // 9 is an unknown method
  [{ options: [{ payType: 2, enabled: false }] }, []],
  [{ options: [{ label: '微信' }] }, [2, 3]],
])('turns %o into the payment methods %o', (answer, ways) => {
  expect(buyerMethods(answer).map(({ value }) => value)).toEqual(ways)
})

const settings = { domain: 'codes.example', codeLink: 'codes-app://open?code=' }

// Only web links on a subdomain are rewritten, with the whole link percent-encoded. The bare
// domain, a longer host such as qr.codes.example.org and other schemes stay as they are.
it.each([
  ['HTTPS://qr.codes.example/a?b=1', 'codes-app://open?code=HTTPS%3A%2F%2Fqr.codes.example%2Fa%3Fb%3D1'],
  ['http://qr.codes.example:8080', 'codes-app://open?code=http%3A%2F%2Fqr.codes.example%3A8080'],
  ['https://codes.example/a', 'https://codes.example/a'],
  ['https://qr.codes.example.org/a', 'https://qr.codes.example.org/a'],
  ['other-app://qr.codes.example/a', 'other-app://qr.codes.example/a'],
])('opens %s as %s', (link, opened) => {
  expect(appLink(link, settings)).toBe(opened)
  // Empty settings must leave every link untouched.
  expect(appLink(link, { domain: '', codeLink: '' })).toBe(link)
})
