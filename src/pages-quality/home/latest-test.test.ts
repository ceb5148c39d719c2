import { expect, it } from 'vitest'
import type { QualityTest } from '@/api/quality'
import { testStep, varietiesText } from './latest-test'

it.each<[QualityTest['testStatus'], number | null]>([
  [null, 0],
  ['10', 0],
  ['15', 1],
  [20, 2],
  ['30', 2],
  ['90', null],
  [95, null],
])('shows status %s as step %s', (testStatus, step) => {
  expect(testStep({ testId: 1, testStatus })).toBe(step)
})

it.each<[QualityTest['sampleNames'], string]>([
  [['大白菜', '菠菜', '萝卜', '芹菜', '韭菜'], '大白菜、菠菜、萝卜 等 5 种'],
  [['大白菜', ' ', null, '菠菜 ', '萝卜'], '大白菜、菠菜、萝卜'],
  [[], '甲醛'],
  [null, '甲醛'],
])('shortens the varieties %o to %s', (sampleNames, text) => {
  expect(varietiesText({ testId: 1, sampleNames, testItemName: '甲醛' })).toBe(text)
})
