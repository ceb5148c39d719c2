/*
 * Checks the time of a draft. The first case is built from today's date, because today's drafts
 * show the clock alone.
 */
import { expect, it } from 'vitest'
import { dayText } from '@/core/format/days'
import { draftTimeText } from './draft-time'

it.each([
  { time: `${dayText()} 09:05:00`, text: '09:05' },
  { time: '2026-03-03 18:40:12', text: '03-03 18:40' },
  { time: '刚刚', text: '刚刚' },
  { time: undefined, text: '' },
])('shows "$time" as "$text"', ({ time, text }) => {
  expect(draftTimeText(time)).toBe(text)
})
