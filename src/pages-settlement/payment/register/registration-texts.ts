import type { PaymentRegistration, SettlementRecord } from '@/api/settlement'
import { labelOf, type Option } from '@/core/format/options'
import { formatMoney } from '@/domain/finance-const'

export const PAYMENT_REGISTER_PAY_MODES: readonly Option<string>[] = [
  { value: 'OFFLINE', label: '线下现结' },
  { value: 'BANK', label: '银行转账' },
  { value: 'ONLINE', label: '线上支付' },
  { value: 'MONTHLY', label: '企业月结' },
]

/**
 * Options for choosing a charge. `records` have a row for each receipt of a charge, but the charge is offered only
 * once.
 */
export function chargeChoices(records: readonly SettlementRecord[]) {
  const choices = records.map((record) => {
    const { chargeNo, amount, counterparty } = record
    const label = [chargeNo, formatMoney(amount), counterparty].filter(Boolean).join(' · ')
    return [chargeNo, { ...record, value: chargeNo, label }] as const
  })
  return [...new Map(choices).values()]
}

export function registrationRows({ amount, counterparty, payMode }: PaymentRegistration) {
  return [
    ['金额', formatMoney(amount)],
    ['对方', counterparty || '—'],
    ['支付方式', labelOf(PAYMENT_REGISTER_PAY_MODES, payMode) || '线下现结'],
  ] as const
}
