import type { LogisticsMessage } from '@/api/logistics-messages'
import { dayText } from '@/core/format/days'

/** What the text says of the waybill, where the message itself does not: the lines after the first have a label each. */
export function messageFacts({ content, businessNo, cargoName, receiverName }: LogisticsMessage) {
  const told = new Map<string, string>()
  for (const line of (content ?? '').split(/\r?\n/).slice(1)) {
    const [, label = '', value = ''] = /^([^：:]+)[：:](.*)$/.exec(line)?.map((text) => text.trim()) ?? []
    if (label && value && !told.has(label)) told.set(label, value)
  }
  const receiver = ['收货', '收货人', '签收人'].map((label) => told.get(label)).find(Boolean)
  return [
    ['运单号', businessNo?.trim() || told.get('运单号')],
    ['货物', cargoName || told.get('货物')],
    ['收货', receiverName || receiver],
  ] as const
}

/** Over a message: its time when it is of today, else one word for all that are older. */
export function headOver({ createdAt }: LogisticsMessage, previous?: LogisticsMessage, today = dayText()): string {
  if (createdAt?.startsWith(today)) return createdAt
  return !previous || previous.createdAt?.startsWith(today) ? '更早' : ''
}
