import { failure } from './failure'
import { stack } from './pages/transition'

const files = new Map<string, File>()

/**
 * Holds a file in memory and returns its path, which can be shown as a picture, uploaded or opened. The path ends in
 * the file's name. The file is released when the page on top closes, because photos would soon fill the memory.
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
  document.body.append(input) // some browsers drop an input outside the document while the user takes a photo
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

/** The file's content as a data URL, since the native plugins take files as text. */
export function dataUrlOf(file: File): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(reader.result as string)
    reader.onerror = () => reject(failure('file', reader.error))
    reader.readAsDataURL(file)
  })
}

export function offerDownload(path: string): void {
  const link = document.createElement('a')
  link.href = path
  link.download = fileAt(path).name
  link.click()
}
