/*
 * Prepares an inspection record for display: its basic facts, the limit in words, and the samples
 * with a tone each. The hint and the tones come from the same limit, so they have to agree on what
 * passes.
 */
import type { ArchiveInspectionDetail } from '@/api/archive-records'
import { type Numeric, isEmptyValue, toNumberOrNull, trimNumberText } from '@/core/format/numbers'
import { limitValueText } from '@/domain/quality-const'

type Inspection = NonNullable<ArchiveInspectionDetail['record']>

export function basicRows(record: Inspection) {
  return [
    ['车牌', record.checkVehicle],
    ['检测类型', [record.checkType, record.quickType].filter(Boolean).join(' · ')],
    ['检验项目', record.checkItem],
    ['检验标准', record.checkStandard],
    ['判定依据', record.checkCondition],
    ['检测仪器', record.checkInstrument],
    ['检测员', record.checkPerson],
    ['送样人', record.sendPerson],
    ['商户', record.merchantName],
    ['联系电话', record.merchantPhone],
    ['摊位地址', record.stallAddress],
    ['产地/销地', record.salePlace],
    ['样品规格', record.productSpecification],
    ['商标', record.trademark],
    ['样品状态', record.sampleLevel],
  ] as const
}

/** 酶抑制率 < 50% 为合格; '' without a limit. */
export function limitHint({ limit }: ArchiveInspectionDetail): string {
  const { limitValue, limitUnit } = limit ?? {}
  // Tests for emptiness and not for falsiness, because a limit of 0 must still be shown.
  return isEmptyValue(limitValue) ? '' : `酶抑制率 < ${limitValueText(limitValue, limitUnit)} 为合格`
}

/**
 * The text is rounded to two decimals, but the tone is taken from the rate as it came: 12.345
 * reads 12.35 and is compared as 12.345.
 */
export function sampleRows({ samples, limit }: ArchiveInspectionDetail) {
  return (samples ?? []).map(({ productName, enzymeRate }) => ({
    cells: [productName || '-', trimNumberText(enzymeRate, 2) || '-'],
    tone: toneOf(enzymeRate, limit?.limitValue),
  }))
}

function toneOf(value: Numeric, limitValue: Numeric): string {
  const [rate, limit] = [toNumberOrNull(value), toNumberOrNull(limitValue)]
  // A rate such as 未检出 or a missing limit can't be compared, so the sample gets neither colour.
  if (rate === null || limit === null) return ''
  // Strictly less, as `limitHint` says: with a limit of 50, 49.99 is 'go' and 50 is 'bad'.
  return rate < limit ? 'go' : 'bad'
}
