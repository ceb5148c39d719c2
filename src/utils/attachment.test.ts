/*
 * Checks which way an attachment is opened, depending on its address, its name and whether it
 * needs the session. The faked download puts "blob:" before the address, so the expected arguments
 * also tell whether a file was fetched first.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { openAttachment } from './attachment'

const mocks = vi.hoisted(() => ({
  sessionHeaders: vi.fn(),
  fetchFile: vi.fn(),
  openFile: vi.fn(),
  previewImages: vi.fn(),
  openPage: vi.fn(),
}))
vi.mock('@/core/request/request', () => mocks)
vi.mock('@/platform/media', () => mocks)
vi.mock('./remote-file', () => mocks)
vi.mock('./router', () => mocks)

/**
 * Addresses that start with this get a session header in the fake. Those under `STORE` get none.
 */
const OWN = 'https://api.test/files/1'
const STORE = 'https://store.test/1'

beforeEach(() => {
  vi.resetAllMocks()
  mocks.sessionHeaders.mockImplementation((url: string) => (url.startsWith(OWN) ? { Authorization: 'Bearer 1' } : {}))
  mocks.fetchFile.mockImplementation((url: string) => Promise.resolve(`blob:${url}`))
})

// In the first row, ".JPG" counts despite its capitals, and "a.pdf" in the query doesn't. For 磅单
// there is no extension anywhere, but since a name is given, the file is opened as a document with
// the type ''. The last row has no name and so becomes a web page.
it.each<[what: string, address: string, name: string | undefined, opens: keyof typeof mocks, ...unknown[]]>([
  ['a picture', `${STORE}.JPG?sign=a.pdf`, undefined, 'previewImages', [`${STORE}.JPG?sign=a.pdf`]],
  ['a picture that needs a session', `${OWN}.png`, undefined, 'previewImages', [`blob:${OWN}.png`]],
  ['a document', `${STORE}.pdf#page=2`, undefined, 'openFile', `blob:${STORE}.pdf#page=2`, 'pdf'],
  ['a document with its type in its name', STORE, '合同.docx', 'openFile', `blob:${STORE}`, 'docx'],
  ['a document of an unknown type', STORE, '磅单', 'openFile', `blob:${STORE}`, ''],
  [
    'a web page',
    'https://store.test/receipt',
    undefined,
    'openPage',
    '/pages/common/webview',
    { url: 'https://store.test/receipt' },
  ],
])('opens %s', async (_, address, name, opens, ...given) => {
  await openAttachment(address, name)
  expect(mocks[opens]).toHaveBeenCalledExactlyOnceWith(...given)
})

it('opens nothing if the download fails', async () => {
  // An empty path means that the download has failed.
  mocks.fetchFile.mockResolvedValue('')
  // The picture has to be a guarded one: others are shown from their address without a download.
  await openAttachment(`${OWN}.png`)
  await openAttachment(`${STORE}.pdf`)
  expect(mocks.previewImages.mock.calls.length + mocks.openFile.mock.calls.length).toBe(0)
})
