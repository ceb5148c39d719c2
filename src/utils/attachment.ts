import { sessionHeaders } from '@/core/request/request'
import { previewImages } from '@/platform/media'
import { fetchFile, openFile } from './remote-file'
import { openPage } from './router'

const PICTURE = /^(jpe?g|png|gif|webp|bmp|svg)$/
/** What the phone's viewer opens, or hands to an app that can. */
const DOCUMENT = /^(pdf|docx?|xlsx?|pptx?|hei[cf]|zip|rar|7z)$/

/**
 * Opens what somebody has attached: a picture over the page, a document in the phone's viewer. The kind stands in the
 * address, else in the file's name. Only an address that comes without a name may also be that of a page, and opens in
 * the embedded one. Settles when it is open; reports every failure itself.
 */
export async function openAttachment(address: string, name?: string): Promise<void> {
  const type = attachmentType(address, name)
  const isDocument = DOCUMENT.test(type)
  if (isPicture(type)) {
    const isGuarded = Object.keys(sessionHeaders(address)).length > 0 // then a picture cannot load by itself
    const picture = isGuarded ? await fetchFile(address) : address
    if (picture) await previewImages([picture])
  } else if (isDocument || name !== undefined) {
    const file = await fetchFile(address)
    if (file) await openFile(file, isDocument ? type : '')
  } else {
    await openPage('/pages/common/webview', { url: address })
  }
}

/** "pdf"; '' when nothing tells it. */
export function attachmentType(address: string, name = ''): string {
  return endingOf(address) || endingOf(name)
}

export function isPicture(type: string): boolean {
  return PICTURE.test(type)
}

function endingOf(text: string): string {
  const [path = ''] = text.split(/[?#]/)
  return /\.(\w+)$/.exec(path)?.[1]!.toLowerCase() ?? ''
}
