import type { QualityTest, TestResultRequest } from '@/api/quality'
import { type LineError, lineRule } from '@/core/form/line-errors'
import { isRequired, type ValidationRules } from '@/core/form/validators'
import type { Id } from '@/core/format/id'
import { isEmptyValue, toNumberOrNull } from '@/core/format/numbers'
import type { DialogOptions } from '@/core/ui/feedback'
import {
  isRateTest,
  labelByCode,
  limitValueText,
  TEST_RESULT,
  TEST_STATUS,
  testResultLabel,
} from '@/domain/quality-const'

/** 1: passed, 2: failed, '': not known. */
export type Verdict = '1' | '2' | ''

/** The measured value of one sample, as typed. */
interface Measurement {
  sampleId: Id
  value: string
  /** Not used for inhibition rates, which are always in per cent. */
  unit: string
}

export interface ResultForm {
  samples: Measurement[]
  /** The inspector's conclusion for the whole test. */
  conclusion: Verdict
  reason: string
}

/**
 * The status of a test that has a result or was cancelled; '' for all others. The list only contains tests that wait
 * for a result, but links and messages can open any test.
 */
export function stateText({ testStatus, testResult, judgeBasisType, reportStatusLabel }: QualityTest): string {
  if (!['20', '30', '90', '95'].includes(String(testStatus))) return ''
  const result = testResult && testResultLabel(testResult, judgeBasisType)
  return [labelByCode(TEST_STATUS, testStatus), result, reportStatusLabel].filter(Boolean).join(' · ')
}

/** Why no result can be entered; '' if it can. A test without a clear result, such as 待复检, can get another one. */
export function whyNoResult(test: QualityTest): string {
  return ['1', '2'].includes(String(test.testResult)) && stateText(test) ? `检测单${stateText(test)}` : ''
}

/**
 * The key of the form and of its draft. It changes if the test gets other samples, but not if only their order changes.
 */
export function samplesKey({ testId, samples }: QualityTest): string {
  return [testId, ...(samples ?? []).map(({ sampleId }) => String(sampleId)).sort()].join()
}

export function sampleName({ samples }: QualityTest, { sampleId }: Measurement): string {
  return samples?.find((sample) => String(sample.sampleId) === String(sampleId))?.sampleName || '样品'
}

export function newResult({ samples }: QualityTest): ResultForm {
  const measurements = (samples ?? []).map(({ sampleId }) => ({ sampleId, value: '', unit: '' }))
  return { samples: measurements, conclusion: '', reason: '' }
}

// ---- limit and verdict

type Limit = Pick<QualityTest, 'limitConfigured' | 'limitValue' | 'lowerLimit' | 'limitUnit' | 'compareType'>

/** 合格 ＜ 50%, or 合格 -10% ~ 50% */
export function limitText({ limitConfigured, limitValue, lowerLimit, limitUnit, compareType }: Limit): string {
  if (limitConfigured !== true) return ''
  const limit = limitValueText(limitValue, limitUnit)
  if (!isEmptyValue(lowerLimit)) return `合格 ${limitValueText(lowerLimit, limitUnit)} ~ ${limit}`
  const signs: Record<string, string> = { '<': '＜', '>=': '≥' }
  return `合格 ${signs[compareType ?? ''] ?? '≤'} ${limit}`
}

export function lowerLimitText({ limitConfigured, lowerLimit, limitUnit }: Limit): string {
  return limitConfigured === true && !isEmptyValue(lowerLimit)
    ? `低于 ${limitValueText(lowerLimit, limitUnit)} 视为检测无效，需重测`
    : ''
}

export function verdictOf({ limitConfigured, limitValue, lowerLimit, compareType }: Limit, measured: string): Verdict {
  const limit = toNumberOrNull(limitValue)
  const value = toNumberOrNull(measured)
  if (limitConfigured !== true || limit === null || value === null) return ''
  if (value < (toNumberOrNull(lowerLimit) ?? -Infinity)) return ''
  const passes = compareType === '<' ? value < limit : compareType === '>=' ? value >= limit : value <= limit
  return passes ? '1' : '2'
}

/** The facts that the result depends on. If one has changed since the inspector saw it, the result is not sent. */
export function verdictFacts(test: QualityTest) {
  return { 检测结果: stateText(test), 判定标准: limitText(test) || '未配置限量' }
}

/** The result that all samples have in common; '' if they differ. */
export function automaticConclusion(test: Limit, samples: readonly Measurement[]): Verdict {
  const verdicts = new Set(samples.map(({ value }) => verdictOf(test, value)))
  return verdicts.size === 1 ? [...verdicts][0]! : ''
}

export function isOverruled(test: Limit, { samples, conclusion }: ResultForm): boolean {
  return conclusion !== '' && conclusion !== automaticConclusion(test, samples)
}

/**
 * Why the inspector has to choose the conclusion. '' if there is one already. If the test has a limit, also '' while
 * values are missing.
 */
export function conclusionHint(test: QualityTest, { samples, conclusion }: ResultForm): string {
  if (conclusion) return ''
  if (test.limitConfigured !== true) return '未配置限量，无法自动判定，请人工选择'
  if (!samples.length || samples.some(({ value }) => toNumberOrNull(value) === null)) return ''
  if (samples.some(({ value }) => verdictOf(test, value))) return '样品结论不一致，请人工选择'
  return `${valueName(test)}低于合格区间下限（检测无效），请重测或人工选择`
}

// ---- validating and sending

export function valueName({ judgeBasisType }: QualityTest): string {
  return isRateTest(judgeBasisType) ? '抑制率' : '检出值'
}

/** `newest` returns the test as last loaded: the limit may be set while the inspector is typing. */
export function resultRules(newest: () => QualityTest): ValidationRules<ResultForm> {
  return {
    samples: [{ test: (samples) => samples.length, msg: '该检测单没有样品' }, lineRule(measurementError(newest()))],
    reason: [{ test: isRequired, when: (form) => isOverruled(newest(), form), msg: '改判理由必填' }],
  }
}

export function measurementError(test: QualityTest) {
  return ({ value }: Measurement): LineError<Measurement> | false =>
    !isRequired(value) && ['value', `每个样品都要填${valueName(test)}`]
}

export function questionBefore({ conclusion }: ResultForm, test: QualityTest): DialogOptions {
  const question = conclusion
    ? `提交后立即生效，请确认结论「${TEST_RESULT[conclusion]}」无误。`
    : '提交后会记为「待判定」，本批需另办放行授权才能出场。确定继续？'
  return {
    title: '确认提交',
    content: stateText(test) ? `检测单${stateText(test)}。${question}` : question,
    confirmText: '确认提交',
    cancelText: '再检查一下',
  }
}

export function resultBody(test: QualityTest, form: ResultForm, requestId: string): TestResultRequest {
  const { samples, conclusion, reason } = form
  const manualReason = isOverruled(test, form) ? reason.trim() : `按判定标准自动判定（${limitText(test)}）`
  return {
    requestId,
    testId: test.testId,
    items: samples.map(({ sampleId, value, unit }) => ({
      sampleId,
      ...(isRateTest(test.judgeBasisType)
        ? { inhibitionRate: value, measuredUnit: '%' }
        : { measuredValue: value, measuredUnit: unit }),
      ...(conclusion && { manualResult: conclusion, manualReason }),
    })),
  }
}
