import { readQuery } from './query'
import { isNative } from './shell'

export interface ShowOptions {
  /** The address with which another app has opened this one. */
  link?: string
  /** Whether that address has started the app, which was not running. */
  startsApp?: boolean
  /** What another app handed back, when the user returns from it. */
  referrerInfo?: { extraData?: object | string }
}

let openedWith = ''

/** Once at launch and each time the app comes to the front. For the life of the process. */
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

/** For what the user has to read: at once, unless he is in another app. */
export async function untilAppShown(): Promise<void> {
  while (document.hidden) {
    await new Promise((resolve) => document.addEventListener('visibilitychange', resolve, { once: true }))
  }
}

/** The query that the app was opened with. */
export function launchQuery(): Record<string, string> {
  return readQuery(openedWith || location.search)
}

/** Another app opens this one through an address. The shell keeps one that came before anybody listened. */
async function onOpenUrl(run: (url: string) => void): Promise<void> {
  const { App } = await import('@capacitor/app')
  await App.addListener('appUrlOpen', ({ url }) => {
    openedWith ||= url
    run(url)
  })
}
