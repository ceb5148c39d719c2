/*
 * Checks `phoneModel` with fixed user agents, so the browser that runs the tests doesn't matter.
 */
import { expect, it } from 'vitest'
import { phoneModel } from './phone-model'

// The last row has no ` Build/` after `K`, so the pattern finds nothing and '' remains.
it.each([
  ['Mozilla/5.0 (Linux; Android 13; V2118A Build/TP1A.220624.014; wv) AppleWebKit/537.36', 'V2118A'],
  ['Mozilla/5.0 (Linux; Android 12; Redmi Note 9 Build/SP1A.210812.016; wv) AppleWebKit/537.36', 'Redmi Note 9'],
  ['Mozilla/5.0 (iPhone; CPU iPhone OS 17_4 like Mac OS X) AppleWebKit/605.1.15', 'iPhone'],
  ['Mozilla/5.0 (Linux; Android 10; K) AppleWebKit/537.36', ''], // Chrome says the same on every phone
])('finds the model in %s: %s', (userAgent, model) => {
  expect(phoneModel(userAgent)).toBe(model)
})
