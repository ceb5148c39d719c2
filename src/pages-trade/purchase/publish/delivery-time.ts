import { hourText } from '@/core/format/calendar'
import { dayAfter, dayText } from '@/core/format/days'

/** When goods are wanted, as far as it is a date; '' for what is left open. */
export interface DeliveryTime {
  day: string
  hour: string
}

/** Anything may be written there; only days with or without a time are understood. */
export function parseDeliveryTime(text: string): DeliveryTime {
  const [, day = '', hour = ''] = /^(\d{4}-\d\d-\d\d)(?:\s+(\d\d:\d\d))?\s*前?$/.exec(text.trim()) ?? []
  return { day, hour }
}

export function deliveryTimeText({ day, hour }: DeliveryTime): string {
  return [day || '当天', hour, '前'].filter(Boolean).join(' ')
}

/** What one tap writes. */
export function quickDeliveryTimes(now: Date) {
  const quick = [
    { label: '立刻', day: dayText(now), hour: hourText(now) },
    { label: '今天', day: dayText(now), hour: '' },
    { label: '明天', day: dayAfter(1, now), hour: '' },
    { label: '后天', day: dayAfter(2, now), hour: '' },
  ]
  return quick.map(({ label, ...time }) => ({ label, value: deliveryTimeText(time) }))
}
