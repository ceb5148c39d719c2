import { onBeforeUnmount } from 'vue'
import { onPageHide, onPageShow, usePage } from './pages'
import { isNative } from './shell'

/** Sets the colour of the status bar's text. Android's navigation buttons keep the colour from capacitor.config.ts. */
export function statusBarStyle(style: 'light' | 'dark'): void {
  if (!isNative) return
  void import('@capacitor/core').then(({ SystemBars, SystemBarsStyle, SystemBarType }) =>
    SystemBars.setStyle({
      bar: SystemBarType.StatusBar,
      // The plugin's styles are named after the background.
      style: style === 'light' ? SystemBarsStyle.Dark : SystemBarsStyle.Light,
    }),
  )
}

/** For pages with a light header: the clock and the battery icon are dark while the page is on screen. */
export function useLightHead(): void {
  const page = usePage()
  onPageShow(() => statusBarStyle('dark'))
  onPageHide(() => statusBarStyle('light'))
  onBeforeUnmount(() => {
    // This header is removed, but its page is still on screen. What replaces it has a dark header, as most pages do.
    if (page.state === 'shown') statusBarStyle('light')
  })
}
