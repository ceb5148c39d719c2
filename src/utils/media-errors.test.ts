/*
 * Passes failed media picks through the real handler and the real toast helper, with only the
 * platform's toast replaced, and compares the titles that reach it.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { toast } from '@/platform/messages'
import { onMediaPickFailed } from './media-errors'

vi.mock('@/platform/messages', () => ({ toast: vi.fn() }))

beforeEach(() => vi.clearAllMocks())

const FORBIDDEN = '未获得相册/相机权限，请在系统设置中允许后重试'
const OTHER = '无法打开相册/相机，请重试'

// An empty `says` means silence. Cancelling is tested first in the handler, and a missing `errMsg`
// becomes '', which matches neither pattern and gives the general text.
it.each([
  { errMsg: 'chooseMedia:fail Cancel', says: [] },
  { errMsg: '用户取消了授权', says: [] },
  { errMsg: 'fail Auth Deny', says: [FORBIDDEN] },
  { errMsg: '没有相机权限', says: [FORBIDDEN] },
  { errMsg: 'fail', says: [OTHER] },
  { errMsg: undefined, says: [OTHER] },
])('shows $says after the error "$errMsg"', ({ errMsg, says }) => {
  onMediaPickFailed({ errMsg })
  expect(vi.mocked(toast).mock.calls.map(([{ title }]) => title)).toEqual(says)
})
