import { computed, inject, type InjectionKey, provide, reactive, type Ref, ref, toRef } from 'vue'
import {
  type DriverRankRow,
  fetchLogisticsAdminStat,
  type LogisticsStat,
  type MerchantRankRow,
  type StatKpi,
  type StatScene,
  type StatSettle,
  type StatTrendPoint,
} from '@/api/logistics-admin'
import { type LoadedRecord, useRecord } from '@/core/data/use-record'
import { type StatDatePreset, statPresetOf } from '@/domain/stat-presets'
import { rangeTextsOf } from './range-texts'

/** What the statistics widgets of a page show. All of them are about the same period. */
export interface StatContext {
  /** The chosen period. After a change, its figures appear as soon as they have loaded. */
  preset: StatDatePreset['key']
  /** The last day that the figures cover; "—" while it is not known. */
  readonly deadlineText: string
  /** The days that the figures cover, such as 12-20 至 12-26; '' while they are not known. */
  readonly rangeBar: string
  /** A caption with these days, such as 统计口径：12-20 至 12-26. */
  readonly caption: string
  readonly kpi: StatKpi
  readonly settle: StatSettle
  readonly scene: StatScene | null
  readonly trendPoints: readonly StatTrendPoint[]
  readonly merchantTop: readonly MerchantRankRow[]
  readonly driverTop: readonly DriverRankRow[]
}

const statCtx: InjectionKey<StatContext> = Symbol('statCtx')

const FIXED_PRESET: Ref<StatDatePreset['key']> = computed({ get: () => 'today' as const, set: () => {} })

/** The statistics of the page. If the page has none, the widgets are empty, and the period can't be changed. */
export function useStatContext(): StatContext {
  return inject(statCtx, () => contextOf(ref(null), FIXED_PRESET), true)
}

/**
 * Provides the statistics to the widgets on a page. The page has to load the returned record, and to show whether it is
 * loading or has failed.
 *
 * If the figures of a period fail to load, the record's `value` is null, and its `state` is 'loaded', not 'failed'. The
 * widgets then show no figures, since those of another period would be misleading.
 */
export function provideStatContext(): LoadedRecord<LogisticsStat> {
  const chosen = ref<StatDatePreset['key']>('today')
  const stats = useRecord(() => fetchLogisticsAdminStat(statPresetOf(chosen.value).days).catch(() => null))
  const preset = computed({
    get: () => chosen.value,
    set(key) {
      if (key === chosen.value) return
      chosen.value = key
      void stats.load()
    },
  })
  provide(statCtx, contextOf(toRef(stats, 'value'), preset))
  return stats
}

function contextOf(data: Readonly<Ref<LogisticsStat | null>>, preset: Ref<StatDatePreset['key']>): StatContext {
  const texts = computed(() => rangeTextsOf(data.value?.range))
  return reactive({
    preset,
    deadlineText: computed(() => texts.value.deadlineText),
    rangeBar: computed(() => texts.value.rangeBar),
    caption: computed(() => texts.value.rangeShort && `统计口径：${texts.value.rangeShort}`),
    kpi: computed(() => data.value?.kpi ?? {}),
    settle: computed(() => data.value?.settle ?? {}),
    scene: computed(() => data.value?.scene ?? null),
    trendPoints: computed(() => data.value?.trend?.points ?? []),
    merchantTop: computed(() => data.value?.merchantTop ?? []),
    driverTop: computed(() => data.value?.driverTop ?? []),
  })
}
