/*
 * Checks the text and tone of a change together: 0 is a known change and reads 持平, whereas null,
 * '' and Infinity count as unknown and give no text.
 */
import { expect, it } from 'vitest'
import { deltaText, deltaTone } from './stat-delta'

it.each([
  { delta: 12.5, text: '▲12.5% 环比', tone: 'up' },
  { delta: '-3', text: '▼3% 环比', tone: 'down' },
  { delta: 0.04, text: '▲0.04% 环比', tone: 'up' },
  { delta: 0, text: '持平', tone: '' },
  { delta: null, text: '', tone: '' },
  { delta: '', text: '', tone: '' },
  { delta: Infinity, text: '', tone: '' },
])('formats a change of $delta as "$text"', ({ delta, text, tone }) => {
  expect(deltaText(delta)).toBe(text)
  expect(deltaTone(delta)).toBe(tone)
})
