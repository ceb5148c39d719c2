/*
 * Defines the `basicInfo` widget, which has a height but no box.
 */
import type { DiyWidget } from '../registry'

export default {
  type: 'basicInfo',
  height: 136,
} satisfies DiyWidget
