import { listQualityTests, type QualityTest, type QualityTestQuery } from '@/api/quality'
import type { Page } from '@/core/data/use-paged-list'
import { normalizePlate, splitPlate } from '@/domain/plate'

type Field = 'plateNo' | 'testNo' | 'traceCode'

/** The field that a keyword most likely belongs to. */
function fieldOf(keyword: string): Field {
  if (splitPlate(keyword)[0]) return 'plateNo'
  return /^jc/i.test(keyword) ? 'testNo' : 'traceCode'
}

/**
 * Returns a function that searches the tests. The back end can only search one field at a time, so this guesses the
 * field from the keyword.
 *
 * If a search by trace code finds nothing, the keyword is tried as the number of a test. When the user scrolls on, the
 * next rows are searched in the same way.
 */
export function searchTests() {
  const fieldOfKeyword = new Map<string, Field>()

  return async ({ keyword, ...query }: QualityTestQuery & { keyword?: string }): Promise<Page<QualityTest>> => {
    if (!keyword) return listQualityTests(query)
    const find = (field: Field) => {
      return listQualityTests({ ...query, [field]: field === 'plateNo' ? normalizePlate(keyword) : keyword })
    }

    const likely = fieldOf(keyword)
    if (query.page > 1) return find(fieldOfKeyword.get(keyword) ?? likely)
    const found = await find(likely)
    const isOther = likely === 'traceCode' && !found.rows.length
    fieldOfKeyword.set(keyword, isOther ? 'testNo' : likely)
    return isOther ? find('testNo') : found
  }
}
