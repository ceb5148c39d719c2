import { parseTimeMs } from '@/core/format/server-clock'

/** 剩1天6小时; '' if no end is known. With `inMinutes` the last hour is shown in minutes, instead of 剩0小时. */
export function timeLeftText(until: string | null | undefined, now: number, inMinutes = false): string {
  const left = parseTimeMs(until) - now
  if (Number.isNaN(left)) return ''
  if (left <= 0) return '已截止'
  const hours = Math.floor(left / 3_600_000)
  if (hours >= 24) return `剩${Math.floor(hours / 24)}天${hours % 24}小时`
  return hours || !inMinutes ? `剩${hours}小时` : `剩${Math.max(1, Math.floor(left / 60_000))}分钟`
}
