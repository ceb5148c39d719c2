import type { MerchantCert } from '@/api/certificates'

const REJECTED = 2

const AUDIT_STATUSES = [
  { value: 1, label: '已通过', tone: 'go' },
  { value: REJECTED, label: '已驳回', tone: 'bad' },
]
const PENDING = { label: '待审核', tone: 'wait' }

export function auditStatusOf({ auditStatus }: MerchantCert): { label: string; tone: string } {
  return AUDIT_STATUSES.find(({ value }) => value === auditStatus) ?? PENDING
}

/** Why the certificate was rejected. '' if it was not, or if no reason was given. */
export function certRejectRemark({ auditStatus, auditRemark }: MerchantCert): string {
  return (auditStatus === REJECTED && auditRemark) || ''
}
