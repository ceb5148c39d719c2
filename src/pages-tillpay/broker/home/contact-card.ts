import type { TillpayStatus } from '@/api/tillpay'
import type { BrokerHomeSummary } from '@/api/tillpay-broker'

/** The broker's contact data as a vCard. Farmers scan it as a QR code and save it to their phones. */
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
