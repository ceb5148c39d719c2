import { CARD, HEAD_HEIGHT, padded } from '../card-styles'
import type { DiyWidget } from '../registry'

const TWO_LINES = 262

export default {
  type: 'categoryGrid',
  box: { ...CARD, ...padded(20, 20) },
  height: ({ params }) => (params?.showTitle ? HEAD_HEIGHT : 0) + TWO_LINES,
  skipEmpty: true,
} satisfies DiyWidget
