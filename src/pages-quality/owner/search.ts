import { listQualityTests, type QualityTest, type QualityTestQuery } from '@/api/quality'
import type { Page } from '@/core/data/use-paged-list'
import { barePlate, splitPlate } from '@/domain/plate'

type Field = 'plateNo' | 'testNo' | 'traceCode'

/** What a word most likely is. */
function fieldOf(word: string): Field {
  if (splitPlate(word)[0]) return 'plateNo'
  return /^jc/i.test(word) ? 'testNo' : 'traceCode'
}

/**
 * The back end searches one field at a time. Where no goods have such a code, the word may be part of a test's number:
 * the next pages then ask for that, too.
 */
export function searchTests() {
  const foundAs = new Map<string, Field>()

  return async ({ keyword, ...query }: QualityTestQuery & { keyword?: string }): Promise<Page<QualityTest>> => {
    if (!keyword) return listQualityTests(query)
    const find = (field: Field) => {
      return listQualityTests({ ...query, [field]: field === 'plateNo' ? barePlate(keyword) : keyword })
    }

    const likely = fieldOf(keyword)
    if (query.page > 1) return find(foundAs.get(keyword) ?? likely)
    const found = await find(likely)
    const isOther = likely === 'traceCode' && !found.rows.length
    foundAs.set(keyword, isOther ? 'testNo' : likely)
    return isOther ? find('testNo') : found
  }
}
