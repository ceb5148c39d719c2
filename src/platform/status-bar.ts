import { onBeforeUnmount } from 'vue'
import { onPageHide, onPageShow, usePage } from './pages'
import { isNative } from './shell'

/** The colour of the status bar's text. Android's buttons below the page keep that of capacitor.config.ts. */
export function statusBarStyle(style: 'light' | 'dark'): void {
  if (!isNative) return
  void import('@capacitor/core').then(({ SystemBars, SystemBarsStyle, SystemBarType }) =>
    SystemBars.setStyle({
      bar: SystemBarType.StatusBar,
      style: style === 'light' ? SystemBarsStyle.Dark : SystemBarsStyle.Light,
    }),
  )
}

/** For the head of a page that is not green: its clock and battery are dark, as long as it is on screen. */
export function useLightHead(): void {
  const page = usePage()
  onPageShow(() => statusBarStyle('dark'))
  onPageHide(() => statusBarStyle('light'))
  onBeforeUnmount(() => {
    if (page.state === 'shown') statusBarStyle('light') // another head takes its place
  })
}
