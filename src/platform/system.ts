import { isNative, platform } from './shell'
import { statusBarStyle } from './status-bar'

/** Above this width the app is a column in the middle of the window. */
const WIDEST_APP = 540

/** In px. */
export function appWidth(): number {
  return Math.min(window.innerWidth, WIDEST_APP)
}

/** Lengths in px. */
export function systemInfo() {
  return { statusBarHeight: topInset(), windowWidth: appWidth(), platform }
}

/** Only style sheets know what the status bar covers. */
function topInset(): number {
  const probe = document.createElement('div')
  probe.style.height = 'env(safe-area-inset-top, 0px)'
  document.body.append(probe)
  const { height } = probe.getBoundingClientRect()
  probe.remove()
  return height
}

/** Takes the native splash away. Left alone, it goes after the time set in capacitor.config.ts. */
export function hideSplash(): void {
  if (!isNative) return
  void import('@capacitor/splash-screen').then(({ SplashScreen }) => SplashScreen.hide())
  statusBarStyle('light') // the pages have a green head
}

/** Calls when the connection drops or returns, until the function that it gives back is called. */
export function onNetworkChange(run: (status: { isConnected: boolean }) => void): () => void {
  const tell = ({ type }: Event) => run({ isConnected: type === 'online' })
  window.addEventListener('online', tell)
  window.addEventListener('offline', tell)
  return () => {
    window.removeEventListener('online', tell)
    window.removeEventListener('offline', tell)
  }
}

/** The font is fetched when a text first needs it, and text shows in the phone's own until then. */
export function loadFont({ family, source, weight }: { family: string; source: string; weight: string }): void {
  document.fonts.add(new FontFace(family, source, { weight, display: 'swap' }))
}
