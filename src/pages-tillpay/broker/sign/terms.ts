import type { TillpayStatus } from '@/api/tillpay'
import { trimNumberText } from '@/core/format/numbers'

/** The terms that the broker agrees to by signing. */
export function signedTerms({ merchantName, commissionRate, agreementPeriod }: TillpayStatus) {
  return {
    挂靠商户: merchantName || '-',
    佣金比例: `${trimNumberText((commissionRate ?? 0) * 100, 2)}%`,
    协议期限: `${agreementPeriod ?? 1} 年`,
  }
}

const INVITED = 1
const ENDED: Readonly<Record<number, string>> = {
  3: '已解除合作，等待企业重新邀请',
  4: '已拒绝签约，等待企业重新邀请',
}

/** Why the broker can't sign now; '' if they can. */
export function waitingText({ merchantName, signStatus }: TillpayStatus): string {
  return ENDED[Number(signStatus)] ?? (merchantName || Number(signStatus) === INVITED ? '' : '等待企业邀请')
}

export function continuesOnOtherPage({ nextStep }: TillpayStatus): boolean {
  return ['HOME', 'BANK_CARD', 'FACE_AUTH'].includes(nextStep ?? '')
}
