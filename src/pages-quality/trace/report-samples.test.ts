/*
 * Checks how a sample becomes table cells with a tone, and which heading the value column gets.
 * Each case overrides a few fields of one base sample.
 */
import { expect, it } from 'vitest'
import type { TestSample } from '@/api/quality'
import { sampleHeads, sampleRows } from './report-samples'

const SCREENED: TestSample = {
  sampleId: 1,
  sampleNo: '01',
  sampleName: '菠菜',
  inhibitionRate: 61.4,
  judgeBasisType: '1',
}

// Results arrive as numbers or strings, and both have to find their tone. In the last case status
// 95 outranks result 2.
it.each<[Partial<TestSample>, string[]]>([
  [{ detectResult: 2 }, ['菠菜', '01', '61.4 %', '快检筛查不合格', 'bad']],
  [{ detectResult: '1', judgeBasisType: '2' }, ['菠菜', '01', '61.4 %', '合格', 'go']],
  [{ detectResult: '3' }, ['菠菜', '01', '61.4 %', '待复检', '']],
  [{ sampleName: null, sampleNo: null, inhibitionRate: null }, ['-', '-', '未录值', '待判定', '']],
  [{ detectResult: '2', sampleStatus: 95 }, ['菠菜', '01', '—', '未收样', 'off']],
])('shows the result of a sample with %o', (fields, expected) => {
  const [row] = sampleRows({ samples: [{ ...SCREENED, ...fields }] })
  expect([...row!.cells, row!.tone]).toEqual(expected)
})

it('chooses the heading of the values by what was measured', () => {
  expect(sampleHeads({ samples: [SCREENED] })).toContain('抑制率')
  // A measured value of 0 still counts as measured.
  expect(sampleHeads({ samples: [{ sampleId: 2, measuredValue: 0, measuredUnit: 'mg/kg' }] })).toContain('检出值')
})
