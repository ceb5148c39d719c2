import { failure } from './failure'
import { chooseFile, dataUrlOf, fileAt, keepFile, offerDownload } from './files'
import type { ChosenFile } from './media'
import { isNative } from './shell'

/** One file with one of these endings, such as "pdf". Rejects when the user backs out. */
export async function chooseDocument(endings: readonly string[]): Promise<ChosenFile & { name: string }> {
  const file = await chooseFile(endings.map((ending) => `.${ending}`).join())
  return { tempFilePath: keepFile(file, file.name), size: file.size, name: file.name }
}

/** Opens a downloaded file in the phone's viewer, which can also share it. */
export async function openDocument(filePath: string, fileType: string): Promise<void> {
  if (isNative) return openInViewer(fileAt(filePath), fileType)
  const tab = window.open(filePath, '_blank')
  if (!tab) offerDownload(filePath) // browsers block new tabs when the download took long
}

async function openInViewer(file: File, fileType: string): Promise<void> {
  const [{ Directory, Filesystem }, { FileViewer }] = await Promise.all([
    import('@capacitor/filesystem'),
    import('@capacitor/file-viewer'),
  ])
  const [, data = ''] = (await dataUrlOf(file)).split(',')
  const path = file.name.endsWith(`.${fileType}`) ? file.name : `${file.name}.${fileType}`
  try {
    const { uri } = await Filesystem.writeFile({ path, data, directory: Directory.Cache })
    await FileViewer.openDocumentFromLocalPath({ path: uri })
  } catch (error) {
    throw failure('openDocument', error)
  }
}
