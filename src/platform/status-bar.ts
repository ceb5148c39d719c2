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
