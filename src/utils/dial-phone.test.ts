/*
 * Follows a number from its raw form to the dialled address or the message that the user reads,
 * with the dialog and the phone faked.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { dialPhone } from './dial-phone'

const mocks = vi.hoisted(() => ({ modal: vi.fn(), toast: vi.fn(), openUrl: vi.fn() }))
vi.mock('@/core/ui/feedback', () => mocks)
vi.mock('@/platform/open-url', () => mocks)

beforeEach(() => {
  vi.resetAllMocks()
  vi.spyOn(console, 'error').mockImplementation(() => {})
})

// Rows without `confirm` are turned away before the dialog. The number given as a number shows
// that other types than text are accepted, and that declining neither dials nor shows a message.
it.each<{ number: unknown; confirm?: boolean; refuse?: boolean; dials?: string; reads?: string }>([
  { number: null, reads: '号码不可用' },
  { number: '  ', reads: '号码不可用' },
  { number: '138****0001', reads: '该号码已脱敏，暂不可拨号' },
  { number: ' 138 0000 0001 ', confirm: true, dials: 'tel:13800000001' },
  { number: 13800000001, confirm: false },
  {
    number: '13800000001',
    confirm: true,
    refuse: true,
    dials: 'tel:13800000001',
    reads: '拨号失败，请手动输入号码拨打',
  },
])(
  'dials $dials for the number $number (confirmed: $confirm, refused by the phone: $refuse)',
  async ({ number, confirm, refuse, dials, reads }) => {
    mocks.modal.mockResolvedValue({ confirm })
    // The phone refuses with a plain object instead of an `Error`.
    if (refuse) mocks.openUrl.mockRejectedValue({ errMsg: 'openUrl:fail' })
    await dialPhone(number)
    // An empty list proves that nothing was dialled.
    expect(mocks.openUrl.mock.calls.flat()).toEqual(dials ? [dials] : [])
    expect(mocks.toast.mock.calls.map(([text]) => text)).toEqual(reads ? [reads] : [])
  },
)
