import type { CSSProperties } from 'vue'
import type { DiyStyle } from '@/api/diy'
import { diyBoxStyle, givenOr } from './item'

/** The style of a text inside a widget. The designer can set its colour, size and alignment. */
export function diyTextStyle(given?: DiyStyle | null, defaults: DiyStyle = {}): CSSProperties {
  const { marginTop, marginBottom, marginLeft, marginRight, marginSides, radius, borderWidth } = defaults
  const style = given ?? {}
  const own = {
    textColor: style.textColor || defaults.color,
    fontSize: givenOr(style.fontSize, defaults.fontSize),
    textAlign: style.textAlign,
  }
  return diyBoxStyle(own, { marginTop, marginBottom, marginLeft, marginRight, marginSides, radius, borderWidth })
}
