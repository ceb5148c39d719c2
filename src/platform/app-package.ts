import { App } from '@capacitor/app'
import { LiveUpdate } from '@capawesome/capacitor-live-update'

// Hot updates. The installer contains a first version of the web app. Downloaded packages replace it. The shell
// identifies packages by their version.

/** The version of the running package. Before the first update, the build number of the installer. */
export async function runningVersion(): Promise<number> {
  const { bundleId: version } = await LiveUpdate.getCurrentBundle()
  return Number(version ?? (await App.getInfo()).build)
}

/**
 * Confirms that the running package works. Call this once the first page has opened: otherwise the shell returns to the
 * installer's files. A package with a false version number is not confirmed: otherwise an old package, with known
 * security holes, could pass for a new one.
 */
export async function confirmPackage(): Promise<void> {
  const { bundleId } = await LiveUpdate.getCurrentBundle()
  const { content: version } = document.querySelector<HTMLMetaElement>('meta[name="version"]')!
  if (!bundleId || bundleId === version) await LiveUpdate.ready()
}

/** Whether the shell has given up this package because its first page did not open. */
export async function hasFailed(version: number): Promise<boolean> {
  const { bundleIds } = await LiveUpdate.getBlockedBundles()
  return bundleIds.includes(String(version))
}

export interface SignedPackage {
  version: number
  url: string
  /** In base64. The shell refuses packages that were not signed with the key in its settings. */
  signature: string
}

/** Downloads a package, and calls `onProgress` for each whole percent. */
export async function downloadPackage(
  { version, url, signature }: SignedPackage,
  onProgress: (percent: number) => void,
): Promise<void> {
  let lastPercent = -1
  const listener = await LiveUpdate.addListener('downloadBundleProgress', ({ progress }) => {
    const percent = Math.floor(progress * 100)
    if (percent > lastPercent) onProgress((lastPercent = percent))
  })
  try {
    await LiveUpdate.downloadBundle({ bundleId: String(version), url, signature })
  } finally {
    await listener.remove()
  }
}

/** Installs a downloaded package. It takes effect at the next start of the app. */
export async function installPackage(version: number): Promise<void> {
  await LiveUpdate.setNextBundle({ bundleId: String(version) })
}

export async function restart(): Promise<void> {
  await LiveUpdate.reload()
}
