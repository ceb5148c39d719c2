import { readQuery } from './query'
import { isNative } from './shell'

export interface ShowOptions {
  /** The URL by which another app has opened this one. */
  link?: string
  /** Whether the link has started the app. False if the app was running already. */
  startsApp?: boolean
  /** The query of the link. An app for face verifications returns its result in it. */
  referrerInfo?: { extraData?: object | string }
}

let openedWith = ''

/**
 * Calls `run` at launch and each time the app comes to the front. If another app has opened this one by a URL, calls it
 * once more with `link`.
 */
export function onAppShow(run: (options: ShowOptions) => void): void {
  let wasLeft = false
  run({})
  document.addEventListener('visibilitychange', () => {
    if (document.hidden) wasLeft = true
    else run({})
  })
  if (!isNative) return
  void onOpenUrl((url) => run({ link: url, startsApp: !wasLeft, referrerInfo: { extraData: readQuery(url) } }))
}

/**
 * Resolves when the app is on screen: at once, unless the user is in another app. Await this before you show a message
 * that they have to read.
 */
export async function untilAppShown(): Promise<void> {
  while (document.hidden) {
    await new Promise((resolve) => document.addEventListener('visibilitychange', resolve, { once: true }))
  }
}

/** The query of the first URL by which another app has opened this one. In a browser, that of the address bar. */
export function launchQuery(): Record<string, string> {
  return readQuery(openedWith || location.search)
}

/**
 * Calls `run` when another app opens this one by a URL. A URL that comes before the listener is added is delivered
 * afterwards.
 */
async function onOpenUrl(run: (url: string) => void): Promise<void> {
  const { App } = await import('@capacitor/app')
  await App.addListener('appUrlOpen', ({ url }) => {
    openedWith ||= url
    run(url)
  })
}
