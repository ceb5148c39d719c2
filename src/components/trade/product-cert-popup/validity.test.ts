/*
 * Checks the period text and the expiry of a certificate together, with 2026-12-31 as today.
 */
import { expect, it } from 'vitest'
import { hasExpired, validityText } from './validity'

// An end on 2026-12-30 has expired, but one on 2026-12-31 still counts, whatever its time part.
it.each([
  { validStart: '2026-01-05 00:00:00', text: '2026-01-05 至 长期', expired: false },
  { validStart: null, validEnd: '2026-12-30', text: '— 至 2026-12-30', expired: true },
  { validStart: '2025-12-31', validEnd: '2026-12-31T00:00:00', text: '2025-12-31 至 2026-12-31', expired: false },
  { text: '', expired: false },
])('shows $validStart to $validEnd as "$text"', ({ text, expired, ...cert }) => {
  expect([validityText(cert), hasExpired(cert, '2026-12-31')]).toEqual([text, expired])
})
