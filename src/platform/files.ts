import { failure } from './failure'
import { stack } from './pages/transition'

const files = new Map<string, File>()

/**
 * Holds a file in memory until the page on top is closed: photos would soon fill the phone's memory. Returns a path
 * that ends in the file's name. The path can be shown as a picture, uploaded and opened.
 */
export function keepFile(content: Blob, name: string): string {
  const file = new File([content], name, { type: content.type })
  const path = `${URL.createObjectURL(file)}#/${name}`
  files.set(path, file)
  stack.at(-1)?.listeners.add({ name: 'unload', run: () => release(path) })
  return path
}

function release(path: string): void {
  files.delete(path)
  URL.revokeObjectURL(path.split('#')[0]!)
}

export function fileAt(path: string): File {
  const file = files.get(path)
  if (!file) throw failure('file', 'not found')
  return file
}

/** Lets the user choose a file. `accept` names the wanted types, as in HTML: "image/*" or ".pdf,.docx". */
export async function chooseFile(accept: string): Promise<File> {
  const input = document.createElement('input')
  input.type = 'file'
  input.accept = accept
  input.hidden = true
  document.body.append(input) // outside the document, some browsers forget it while the user takes the photo
  try {
    return await new Promise((resolve, reject) => {
      input.onchange = () => resolve(input.files![0]!)
      input.oncancel = () => reject(failure('chooseFile', 'cancel'))
      input.click()
    })
  } finally {
    input.remove()
  }
}

/** For the native plugins, which take files as text. */
export function dataUrlOf(file: File): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(reader.result as string)
    reader.onerror = () => reject(failure('file', reader.error))
    reader.readAsDataURL(file)
  })
}

/** Saves a file to the phone as a browser does, by a download. */
export function offerDownload(path: string): void {
  const link = document.createElement('a')
  link.href = path
  link.download = fileAt(path).name
  link.click()
}
