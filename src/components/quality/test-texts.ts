/*
 * Builds the short texts that describe a quality test, with fallbacks for missing data.
 */
import type { QualityTest } from '@/api/quality'
import { labelByCode, TEST_STATUS } from '@/domain/quality-const'

/** 2 个品种 · 蔬菜区A12档口 */
export function testSummary({ sampleCount, sampleTotal, zoneKeeper, traderName }: QualityTest): string {
  // A missing or unreadable count becomes 0 or NaN; neither exceeds 0, so that part is dropped.
  const count = Number(sampleCount ?? sampleTotal)
  return [count > 0 && `${count} 个品种`, zoneKeeper].filter(Boolean).join(' · ') || traderName || '-'
}

export function testStatusText({ testStatusLabel, testStatus }: QualityTest): string {
  return testStatusLabel || labelByCode(TEST_STATUS, testStatus)
}
