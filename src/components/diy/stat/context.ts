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
  /** The chosen period. The figures follow when they have come. */
  preset: StatDatePreset['key']
  /** The last day that the figures cover; "—" while it is not known. */
  readonly deadlineText: string
  /** The days that they cover; '' while they are not known. */
  readonly rangeBar: string
  /** The same for the head of a card. */
  readonly caption: string
  readonly kpi: StatKpi
  readonly settle: StatSettle
  readonly scene: StatScene | null
  readonly trendPoints: readonly StatTrendPoint[]
  readonly merchantTop: readonly MerchantRankRow[]
  readonly driverTop: readonly DriverRankRow[]
}

const statCtx: InjectionKey<StatContext> = Symbol('statCtx')

const NOTHING_TO_CHOOSE: Ref<StatDatePreset['key']> = computed({ get: () => 'today' as const, set: () => {} })

/** Without a page that has figures, a widget shows that there are none, and nothing can be chosen. */
export function useStatContext(): StatContext {
  return inject(statCtx, () => contextOf(ref(null), NOTHING_TO_CHOOSE), true)
}

/**
 * For the page around the widgets, which loads and shows the record. A period whose figures did not come has none: those
 * of another one would be wrong under its name.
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
