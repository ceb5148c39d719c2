import { actionSheet } from './action-sheet'
import { takeBackKey } from './back-key'
import { canvasToBlob } from './canvas'
import { element, openDialog } from './dialog'
import { failure } from './failure'
import { chooseFile, dataUrlOf, fileAt, keepFile, offerDownload } from './files'
import { rememberFocus } from './focus'
import { withImportRetry } from './import-retry'
import { toast } from './messages'
import { stack } from './pages/transition'
import { isNative, platform } from './shell'
import './media.css'

export interface ChosenFile {
  tempFilePath: string
  /** In bytes. */
  size: number
}

const LONGEST_EDGE = 1920
const ALBUM = '丰屿湾市场'

// ---- choosing

/** Lets the user choose or take a picture, and makes it small enough for a bad network. */
export async function chooseImage(): Promise<ChosenFile> {
  return toChosenFile(await compressed(await chooseMedia('image')))
}

/** Lets the user choose or record a video. `maxDuration` is in seconds. */
export async function chooseVideo({ maxDuration }: { maxDuration: number }): Promise<ChosenFile> {
  const video = toChosenFile(await chooseMedia('video'))
  if ((await durationOf(video.tempFilePath)) < maxDuration + 1) return video
  toast({ title: `视频不能超过 ${maxDuration} 秒，请裁剪后再试` })
  throw failure('chooseVideo', 'cancel') // callers show no message after a cancel
}

function toChosenFile(file: File): ChosenFile {
  return { tempFilePath: keepFile(file, file.name), size: file.size }
}

type Kind = 'image' | 'video'

/** In browsers, the phone's own file picker offers both camera and album. */
function chooseMedia(kind: Kind): Promise<File> {
  return isNative ? chooseOnPhone(kind) : chooseFile(`${kind}/*`)
}

async function chooseOnPhone(kind: Kind): Promise<File> {
  const source = await actionSheet({ items: [kind === 'image' ? '拍照' : '拍视频', '从手机相册选择'] })
  if (source === null) throw failure('chooseMedia', 'cancel')

  const { Camera, MediaTypeSelection } = await import('@capacitor/camera')
  const openCamera = () => (kind === 'image' ? Camera.takePhoto({}) : Camera.recordVideo({ isPersistent: false }))
  const openGallery = async () => {
    const mediaType = kind === 'image' ? MediaTypeSelection.Photo : MediaTypeSelection.Video
    return (await Camera.chooseFromGallery({ mediaType })).results[0]
  }
  try {
    const media = await (source === 0 ? openCamera() : openGallery())
    const path = media!.webPath!
    const content = await (await fetch(path)).blob()
    if (source === 0) discard(media!.uri!).catch(() => {}) // if it fails, the phone will clear its cache some day
    return new File([content], path.split('/').pop()!, { type: content.type })
  } catch (error) {
    throw failure('chooseMedia', codeOf(error) === NO_ACCESS_TO_ALBUM ? 'auth deny' : error)
  }
}

/** Deletes the file that the camera has saved. It would stay on the phone after the user has signed out. */
async function discard(path: string): Promise<void> {
  const { Filesystem } = await import('@capacitor/filesystem')
  await Filesystem.deleteFile({ path })
}

const NO_ACCESS_TO_ALBUM = 'OS-PLUG-CAMR-0005'

function codeOf(error: unknown) {
  return (error as { code?: string }).code
}

async function compressed(picture: File): Promise<File> {
  const canvas = element('canvas')
  try {
    const image = await createImageBitmap(picture)
    const scale = Math.min(1, LONGEST_EDGE / Math.max(image.width, image.height))
    canvas.width = image.width * scale
    canvas.height = image.height * scale
    canvas.getContext('2d')!.drawImage(image, 0, 0, canvas.width, canvas.height)
    image.close() // a large photo takes 200 MB of memory

    const isPhoto = /jpe?g|hei[cf]/.test(picture.type) // other formats may have a transparent background
    const smaller = await canvasToBlob(canvas, isPhoto ? 'image/jpeg' : 'image/png', 0.8)
    if (smaller.size >= picture.size) return picture
    return new File([smaller], picture.name.replace(/\.[^.]*$/, isPhoto ? '.jpg' : '.png'), { type: smaller.type })
  } catch {
    return picture // a format that this browser cannot draw
  } finally {
    canvas.width = 0 // Safari would hold the canvas's pixels in memory for long
  }
}

function durationOf(path: string): Promise<number> {
  return new Promise((resolve) => {
    const video = element('video')
    video.preload = 'metadata'
    video.onloadedmetadata = () => resolve(video.duration)
    video.onerror = () => resolve(0)
    video.src = path
  })
}

// ---- viewing and saving

const loadPreview = withImportRetry(() =>
  Promise.all([import('vant/es/image-preview'), import('vant/es/image-preview/style/index')]),
)

let isPreviewing = false

/** Opens a gallery over the page. `current` is the URL or the index of the first picture to show. */
export async function previewImages(urls: readonly string[], current: string | number = 0): Promise<void> {
  const page = stack.at(-1)
  const code = await loadPreview().catch(() => toast({ title: '网络异常，请重试' }))
  if (!code || isPreviewing || page !== stack.at(-1)) return // a second tap, or the user has left the page
  isPreviewing = true
  const [{ showImagePreview }] = code
  const app = document.getElementById('app')
  const returnFocus = rememberFocus()
  app?.toggleAttribute('inert', true) // else the focus could move on to the page below
  const preview = showImagePreview({
    images: [...urls],
    startPosition: Math.max(0, typeof current === 'number' ? current : urls.indexOf(current)),
    closeOnPopstate: false,
    onClose() {
      isPreviewing = false
      releaseBackKey()
      app?.toggleAttribute('inert', false)
      returnFocus()
    },
  })
  const releaseBackKey = takeBackKey(() => preview.close())
}

export function previewVideo(url: string): void {
  void openDialog('video-preview', '视频', () => {
    const video = element('video')
    video.src = url
    video.controls = true
    video.autoplay = true
    video.playsInline = true
    return [video]
  })
}

/** Saves a picture that the app has drawn or downloaded. */
export async function saveToAlbum(filePath: string): Promise<void> {
  if (!isNative) return offerDownload(filePath)
  const { Media } = await import('@capacitor-community/media')
  const path = await dataUrlOf(fileAt(filePath))
  try {
    await Media.savePhoto({ path, albumIdentifier: platform === 'android' ? await openAlbum() : undefined })
  } catch (error) {
    throw failure('saveToAlbum', codeOf(error) === 'accessDenied' ? 'auth deny' : error)
  }

  /** Creates the app's own album if needed, and returns its path. On Android, the plugin only saves to albums. */
  async function openAlbum(): Promise<string> {
    await Media.createAlbum({ name: ALBUM }).catch((error) => {
      if (codeOf(error) === 'accessDenied') throw error // any other error: the album exists already
    })
    return `${(await Media.getAlbumsPath()).path}/${ALBUM}`
  }
}
