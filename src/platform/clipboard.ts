import { failure } from './failure'
import { isNative } from './shell'

export async function copyText(text: string): Promise<void> {
  try {
    if (!isNative) return await navigator.clipboard.writeText(text)
    const { Clipboard } = await import('@capacitor/clipboard') // older WebViews let no page write there
    await Clipboard.write({ string: text })
  } catch (error) {
    throw failure('copyText', error)
  }
}

/** Rejects where the phone or its user does not let the app read. */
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
