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
  ['a merchant before the report', FAILED, 0, false, ['菠菜', '', '待出结果', 'wait']],
  ['a merchant after it', FAILED, 1, false, ['菠菜', '61.4 %', '快检筛查不合格', 'bad']],
  ['a merchant where nothing is said of it', FAILED, undefined, false, ['菠菜', '61.4 %', '快检筛查不合格', 'bad']],
  ['an inspector before it', FAILED, 0, true, ['菠菜', '61.4 %', '快检筛查不合格', 'bad']],
  ['all of a sample that never came', MISSING, 0, false, ['菠菜', '', '未收样', 'off']],
  ['an inspector of one to be tested', { sampleId: 2 }, 0, true, ['—', '未录值', '', '']],
])('tells %s', (_, sample, issued, isManager, expected) => {
  const [row] = sampleRows({ testId: 1, issued, samples: [sample] }, isManager)
  expect([...row!.cells, row!.tone]).toEqual(expected)
})

it('leaves out notes that repeat the page', () => {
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
])('says who has brought it: %o', (fields, text) => {
  expect(submitterText({ testId: 1, ...fields })).toBe(text)
})
