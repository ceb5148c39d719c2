import { readQuery } from './query'
import { isNative } from './shell'

export interface ShowOptions {
  /** The address with which another app has opened this one. */
  link?: string
  /** What another app handed back, when the user returns from it. */
  referrerInfo?: { extraData?: object | string }
}

let openedWith = ''

/** Once at launch and each time the app comes to the front. For the life of the process. */
export function onAppShow(run: (options: ShowOptions) => void): void {
  run({})
  document.addEventListener('visibilitychange', () => {
    if (!document.hidden) run({})
  })
  if (isNative) void onOpenUrl((url) => run({ link: url, referrerInfo: { extraData: readQuery(url) } }))
}

/** The query that the app was opened with. */
export function launchQuery(): Record<string, string> {
  return readQuery(openedWith || location.search)
}

/** Whether another app has started this one through its URL scheme. */
export async function startedByScheme(): Promise<boolean> {
  if (!isNative) return false
  const { App } = await import('@capacitor/app')
  const launch = await App.getLaunchUrl()
  return Boolean(launch?.url && !/^https?:/i.test(launch.url))
}

/** Another app opens this one through an address, at a cold start too. */
async function onOpenUrl(run: (url: string) => void): Promise<void> {
  const { App } = await import('@capacitor/app')
  await App.addListener('appUrlOpen', ({ url }) => {
    openedWith ||= url
    run(url)
  })
}
