/*
 * Runs `openAuthorizedPdf` together with the real `fetchFile` and `openFile`, and replaces only
 * what lies below them: messages, session headers, the download and the viewer. A row changes one
 * of these answers and states whether the viewer is reached and which text the user sees.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { openAuthorizedPdf } from './pdf'

/**
 * Vitest moves `vi.mock` above the imports, so the object its factories return has to exist by
 * then. One object stands in for four modules, which works because their names don't clash.
 */
const mocks = vi.hoisted(() => ({
  toast: vi.fn(),
  loading: vi.fn(),
  hideLoading: vi.fn(),
  sessionHeaders: vi.fn(),
  download: vi.fn(),
  openDocument: vi.fn(),
}))
vi.mock('@/core/ui/feedback', () => mocks)
vi.mock('@/core/request/request', () => mocks)
vi.mock('@/platform/transfers', () => mocks)
vi.mock('@/platform/documents', () => mocks)

const pdf = { statusCode: 200, tempFilePath: 'blob:1', header: { 'content-type': 'application/pdf' } }

beforeEach(() => {
  // A reset also removes the answers that a row has set, so the successful ones are set again
  // below.
  vi.resetAllMocks()
  mocks.download.mockResolvedValue(pdf)
  mocks.openDocument.mockResolvedValue(undefined)
})

// `opened` tells whether the viewer was called, not whether it succeeded, hence true for "no
// viewer". A status of 200 is not enough, since JSON is an error from the back end. An answer that
// is no file gives a longer text than no answer.
it.each<[string, () => void, opened: boolean, text?: string]>([
  ['a document', () => {}, true],
  [
    'an error instead of a document',
    () => mocks.download.mockResolvedValue({ ...pdf, header: { 'content-type': 'application/json' } }),
    false,
    '下载失败，请稍后重试',
  ],
  ['status 404', () => mocks.download.mockResolvedValue({ ...pdf, statusCode: 404 }), false, '下载失败，请稍后重试'],
  ['no answer', () => mocks.download.mockRejectedValue({ errMsg: 'download:fail' }), false, '下载失败'],
  ['no viewer', () => mocks.openDocument.mockRejectedValue({ errMsg: 'fail' }), true, '打开失败，请重试'],
])("opens the PDF or shows why it can't: %s", async (_, arrange, opened, text) => {
  // Has to run after `beforeEach`, whose successful answers it overrides.
  arrange()
  await openAuthorizedPdf('/app/quality/test/1/report.pdf')
  expect(mocks.openDocument.mock.calls.length > 0).toBe(opened)
  expect(mocks.toast.mock.calls.flat()).toEqual(text ? [text] : [])
  // The loading sign has to go away after a failed download too, and opening the file must not
  // hide it a second time.
  expect(mocks.hideLoading).toHaveBeenCalledOnce()
})
