import type { QualityTest } from '@/api/quality'
import { testItemLabel } from '@/domain/quality-const'

export const TEST_STEPS = ['已申请', '检测中', '已完成'] as const

/** The index of the test in `TEST_STEPS`. null if the test was cancelled. */
export function testStep({ testStatus }: QualityTest): 0 | 1 | 2 | null {
  switch (Number(testStatus)) {
    case 90:
    case 95:
      return null
    case 20:
    case 30:
      return 2
    case 15:
      return 1
    default:
      return 0
  }
}

/** 大白菜、菠菜、萝卜 等 5 种 */
export function varietiesText(test: QualityTest): string {
  const names = (test.sampleNames ?? []).map((name) => name?.trim()).filter(Boolean)
  const first = names.slice(0, 3).join('、')
  return names.length > 3 ? `${first} 等 ${names.length} 种` : first || testItemLabel(test, '-')
}
