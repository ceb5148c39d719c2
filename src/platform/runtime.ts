import { failure } from './failure'
import { isNative } from './shell'

/** Counts the installers of the app; 0 in a browser, which has none. */
export async function runtimeVersionCode(): Promise<number> {
  if (!isNative) return 0
  const { App } = await import('@capacitor/app')
  return Number((await App.getInfo()).build)
}

/** Whether another app has started this one through its URL scheme. */
export async function startedByScheme(): Promise<boolean> {
  if (!isNative) return false
  const { App } = await import('@capacitor/app')
  const launch = await App.getLaunchUrl()
  return Boolean(launch?.url && !/^https?:/i.test(launch.url))
}

/** Hands an address to the system: to the browser, the dialler or another app. */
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

/** How the shell replaces the app's files with those of a package. Ours cannot: the full installer remains. */
export const installPackage: ((filePath: string) => Promise<void>) | undefined = undefined

export function restart(): void {
  location.reload()
}
