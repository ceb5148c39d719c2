import type { TillpayStatus } from '@/api/tillpay'
import type { BrokerHomeSummary } from '@/api/tillpay-broker'

/** What a farmer's phone keeps of a broker when it scans his code: a vCard. */
export function contactCard(status: TillpayStatus | null, home: BrokerHomeSummary): string {
  const company = status?.merchantName || home.merchantName
  return [
    'BEGIN:VCARD',
    'VERSION:3.0',
    `FN:${status?.realName || home.realName || '经纪人'}`,
    company && `ORG:${company}`,
    status?.phone && `TEL;TYPE=CELL:${status.phone}`,
    'END:VCARD',
  ]
    .filter(Boolean)
    .join('\n')
}
