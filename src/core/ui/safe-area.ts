import { rpxToPx } from './rpx'

/**
 * The style that keeps a sheet's content clear of the page's bottom bar and the phone's home indicator. `extra` is the
 * height of that bar: null is returned if there is none. `maxVh` also limits the height of the sheet.
 */
export function safeAreaPadStyle(
  extra: string,
  { base = '24rpx', maxVh }: { base?: string | null; maxVh?: number } = {},
): string | null {
  if (['', '0', '0px'].includes(extra)) return null
  const pad = (inset: string) =>
    `padding-bottom:calc(${[base, `${inset}(safe-area-inset-bottom)`, extra].filter(Boolean).join(' + ')})`
  const styles = [pad('constant'), pad('env'), maxVh && `max-height:calc(${maxVh}vh - ${extra})`]
  return rpxToPx(styles.filter(Boolean).join(';'))
}
