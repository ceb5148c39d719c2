/*
 * Drives the picture, document and address helpers along their native path, with the shell and the
 * plugins replaced by mocks. The plugin mocks share the functions of one `phone` object: a test
 * sets their answers, calls a helper, then checks its result or the arguments that reached the
 * plugin. Since the tests share these functions, the argument checks look at the last call only.
 */
import { expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { openDocument } from './documents'
import { fileAt, keepFile } from './files'
import { chooseImage, saveToAlbum } from './media'
import { openUrl } from './open-url'

// Tests what runs in the native shells only. The plugins are mocked and answer as on a phone.

const phone = vi.hoisted(() => ({
  chooseFromGallery: vi.fn(),
  savePhoto: vi.fn(),
  createAlbum: vi.fn(),
  writeFile: vi.fn(),
  openDocumentFromLocalPath: vi.fn(),
  openUrl: vi.fn(),
}))
// Vitest moves `vi.mock` above the imports, so the factories can use `phone` only because
// `vi.hoisted` creates it earlier still.
vi.mock('./shell', () => ({ platform: 'android', isNative: true }))
vi.mock('@capacitor/camera', () => ({ Camera: phone, MediaTypeSelection: { Photo: 0, Video: 1 } }))
vi.mock('@capacitor-community/media', () => ({
  Media: { ...phone, getAlbumsPath: async () => ({ path: '/media' }) },
}))
vi.mock('@capacitor/filesystem', () => ({ Filesystem: phone, Directory: { Cache: 'CACHE' } }))
vi.mock('@capacitor/file-viewer', () => ({ FileViewer: phone }))
vi.mock('@capacitor/app-launcher', () => ({ AppLauncher: phone }))

it('takes a picture from the album that the user chooses', async () => {
  const webPath = URL.createObjectURL(new Blob(['pixels'], { type: 'image/webp' }))
  phone.chooseFromGallery.mockResolvedValue({ results: [{ webPath }] })
  // Not awaited yet: the choice can't settle before the click below.
  const choice = chooseImage()
  await page.getByText('从手机相册选择').click()
  const { tempFilePath, size } = await choice
  expect(size).toBe(6)
  expect(fileAt(tempFilePath)).toMatchObject({ name: webPath.split('/').pop(), type: 'image/webp' })
})

it('reports that the app may not open the album', async () => {
  const refusal = Object.assign(new Error("Couldn't access your photo gallery"), { code: 'OS-PLUG-CAMR-0005' })
  phone.chooseFromGallery.mockRejectedValue(refusal)
  // The expectation is attached before the click, so the rejection already has a handler when it
  // comes. The plugin's message lacks "deny", so the helper must add it.
  const choice = expect(chooseImage()).rejects.toMatchObject({ errMsg: expect.stringContaining('deny') })
  await page.getByText('从手机相册选择').click()
  await choice
})

it.each([
  { what: 'no permission', refusal: { code: 'accessDenied', message: 'not allowed by user' }, errMsg: /deny/ },
  {
    what: 'no space',
    refusal: { code: 'filesystemError', message: 'no space' },
    errMsg: /^saveToAlbum:fail no space$/,
  },
])("says why a picture can't be saved: $what", async ({ refusal, errMsg }) => {
  // Both rows start with an album that already exists, which must not keep `savePhoto` from being
  // called.
  phone.createAlbum.mockRejectedValue(new Error('Album already exists'))
  phone.savePhoto.mockRejectedValue(Object.assign(new Error(refusal.message), refusal))
  const path = keepFile(new Blob(['pixels'], { type: 'image/png' }), 'code.png')
  await expect(saveToAlbum(path)).rejects.toMatchObject({ errMsg: expect.stringMatching(errMsg) })
  expect(phone.savePhoto).toHaveBeenLastCalledWith({
    path: 'data:image/png;base64,cGl4ZWxz',
    albumIdentifier: '/media/丰屿湾市场',
  })
})

// Without an ending, the one in the path comes from the type: `image/jpeg` gives `scan.jpeg`.
it.each([
  { ending: 'pdf', type: '', path: 'documents/scan.pdf' },
  { ending: '', type: 'image/jpeg', path: 'documents/scan.jpeg' },
])('opens a document in the phone’s viewer as $path', async ({ ending, type, path }) => {
  phone.writeFile.mockResolvedValue({ uri: `file:///cache/${path}` })
  await openDocument(keepFile(new Blob(['%PDF'], { type }), 'scan'), ending)
  // `JVBERg==` is `%PDF` in base64.
  expect(phone.writeFile).toHaveBeenLastCalledWith({ path, data: 'JVBERg==', directory: 'CACHE', recursive: true })
  expect(phone.openDocumentFromLocalPath).toHaveBeenLastCalledWith({ path: `file:///cache/${path}` })
})

it('rejects an address that no app on the phone can open, and never runs a script', async () => {
  phone.openUrl.mockResolvedValue({ completed: false })
  await expect(openUrl('tel:13800000000')).rejects.toHaveProperty('errMsg')
  await expect(openUrl('javascript:alert(1)')).rejects.toHaveProperty('errMsg')
  // The one call is for `tel:`. The script address is refused by its scheme before the launcher is
  // reached.
  expect(phone.openUrl).toHaveBeenCalledOnce()
})
