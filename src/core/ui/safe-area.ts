import { rpxToPx } from './rpx'

/**
 * The style that keeps a sheet's content clear of the page's bottom bar, which is `extra` high, and of the phone's home
 * indicator. null if the page has no bar. `base` is added to the padding. With `maxVh`, the sheet is at most that many
 * percent of the screen high, less `extra`.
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
