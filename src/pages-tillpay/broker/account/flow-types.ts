import type { BrokerFundFlow } from '@/api/tillpay-broker'

/** The types of payments, in the order of the filter. `tone` is the CSS class of the tag. */
export const BROKER_FLOW_TYPES = [
  { value: 3, label: '入账', tone: 'go' },
  { value: 2, label: '出账', tone: 'bad' },
  { value: 1, label: '充值', tone: 'note' },
  { value: 4, label: '商户转账', tone: 'wait' },
] as const

/** Label and colour of a payment's type. A label from the back end takes precedence. */
export function flowTypeOf({ flowType, flowTypeLabel }: BrokerFundFlow): { label: string; tone: string } {
  const { label, tone } = BROKER_FLOW_TYPES.find(({ value }) => value === Number(flowType)) ?? {
    label: '其他',
    tone: '',
  }
  return { label: flowTypeLabel || label, tone }
}
