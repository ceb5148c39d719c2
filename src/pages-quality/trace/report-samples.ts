/*
 * Turns the samples of a trace report into a table of four columns, with a tone for each row.
 * Headings and rows both cope with a report that has no samples.
 */
import type { TraceReport } from '@/api/entry-batches'
import type { TestSample } from '@/api/quality'
import { isEmptyValue } from '@/core/format/numbers'
import type { TextByCode } from '@/core/format/options'
import { hasDetectResult, isSampleNotReceived, measuredValueText, testResultLabel } from '@/domain/quality-const'

const RESULT_TONES: TextByCode = { 1: 'go', 2: 'bad' }

export function sampleHeads({ samples }: TraceReport): string[] {
  // One sample with a measured value switches the heading for the whole table.
  const isMeasured = samples?.some(({ measuredValue }) => !isEmptyValue(measuredValue))
  return ['样品', '编号', isMeasured ? '检出值' : '抑制率', '判定']
}

export function sampleRows({ samples }: TraceReport) {
  return (samples ?? []).map((sample) => {
    const cells = [sample.sampleName || '-', sample.sampleNo || '-']
    // Checked before the verdict, so a stored result stays hidden.
    if (isSampleNotReceived(sample)) return { cells: [...cells, '—', '未收样'], tone: 'off' }
    // Results other than 1 and 2 get no tone.
    const tone = RESULT_TONES[sample.detectResult ?? ''] ?? ''
    return { cells: [...cells, measuredValueText(sample), verdictOf(sample)], tone }
  })
}

function verdictOf(sample: TestSample): string {
  return hasDetectResult(sample) ? testResultLabel(sample.detectResult, sample.judgeBasisType) : '待判定'
}
