/*
 * Checks the labels of both chart axes, from the top down, including rounding and amounts that are
 * all zero.
 */
import { expect, it } from 'vitest'
import { countScale, freightScale } from './trend-scale'

it.each([
  { amounts: [900, 3600], ticks: '4 3 2 1 0', unit: 'k' },
  { amounts: [1500], ticks: '2 1.5 1 0.5 0', unit: 'k' },
  { amounts: [36_000], ticks: '40 30 20 10 0', unit: 'k' },
  { amounts: [500], ticks: '800 600 400 200 0', unit: '' },
  { amounts: [0, 0], ticks: '2 2 1 1 0', unit: '' },
])('labels the scale for the amounts $amounts with $ticks', ({ amounts, ticks, unit }) => {
  // For 1500, a quarter is 375, rounded up to 500, so the axis ends at 2000: 2, 1.5, 1, 0.5, 0
  // with 'k'.
  const scale = freightScale(amounts)
  expect([scale.ticks.join(' '), scale.unit]).toEqual([ticks, unit])
})

it.each([
  { counts: [7, 2], ticks: '8 6 4 2 0' },
  { counts: [0], ticks: '4 3 2 1 0' },
])('labels the scale for the counts $counts with $ticks', ({ counts, ticks }) => {
  expect(countScale(counts).ticks.join(' ')).toBe(ticks)
})
