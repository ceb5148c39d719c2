import { expect, it } from 'vitest'
import type { QualityTest, TestSample } from '@/api/quality'
import { notesOf, sampleRows, submitterText } from './test-facts'

const FAILED: TestSample = {
  sampleId: 1,
  sampleName: '菠菜',
  inhibitionRate: 61.4,
  detectResult: '2',
  judgeBasisType: '1',
}
const MISSING = { ...FAILED, sampleStatus: '95' }

it.each<[string, TestSample, number | undefined, boolean, string[]]>([
  ['to a merchant before the report', FAILED, 0, false, ['菠菜', '', '待出结果', 'wait']],
  ['to a merchant after the report', FAILED, 1, false, ['菠菜', '61.4 %', '快检筛查不合格', 'bad']],
  ['to a merchant if the report is unknown', FAILED, undefined, false, ['菠菜', '61.4 %', '快检筛查不合格', 'bad']],
  ['to an inspector before the report', FAILED, 0, true, ['菠菜', '61.4 %', '快检筛查不合格', 'bad']],
  ['to everybody if it was never received', MISSING, 0, false, ['菠菜', '', '未收样', 'off']],
  ['to an inspector before it is tested', { sampleId: 2 }, 0, true, ['—', '未录值', '', '']],
])('shows a sample %s', (_, sample, issued, isManager, expected) => {
  const [row] = sampleRows({ testId: 1, issued, samples: [sample] }, isManager)
  expect([...row!.cells, row!.tone]).toEqual(expected)
})

it('leaves out notes that repeat what the page shows', () => {
  const judgeNotes = [
    '【判定方式】快检',
    '尚未录入检测结果，请等待',
    '样品 菠菜 超标',
    '样品2 复检',
    ' 结论：不合格 ',
    '',
    null,
  ]
  expect(notesOf({ testId: 1, judgeNotes })).toEqual(['样品2 复检', '结论：不合格'])
})

it.each<[Partial<QualityTest>, string]>([
  [{ traderName: ' 秦家旺 ', driverPhone: '13800000005' }, '秦家旺 13800000005'],
  [{ contactPhone: '13800000001', driverPhone: '13800000005' }, '13800000001'],
  [{ traderName: ' ' }, '—'],
])('shows who has brought the samples: %o', (fields, text) => {
  expect(submitterText({ testId: 1, ...fields })).toBe(text)
})
