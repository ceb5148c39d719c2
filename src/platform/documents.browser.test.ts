/*
 * Checks in a real browser when `openDocument` shows a document in a new tab and when it saves it.
 * Tabs and downloads are replaced by spies, and the type of the file they would get is read back
 * from its path.
 */
import { expect, it, vi } from 'vitest'
import { openDocument } from './documents'
import { keepFile } from './files'

/**
 * A truthy return value counts as an opened tab, so nothing is saved unless a test returns null.
 */
const openTab = vi.spyOn(window, 'open').mockReturnValue(window)
const saved = vi.fn()
vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (this: HTMLAnchorElement) {
  saved(this.download, this.href)
})

const typeOf = async (path: string) => (await fetch(path)).headers.get('Content-Type')
const page = (type: string) => keepFile(new Blob(['<script src="/uploads/1"></script>'], { type }), '1')

it('opens a PDF as a PDF, even if its server calls it a web page', async () => {
  await openDocument(page('text/html'), 'pdf')
  expect(await typeOf(openTab.mock.lastCall![0] as string)).toBe('application/pdf')
  expect(saved).not.toHaveBeenCalled()
})

it('saves a PDF if the browser blocks the new tab', async () => {
  openTab.mockReturnValueOnce(null)
  await openDocument(page('application/pdf'), 'pdf')
  expect(saved).toHaveBeenLastCalledWith('1.pdf', expect.anything())
})

it.each([
  { type: 'text/html', ending: 'docx', name: '1.docx' },
  { type: 'text/html', ending: '', name: '1' },
  { type: 'application/pdf', ending: '', name: '1.pdf' },
])('saves a file of the type $type with the ending "$ending" instead of opening it', async ({ type, ending, name }) => {
  // The first test has opened a tab, and the spy still remembers that call. In the last row, the
  // blob's type only supplies the ending "pdf": the file is still saved.
  openTab.mockClear()
  await openDocument(page(type), ending)
  expect(openTab).not.toHaveBeenCalled()
  expect(saved).toHaveBeenLastCalledWith(name, expect.anything())
  expect(await typeOf(saved.mock.lastCall![1])).toBe('application/octet-stream')
})
