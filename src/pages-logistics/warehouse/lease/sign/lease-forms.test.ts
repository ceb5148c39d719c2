/*
 * Checks the forms for money and period: how a contract fills them, which message their rules
 * give, and how a new first day affects the last one.
 */
import { expect, it } from 'vitest'
import { validate } from '@/core/form/validators'
import { MONEY_RULES, moneyFormFrom, periodFormFrom, periodRules, startingOn } from './lease-forms'

// An empty deposit passes because `Number('')` is 0, while an empty rent fails just like 0.
it.each([
  ['3000', '', ''],
  ['', '', '请填写租金'],
  ['0', '', '请填写租金'],
  ['3000', '-1', '押金不能为负数'],
])('checks the rent %j and the deposit %j: %s', (rent, deposit, message) => {
  expect(validate({ ...moneyFormFrom({ leaseId: 1 }), rent, deposit }, MONEY_RULES).message).toBe(message)
})

it('starts with the terms of the contract', () => {
  const contract = { leaseId: 1, rentAmount: '3000.00', depositAmount: 0, payCycle: '2' }
  // "3000.00" loses its decimals, a deposit of 0 becomes an empty field, the missing unit falls
  // back to 1, and the pay cycle turns from text into a number.
  expect(moneyFormFrom(contract)).toEqual({ rent: '3000', rentUnit: 1, deposit: '', payCycle: 2 })
  expect(periodFormFrom({ leaseId: 1, effectiveDate: '2026-12-31 00:00:00', expireDate: '长期' })).toEqual({
    startDate: '2026-12-31',
    endDate: '',
  })
})

const contract = { leaseId: 1, heldStart: '2026-12-01 00:00:00', heldEnd: '2027-03-01' }

// Both limits are inclusive: 2026-12-01 and 2027-03-01 pass, one day beyond either fails. If a day
// is missing, the message for that comes first. Without held dates there is no limit.
it.each([
  [contract, '2026-12-01', '2027-03-01', ''],
  [contract, '', '2027-03-01', '请选择起止日期'],
  [contract, '2026-12-01', '', '请选择起止日期'],
  [contract, '2026-12-31', '2026-12-31', '到期日必须晚于起始日'],
  [contract, '2026-11-30', '2027-03-01', '起始日不能早于 2026-12-01'],
  [contract, '2026-12-01', '2027-03-02', '到期日不能晚于 2027-03-01（你在该库位的承租到期日）'],
  [{ leaseId: 1 }, '2026-12-01', '2099-12-31', ''],
])('checks the period for %j, from %j to %j: %s', (contract, startDate, endDate, message) => {
  expect(validate({ startDate, endDate }, periodRules(contract)).message).toBe(message)
})

it('removes the last day if it is no longer after the first', () => {
  const period = { startDate: '2026-12-01', endDate: '2027-01-31' }
  expect(startingOn('2027-01-30', period).endDate).toBe('2027-01-31')
  // The same day is not enough, as the last day must be later than the first.
  expect(startingOn('2027-01-31', period).endDate).toBe('')
})
