/**
 * The periods for statistics. `days` goes to the back end: 0 is today, -1 yesterday, and 7 the last seven days
 * including today.
 */
export const STAT_DATE_PRESETS = [
  { key: 'today', text: '今日', days: 0 },
  { key: 'yesterday', text: '昨日', days: -1 },
  { key: 'd3', text: '近3天', days: 3 },
  { key: 'd7', text: '近7天', days: 7 },
  { key: 'month', text: '近30天', days: 30 },
  { key: 'all', text: '全部', days: 365 },
] as const

export type StatDatePreset = (typeof STAT_DATE_PRESETS)[number]

/** Finds a period by its key. For an unknown key, it is the first one. */
export function statPresetOf(key: string): StatDatePreset {
  return STAT_DATE_PRESETS.find((preset) => preset.key === key) ?? STAT_DATE_PRESETS[0]
}
