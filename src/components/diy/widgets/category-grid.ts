/*
 * Defines the `categoryGrid` widget, whose height includes a heading only if `params.showTitle` is
 * set.
 */
import { CARD, HEAD_HEIGHT, padded } from '../card-styles'
import type { DiyWidget } from '../registry'

const TWO_ROWS_HEIGHT = 262

export default {
  type: 'categoryGrid',
  box: { ...CARD, ...padded(20, 20) },
  height: ({ params }) => (params?.showTitle ? HEAD_HEIGHT : 0) + TWO_ROWS_HEIGHT,
  skipEmpty: true,
} satisfies DiyWidget
