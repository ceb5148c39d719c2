/*
 * Checks the texts of the registration form: the choice of charges and the payment method.
 */
import { expect, it } from 'vitest'
import { chargeChoices, registrationRows } from './registration-texts'

it('offers a charge once, however many receipts it has', () => {
  const charge = { chargeNo: 'SF1', amount: 1234.5, counterparty: '秦记蔬菜' }
  const choices = chargeChoices([
    { ...charge, evidenceNo: 'HD1' },
    { ...charge, evidenceNo: 'HD2' },
    { chargeNo: 'SF2' },
  ])
  // SF2 has neither amount nor counterparty: the amount shows as 0.00, and the counterparty is
  // left out along with its separator.
  expect(choices.map(({ label }) => label)).toEqual(['SF1 · 1,234.50 · 秦记蔬菜', 'SF2 · 0.00'])
})

it.each([
  ['BANK', '银行转账'],
  ['CASH', '线下现结'],
  [null, '线下现结'],
])('shows the payment method %s as %s', (payMode, text) => {
  expect(Object.fromEntries(registrationRows({ chargeNo: 'SF1', payMode }))).toMatchObject({
    支付方式: text,
    对方: '—',
  })
})
