import type { LogisticsMessage } from '@/api/logistics-messages'
import { dayText } from '@/core/format/days'

/**
 * Texts about the waybill, by label. What the fields lack is read from the text of the message. Its lines, except the
 * first, look like this: "货物：西瓜".
 */
export function messageFacts({ content, businessNo, cargoName, receiverName }: LogisticsMessage) {
  const labelled = new Map<string, string>()
  for (const line of (content ?? '').split(/\r?\n/).slice(1)) {
    const [, label = '', value = ''] = /^([^：:]+)[：:](.*)$/.exec(line)?.map((text) => text.trim()) ?? []
    if (label && value && !labelled.has(label)) labelled.set(label, value)
  }
  const receiver = ['收货', '收货人', '签收人'].map((label) => labelled.get(label)).find(Boolean)
  return [
    ['运单号', businessNo?.trim() || labelled.get('运单号')],
    ['货物', cargoName || labelled.get('货物')],
    ['收货', receiverName || receiver],
  ] as const
}

/** The heading above a message: its time if it is from today, 更早 above the first older one, and '' above all others. */
export function headingAbove({ createdAt }: LogisticsMessage, previous?: LogisticsMessage, today = dayText()): string {
  if (createdAt?.startsWith(today)) return createdAt
  return !previous || previous.createdAt?.startsWith(today) ? '更早' : ''
}
