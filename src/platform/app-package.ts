import { App } from '@capacitor/app'
import { LiveUpdate } from '@capawesome/capacitor-live-update'

// What the app shows and does comes with its installer, until a package replaces it. The shell knows packages by their
// version.

/** Of the package that runs, else of the installer. */
export async function runningVersion(): Promise<number> {
  const { bundleId: version } = await LiveUpdate.getCurrentBundle()
  return Number(version ?? (await App.getInfo()).build)
}

/**
 * For a package whose first page has come. One that does not say so in time makes way for the installer's own. So does
 * an old one under a new number: its signature still holds, and its faults are known.
 */
export async function keepPackage(): Promise<void> {
  const { bundleId } = await LiveUpdate.getCurrentBundle()
  const { content: version } = document.querySelector<HTMLMetaElement>('meta[name="version"]')!
  if (!bundleId || bundleId === version) await LiveUpdate.ready()
}

/** Whether the package had to make way. */
export async function hasFailed(version: number): Promise<boolean> {
  const { bundleIds } = await LiveUpdate.getBlockedBundles()
  return bundleIds.includes(String(version))
}

export interface SignedPackage {
  version: number
  url: string
  /** In base64. The shell refuses what was not signed with the key of its settings. */
  signature: string
}

/** `onProgress` is told each whole percent. */
export async function downloadPackage(
  { version, url, signature }: SignedPackage,
  onProgress: (percent: number) => void,
): Promise<void> {
  let told = -1
  const listener = await LiveUpdate.addListener('downloadBundleProgress', ({ progress }) => {
    const percent = Math.floor(progress * 100)
    if (percent > told) onProgress((told = percent))
  })
  try {
    await LiveUpdate.downloadBundle({ bundleId: String(version), url, signature })
  } finally {
    await listener.remove()
  }
}

/** From the next start on. */
export async function installPackage(version: number): Promise<void> {
  await LiveUpdate.setNextBundle({ bundleId: String(version) })
}

export async function restart(): Promise<void> {
  await LiveUpdate.reload()
}
