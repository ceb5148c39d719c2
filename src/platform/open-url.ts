import { failure } from './failure'
import { isNative } from './shell'

/** Opens an address outside this app: in the browser, the dialler or another app. */
export async function openUrl(url: string): Promise<void> {
  const scheme = /^[a-z][a-z\d+.-]*(?=:)/i.exec(url)?.[0].toLowerCase()
  if (!scheme || scheme === 'javascript') throw failure('openUrl', 'not an address')
  if (isNative) {
    const { AppLauncher } = await import('@capacitor/app-launcher')
    const { completed } = await AppLauncher.openUrl({ url })
    if (!completed) throw failure('openUrl')
  } else if (scheme.startsWith('http')) {
    const tab = window.open(url, '_blank')
    if (!tab) throw failure('openUrl', 'blocked')
    tab.opener = null
  } else {
    location.href = url
  }
}
