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

/** The height of the status bar. Only style sheets know it, so an element is measured. */
function topInset(): number {
  const probe = document.createElement('div')
  probe.style.height = 'env(safe-area-inset-top, 0px)'
  document.body.append(probe)
  const { height } = probe.getBoundingClientRect()
  probe.remove()
  return height
}

/** Hides the native splash screen. Otherwise it closes after the time that is set in capacitor.config.ts. */
export function hideSplash(): void {
  if (!isNative) return
  void import('@capacitor/splash-screen').then(({ SplashScreen }) => SplashScreen.hide())
  statusBarStyle('light') // most pages have a dark header
}

/** Calls `run` when the connection drops or returns. The returned function unsubscribes. */
export function onNetworkChange(run: (status: { isConnected: boolean }) => void): () => void {
  const notify = ({ type }: Event) => run({ isConnected: type === 'online' })
  window.addEventListener('online', notify)
  window.addEventListener('offline', notify)
  return () => {
    window.removeEventListener('online', notify)
    window.removeEventListener('offline', notify)
  }
}

/** Adds a font. It is fetched when a text first needs it. While it loads, the text shows in the phone's own font. */
export function loadFont({ family, source, weight }: { family: string; source: string; weight: string }): void {
  document.fonts.add(new FontFace(family, source, { weight, display: 'swap' }))
}
