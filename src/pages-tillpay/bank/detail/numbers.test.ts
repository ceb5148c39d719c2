/*
 * Checks how the three numbers look when masked: at full length, too short to mask in part, and
 * missing.
 */
import { expect, it } from 'vitest'
import { numbersOf } from './numbers'

it.each([
  {
    given: { cardNo: '6210880000000000103', bankPhone: '13800138031', idCard: '13060919750101131X' },
    shown: ['**** **** **** 0103', '138****8031', '130609********131X'],
  },
  { given: { cardNo: '621088000', bankPhone: '138001', idCard: '130609197' }, shown: ['****', '138001', '130609197'] },
  { given: { bankPhone: null }, shown: ['****', '-', '-'] },
])('masks $given', ({ given, shown }) => {
  // The values come in the order card, phone, identity card.
  expect(Object.values(numbersOf(given, false))).toEqual(shown)
})
