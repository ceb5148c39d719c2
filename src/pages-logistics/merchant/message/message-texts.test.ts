/*
 * Checks the facts read from a message and the headings that divide the list by day. The day is
 * passed in as 2026-12-31, so the results don't depend on the clock.
 */
import { expect, it } from 'vitest'
import type { LogisticsMessage } from '@/api/logistics-messages'
import { headingAbove, messageFacts } from './message-texts'

const message = (fields: Partial<LogisticsMessage>): LogisticsMessage => ({ id: 1, ...fields })

// The first line is skipped, so 桃 is ignored in the first two rows. Both kinds of colon work. In
// the third row 收货人 has no value, so 签收人 supplies the name.
it.each<[string, Partial<LogisticsMessage>, (string | undefined)[]]>([
  ['from its text', { content: '货物：桃\r\n运单号：YD001\r\n货物: 西瓜 ' }, ['YD001', '西瓜', undefined]],
  ['from its fields first', { content: '\n货物：桃', businessNo: ' YD2 ', cargoName: '梨' }, ['YD2', '梨', undefined]],
  ['who signed', { content: '已签收\n：空\n签收人：宋以宁\n收货人：\n时间：04:30' }, [undefined, undefined, '宋以宁']],
  ['nothing', { content: null }, [undefined, undefined, undefined]],
])('reads the facts of a message: %s', (_, fields, values) => {
  expect(messageFacts(message(fields)).map(([, value]) => value)).toEqual(values)
})

it('shows the time above each message of today, and 更早 above all older ones', () => {
  const times = ['2026-12-31 04:30:00', '2026-12-31 04:10:00', '2026-12-30 18:00:00', '2026-12-29 05:00:00', null]
  const messages = times.map((createdAt) => message({ createdAt }))
  const headings = messages.map((one, index) => headingAbove(one, messages[index - 1], '2026-12-31'))
  // A message without a time counts as older, so the last one gets '' because 更早 is already above.
  expect(headings).toEqual([times[0], times[1], '更早', '', ''])
  // Without a previous message, even an older one starts with 更早.
  expect(headingAbove(messages[3]!, undefined, '2026-12-31')).toBe('更早')
})
