import { failure } from './failure'
import { chooseFile, dataUrlOf, fileAt, keepFile, offerDownload } from './files'
import type { ChosenFile } from './media'
import { isNative } from './shell'

/** Lets the user choose a file with one of these extensions, such as "pdf". Rejects if they cancel. */
export async function chooseDocument(extensions: readonly string[]): Promise<ChosenFile & { name: string }> {
  const file = await chooseFile(extensions.map((extension) => `.${extension}`).join())
  return { tempFilePath: keepFile(file, file.name), size: file.size, name: file.name }
}

/** A folder in the phone's cache, where the viewer expects its files. */
const FOLDER = 'documents'

/**
 * Opens a downloaded file in the phone's viewer, which can also share it. `fileType` is the file's extension, '' if
 * unknown. In a browser, only PDFs are shown. All other files are saved, because a web page among them would run as a
 * part of this app, with the user's session.
 */
export async function openDocument(filePath: string, fileType: string): Promise<void> {
  const file = fileAt(filePath)
  const extension = fileType || /^(?:application|image)\/(\w+)(?:;|$)/.exec(file.type)?.[1]
  const name = !extension || file.name.endsWith(`.${extension}`) ? file.name : `${file.name}.${extension}`
  if (isNative) return openInViewer(file, name)

  const isPdf = fileType === 'pdf'
  const path = keepFile(file.slice(0, file.size, isPdf ? 'application/pdf' : 'application/octet-stream'), name)
  const tab = isPdf && window.open(path, '_blank')
  if (!tab) offerDownload(path) // also for PDFs: browsers block new tabs when the download took long
}

async function openInViewer(file: File, name: string): Promise<void> {
  const [{ Directory, Filesystem }, { FileViewer }] = await Promise.all([
    import('@capacitor/filesystem'),
    import('@capacitor/file-viewer'),
  ])
  const [, data = ''] = (await dataUrlOf(file)).split(',')
  try {
    const path = `${FOLDER}/${name}`
    const { uri } = await Filesystem.writeFile({ path, data, directory: Directory.Cache, recursive: true })
    await FileViewer.openDocumentFromLocalPath({ path: uri })
  } catch (error) {
    throw failure('openDocument', error)
  }
}

/** Deletes the documents that a user has opened, so that the next user can't find them. Never rejects. */
export async function forgetDocuments(): Promise<void> {
  if (!isNative) return
  try {
    const { Directory, Filesystem } = await import('@capacitor/filesystem')
    await Filesystem.rmdir({ path: FOLDER, directory: Directory.Cache, recursive: true })
  } catch {
    // the folder only exists once a document was opened
  }
}
