/*
 * Puts a period preset into words: the dates that it covers, and a hint.
 */
import { dayAfter } from '@/core/format/days'
import type { StatDatePreset } from '@/domain/stat-presets'

/** The days of a preset, by the phone's clock. */
export function presetRange(days: number, today = new Date()): string {
  if (days >= 365) return '全部'
  // Zero or less is the offset of a single day: 0 is today, -1 yesterday.
  if (days <= 0) return dayAfter(days, today)
  // Today is one of the days: on 11 March, 7 days start at 1 - 7 = -6, which is 5 March.
  return `${dayAfter(1 - days, today)} 至 ${dayAfter(0, today)}`
}

const HINTS: Partial<Record<StatDatePreset['key'], string>> = {
  today: '仅今天 00:00 起',
  yesterday: '仅昨天一整天',
  all: '不限时间',
}

export function presetHint({ key, days }: StatDatePreset): string {
  return HINTS[key] ?? `含今天在内 ${days} 天`
}
