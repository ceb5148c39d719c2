import { failure } from './failure'
import { isNative } from './shell'

export async function copyText(text: string): Promise<void> {
  try {
    if (!isNative) return await navigator.clipboard.writeText(text)
    const { Clipboard } = await import('@capacitor/clipboard') // older WebViews don't let pages write to the clipboard
    await Clipboard.write({ string: text })
  } catch (error) {
    throw failure('copyText', error)
  }
}

/** Rejects if the phone or the user does not let the app read the clipboard. */
export async function readText(): Promise<string> {
  try {
    if (!isNative) return await navigator.clipboard.readText()
    const { Clipboard } = await import('@capacitor/clipboard')
    const { value } = await Clipboard.read()
    return value ?? ''
  } catch (error) {
    throw failure('readText', error)
  }
}
