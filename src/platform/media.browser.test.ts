/*
 * Runs the media functions in a real browser, where pictures are really drawn, encoded and
 * decoded, and replaces only what needs a person or a device: the file picker, the camera and the
 * barcode detector. Pictures go in as files, and the tests read the result back through the
 * returned path.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { expectText, tap } from '../../tests/screen'
import { dismissTopOverlay } from './back-key'
import { exportCanvas, pointOn, startDrawing } from './canvas'
import { fileAt } from './files'
import { chooseImage, chooseVideo, previewImages } from './media'
import { scan } from './scanner'

// The spies sit on shared browser objects such as the input prototype, so they would leak into the
// next test.
afterEach(() => vi.restoreAllMocks())

/** Replaces the phone's file picker. Like some phones, it never answers an input that is not in the document. */
function pick(file?: File) {
  vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementation(function (this: HTMLInputElement) {
    if (!this.isConnected) return
    // A `DataTransfer` is used because a `FileList` has no constructor. Without a file the list
    // stays empty and the input reports a cancel.
    const files = new DataTransfer()
    if (file) files.items.add(file)
    this.files = files.files
    this.dispatchEvent(new Event(file ? 'change' : 'cancel'))
  })
}

async function photo(type: string): Promise<File> {
  const canvas = document.createElement('canvas')
  canvas.width = 2400
  canvas.height = 1800
  const pen = canvas.getContext('2d')!
  // Hundreds of coloured rectangles, encoded at full quality, make the file big enough for
  // compression to show a clear gain.
  for (let i = 0; i < 500; i++) {
    pen.fillStyle = `hsl(${i * 7} 80% 50%)`
    pen.fillRect((i * 37) % 2400, (i * 91) % 1800, 90, 90)
  }
  const blob = await new Promise<Blob>((resolve) => canvas.toBlob((result) => resolve(result!), type, 1))
  return new File([blob], 'IMG_01.jpeg', { type })
}

async function sizeOf(path: string) {
  const image = new Image()
  image.src = path
  await image.decode()
  return [image.naturalWidth, image.naturalHeight]
}

it('shrinks a photo before it is uploaded', async () => {
  const original = await photo('image/jpeg')
  pick(original)
  const decode = vi.spyOn(globalThis, 'createImageBitmap')
  const small = await chooseImage()
  // A closed bitmap reports a width of 0.
  expect((await decode.mock.results[0]!.value).width).toBe(0) // its memory is released
  expect(small.size).toBeLessThan(original.size / 2)
  expect(small.tempFilePath).toMatch(/\/IMG_01\.jpg$/)
  // The longest edge goes from 2400 to 1920, a scale of 0.8, so the height becomes 1800 × 0.8 =
  // 1440.
  expect(await sizeOf(small.tempFilePath)).toEqual([1920, 1440])
})

it("leaves a picture unchanged if the browser can't draw it", async () => {
  // One byte is no decodable image, so decoding rejects and the picked file comes back with its
  // own name and size.
  pick(new File(['?'], 'IMG_02.heic', { type: 'image/heic' }))
  expect(await chooseImage()).toMatchObject({ size: 1, tempFilePath: expect.stringMatching(/\/IMG_02\.heic$/) })
})

it('reports that the user has cancelled the choice', async () => {
  pick()
  await expect(chooseImage()).rejects.toMatchObject({ errMsg: expect.stringContaining('cancel') })
  await expect(chooseVideo({ maxDuration: 60 })).rejects.toMatchObject({ errMsg: expect.stringContaining('cancel') })
})

it('closes the gallery, not the page, with the back key, even if a double tap has opened it', async () => {
  const picture = 'data:image/gif;base64,R0lGODlhAQABAAAAACw='
  // The fragment makes the second URL differ from the first. Otherwise `indexOf` would find index
  // 0 and the gallery would open at "1 / 2".
  const open = () => previewImages([picture, `${picture}#2`], `${picture}#2`)
  await Promise.all([open(), open()])
  await expectText('2 / 2')
  expect(dismissTopOverlay()).toBe(true)
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
  // A second gallery from the double tap would still hold the back key here, and this would be
  // true.
  expect(dismissTopOverlay()).toBe(false)
})

it('draws at the resolution of the screen, and exports a picture', async () => {
  const canvas = document.createElement('canvas')
  canvas.style.cssText = 'position: fixed; left: 20px; top: 30px; width: 100px; height: 50px'
  document.body.append(canvas)
  startDrawing(canvas).fillRect(0, 0, 100, 50)
  const path = await exportCanvas(canvas, 'signature.png')
  expect(await sizeOf(path)).toEqual([100 * devicePixelRatio, 50 * devicePixelRatio])
  expect(fileAt(path)).toMatchObject({ name: 'signature.png', type: 'image/png' })
  // The canvas starts at 20, 30 in the window, so a click at 25, 31 lies at 5, 1 on it.
  expect(pointOn(canvas, new MouseEvent('click', { clientX: 25, clientY: 31 }))).toEqual({ x: 5, y: 1 })
  canvas.remove()
})

it.each([
  { name: 'NotAllowedError', reason: 'permission' },
  { name: 'NotFoundError', reason: 'not support' },
])('says "$reason" when the camera answers $name', async ({ name, reason }) => {
  vi.spyOn(navigator.mediaDevices, 'getUserMedia').mockRejectedValue(new DOMException('', name))
  await expect(scan()).rejects.toMatchObject({ errMsg: expect.stringContaining(reason) })
})

it('reads a code from the camera, and stops the camera afterwards', async () => {
  const canvas = document.createElement('canvas')
  canvas.getContext('2d')!.fillRect(0, 0, 10, 10)
  const camera = canvas.captureStream(10)
  vi.spyOn(navigator.mediaDevices, 'getUserMedia').mockResolvedValue(camera)
  // The first look at the camera finds nothing, so the scan has to keep looking. Once the list is
  // used up, nothing is found any more, and the second scan runs until it is cancelled.
  const codes = [[], [{ rawValue: 'SY20250618' }]]
  vi.stubGlobal(
    'BarcodeDetector',
    class {
      detect = async () => codes.shift() ?? []
    },
  )

  expect(await scan()).toBe('SY20250618')
  // The expectation is attached before the tap, so that the rejection already has a handler when
  // it comes.
  const cancelled = expect(scan()).rejects.toMatchObject({ errMsg: 'scan:fail cancel' })
  await tap(page.getByText('取消'))
  await cancelled
  expect(camera.getTracks().every((track) => track.readyState === 'ended')).toBe(true)
  // `restoreAllMocks` does not undo stubbed globals, so the detector is removed here.
  vi.unstubAllGlobals()
})
