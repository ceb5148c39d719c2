import { clockText } from '@/core/format/calendar'
import { dayAfter, dayText } from '@/core/format/days'

/** The day and the hour at which goods are needed; '' for what is not fixed. */
export interface DeliveryTime {
  day: string
  hour: string
}

/**
 * Reads texts such as "2026-12-31 04:30 前", with or without the hour. For any other text, both `day` and `hour` are ''.
 */
export function parseDeliveryTime(text: string): DeliveryTime {
  const [, day = '', hour = ''] = /^(\d{4}-\d\d-\d\d)(?:\s+(\d\d:\d\d))?\s*前?$/.exec(text.trim()) ?? []
  return { day, hour }
}

export function deliveryTimeText({ day, hour }: DeliveryTime): string {
  return [day || '当天', hour, '前'].filter(Boolean).join(' ')
}

/** The quick choices, such as 明天, with the text that each of them fills in. */
export function quickDeliveryTimes(now: Date) {
  const quick = [
    { label: '立刻', day: dayText(now), hour: clockText(now) },
    { label: '今天', day: dayText(now), hour: '' },
    { label: '明天', day: dayAfter(1, now), hour: '' },
    { label: '后天', day: dayAfter(2, now), hour: '' },
  ]
  return quick.map(({ label, ...time }) => ({ label, value: deliveryTimeText(time) }))
}
