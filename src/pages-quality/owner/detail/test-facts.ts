import type { QualityTest, TestSample } from '@/api/quality'
import {
  hasDetectResult,
  isSampleNotReceived,
  JUDGE_BASIS,
  labelByCode,
  measuredValueText,
  testItemLabel,
  testResultLabel,
  visibleResultLabel,
} from '@/domain/quality-const'

/** Name and phone number of the person who has brought the samples. */
export function submitterText({ traderName, contactPhone, driverPhone }: QualityTest): string {
  return [traderName, contactPhone || driverPhone].flatMap((part) => part?.trim() || []).join(' ') || '—'
}

/** Name, value and result of each sample. Merchants see values and results only after the report has been issued. */
export function sampleRows({ samples, issued }: QualityTest, isManager: boolean) {
  const isVisible = isManager || issued !== 0
  return (samples ?? []).map((sample) => {
    const { value, result, tone } = resultOf(sample, isVisible)
    return { cells: [sample.sampleName || '—', value, result], tone }
  })
}

function resultOf(sample: TestSample, isVisible: boolean) {
  if (isSampleNotReceived(sample)) return { value: '', result: '未收样', tone: 'off' }
  if (!isVisible) return { value: '', result: '待出结果', tone: 'wait' }
  const value = measuredValueText(sample)
  if (!hasDetectResult(sample)) return { value, result: '', tone: '' }
  const { detectResult, judgeBasisType } = sample
  const hasPassed = String(detectResult) === '1'
  return { value, result: testResultLabel(detectResult, judgeBasisType), tone: hasPassed ? 'go' : 'bad' }
}

/** Notes that repeat what the page already shows elsewhere. */
const REPEATED_NOTE = /^(【判定方式】|尚未录入检测结果|样品 )/

export function notesOf({ judgeNotes }: QualityTest): string[] {
  return (judgeNotes ?? []).flatMap((note) => note?.trim() || []).filter((note) => !REPEATED_NOTE.test(note))
}

// ---- for quality staff

/** The facts that an auditor approves. If one has changed since they saw it, the approval is not sent. */
export function auditedFacts(test: QualityTest) {
  const samples = sampleRows(test, true).map(({ cells }) => cells.filter(Boolean).join(' '))
  return { 结论: visibleResultLabel(test, true), 样品: samples.join('、') }
}

export function requestRows(test: QualityTest) {
  const { companyName, traderName, contactPhone, driverPhone, fillerName, zoneKeeper, inspectOrderNo } = test
  return [
    ['送检单位', companyName || traderName || '—'],
    ['送检人', traderName || '—'],
    ['联系电话', contactPhone || driverPhone || '—'],
    ['填报人', fillerName || '—'],
    ['货位', zoneKeeper || '—'],
    ['质量检测单', inspectOrderNo],
  ] as const
}

export function judgementRows(test: QualityTest) {
  return [
    ['检测项目', testItemLabel(test, '—')],
    ['检测方法', test.methodName || '—'],
    ['判定依据', labelByCode(JUDGE_BASIS, test.judgeBasisType, '—')],
    ['判定阈值', test.thresholdText],
  ] as const
}
