import { sessionHeaders } from '@/core/request/request'
import { previewImages } from '@/platform/media'
import { fetchFile, openFile } from './remote-file'
import { openPage } from './router'

const PICTURE = /^(jpe?g|png|gif|webp|bmp|svg)$/
/** Files that the phone's viewer shows, or passes on to another app. */
const DOCUMENT = /^(pdf|docx?|xlsx?|pptx?|hei[cf]|zip|rar|7z)$/

/**
 * Opens an attachment: pictures over the page, documents in the phone's viewer. The extension in the address tells the
 * type, otherwise the one in the name. If `name` is left out, an address without a known extension is opened as a web
 * page in the app. Resolves when it is open. Shows a message after a failure.
 */
export async function openAttachment(address: string, name?: string): Promise<void> {
  const type = attachmentType(address, name)
  const isDocument = DOCUMENT.test(type)
  if (isPicture(type)) {
    const isGuarded = Object.keys(sessionHeaders(address)).length > 0 // an <img> can't send the session
    const picture = isGuarded ? await fetchFile(address) : address
    if (picture) await previewImages([picture])
  } else if (isDocument || name !== undefined) {
    const file = await fetchFile(address)
    if (file) await openFile(file, isDocument ? type : '')
  } else {
    await openPage('/pages/common/webview', { url: address })
  }
}

/** The extension, such as "pdf". '' if there is none. */
export function attachmentType(address: string, name = ''): string {
  return extensionOf(address) || extensionOf(name)
}

export function isPicture(type: string): boolean {
  return PICTURE.test(type)
}

function extensionOf(text: string): string {
  const [path = ''] = text.split(/[?#]/)
  return /\.(\w+)$/.exec(path)?.[1]!.toLowerCase() ?? ''
}
