import { expect, it } from 'vitest'
import type { QualityTest } from '@/api/quality'
import { validate } from '@/core/form/validators'
import {
  automaticConclusion,
  conclusionHint,
  limitText,
  lowerLimitText,
  newResult,
  questionBefore,
  resultBody,
  resultRules,
  type ResultForm,
  verdictOf,
} from './result'

const SAMPLES = [
  { sampleId: 1, sampleName: '大白菜' },
  { sampleId: 2, sampleName: '菠菜' },
]
const test = (limit: Partial<QualityTest>): QualityTest => ({
  testId: 7,
  samples: SAMPLES,
  judgeBasisType: '1',
  limitConfigured: true,
  ...limit,
})
const BELOW_50 = test({ limitValue: 50, limitUnit: '%', compareType: '<' })
const FROM_MINUS_10 = test({ limitValue: '50.0', lowerLimit: -10, limitUnit: '%', compareType: '<' })
const RESIDUE = test({ limitValue: '0.50', limitUnit: 'mg/kg', judgeBasisType: 2 })
const AT_LEAST_10 = test({ limitValue: 10, compareType: '>=', judgeBasisType: 2 })
const NO_LIMIT = test({ limitConfigured: null, limitValue: 50 })

function filled(values: string[], changes: Partial<ResultForm> = {}): ResultForm {
  const samples = values.map((value, index) => ({ sampleId: index + 1, value, unit: '' }))
  return { samples, conclusion: '', reason: '', ...changes }
}

it.each<[string, QualityTest, Record<string, string>]>([
  ['合格 ＜ 50%', BELOW_50, { '49.9': '1', '50': '2', '-15': '1', '': '', '-': '' }],
  ['合格 -10% ~ 50%', FROM_MINUS_10, { '-10': '1', '49.9': '1', '50': '2', '-15': '' }],
  ['合格 ≤ 0.5 mg/kg', RESIDUE, { '0.5': '1', '0.51': '2', '0': '1' }],
  ['合格 ≥ 10', AT_LEAST_10, { '9': '2', '10': '1', '12': '1' }],
  ['', NO_LIMIT, { '49.9': '' }],
])('judges values by the limit "%s"', (text, limit, verdicts) => {
  expect(limitText(limit)).toBe(text)
  expect(Object.keys(verdicts).map((value) => [value, verdictOf(limit, value)])).toEqual(Object.entries(verdicts))
})

it('explains from which value on a measurement is invalid', () => {
  expect([FROM_MINUS_10, BELOW_50, test({ limitConfigured: false, lowerLimit: 1 })].map(lowerLimitText)).toEqual([
    '低于 -10% 视为检测无效，需重测',
    '',
    '',
  ])
})

it.each<[QualityTest, string[], string, string]>([
  [BELOW_50, ['6.2', '8'], '1', ''],
  [BELOW_50, ['61', '50'], '2', ''],
  [BELOW_50, ['6.2', '61.4'], '', '样品结论不一致，请人工选择'],
  [BELOW_50, ['6.2', ''], '', ''],
  [FROM_MINUS_10, ['-15', '6'], '', '样品结论不一致，请人工选择'],
  [FROM_MINUS_10, ['-15', '-11'], '', '抑制率低于合格区间下限（检测无效），请重测或人工选择'],
  [test({ ...FROM_MINUS_10, judgeBasisType: 2 }), ['-15'], '', '检出值低于合格区间下限（检测无效），请重测或人工选择'],
  [NO_LIMIT, ['', ''], '', '未配置限量，无法自动判定，请人工选择'],
  [BELOW_50, [], '', ''],
])('draws the conclusion automatically, or explains why it cannot (%#)', (limit, values, conclusion, hint) => {
  const form = filled(values)
  expect(automaticConclusion(limit, form.samples)).toBe(conclusion)
  expect(conclusionHint(limit, { ...form, conclusion: automaticConclusion(limit, form.samples) })).toBe(hint)
})

it.each<[string, QualityTest, ResultForm]>([
  ['', BELOW_50, filled(['6', '7'], { conclusion: '1' })],
  ['', BELOW_50, filled(['6', '61'])],
  ['', BELOW_50, filled(['6', '61'], { conclusion: '2', reason: '超标' })],
  ['该检测单没有样品', BELOW_50, newResult({ testId: 7, samples: null })],
  ['每个样品都要填抑制率', BELOW_50, filled(['6', ''])],
  ['每个样品都要填检出值', RESIDUE, filled([''])],
  ['改判理由必填', BELOW_50, filled(['6', '61'], { conclusion: '2', reason: ' ' })],
  ['改判理由必填', BELOW_50, filled(['6', '7'], { conclusion: '2' })],
  ['改判理由必填', NO_LIMIT, filled(['6'], { conclusion: '1' })],
])('checks the form: "%s"', (message, limit, form) => {
  expect(
    validate(
      form,
      resultRules(() => limit),
    ).message,
  ).toBe(message)
})

it.each([
  ['2', '提交后立即生效，请确认结论「不合格」无误。'],
  ['', '提交后会记为「待判定」，本批需另办放行授权才能出场。确定继续？'],
] as const)('asks to confirm the conclusion "%s"', (conclusion, content) => {
  expect(questionBefore(filled(['6'], { conclusion }), BELOW_50).content).toBe(content)
})

it('sends the values as typed, and repeats conclusion and reason for each sample', () => {
  const sent = (limit: QualityTest, form: ResultForm) => resultBody(limit, form, 'idem-1').items
  const rate = { sampleId: 1, inhibitionRate: '6.20', measuredUnit: '%' }
  expect(sent(BELOW_50, filled(['6.20'], { conclusion: '1' }))).toEqual([
    { ...rate, manualResult: '1', manualReason: '按判定标准自动判定（合格 ＜ 50%）' },
  ])
  expect(sent(BELOW_50, filled(['6.20'], { conclusion: '2', reason: ' 有异味 ' }))).toEqual([
    { ...rate, manualResult: '2', manualReason: '有异味' },
  ])
  expect(sent(NO_LIMIT, filled(['6.20']))).toStrictEqual([rate])
  const residue = filled(['0.05'])
  residue.samples[0]!.unit = 'mg/kg'
  expect(sent(RESIDUE, residue)).toStrictEqual([{ sampleId: 1, measuredValue: '0.05', measuredUnit: 'mg/kg' }])
})
