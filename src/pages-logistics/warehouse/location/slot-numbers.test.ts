/*
 * Checks which ranges of slot numbers are accepted, and the preview of their names.
 */
import { expect, it } from 'vitest'
import { validate } from '@/core/form/validators'
import { SLOT_NUMBER_RULES, slotRangeText } from './slot-numbers'

// The preview also works for input that is refused: an empty "from" reads 12-1, but fails because
// `Number('')` is 0.
it.each([
  { from: '3', to: '8', ok: true, text: '12-3、12-8' },
  { from: '4', to: '4', ok: true, text: '12-4、12-4' },
  { from: '9', to: '10', ok: true, text: '12-9、12-10' },
  { from: '5', to: '3', ok: false, text: '12-5、12-3' },
  { from: '0', to: '4', ok: false, text: '12-0、12-4' },
  { from: '', to: '4', ok: false, text: '12-1、12-4' },
  { from: '2', to: '', ok: false, text: '12-2、12-2' },
])('accepts the numbers "$from" to "$to": $ok', ({ from, to, ok, text }) => {
  expect(validate({ from, to }, SLOT_NUMBER_RULES).ok).toBe(ok)
  expect(slotRangeText('12', { from, to })).toBe(text)
})
