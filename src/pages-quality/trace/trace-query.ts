import { fetchTraceReport, type TraceAnswer } from '@/api/entry-batches'
import { resolveScanByCode, resolveScanByToken } from '@/api/scan'
import { failureOf, reasonInPlace } from '@/core/request/request'
import { whileOnTop } from '@/core/page/top-page'
import type { PageQuery } from '@/platform/pages'
import { decode } from '@/platform/query'
import { linkFrom } from '@/routes'
import { redirectPage } from '@/utils/router'
import { parseScanPayload } from '@/utils/scan-payload'

/** What the page is asked about. */
export interface Question {
  /** '' when all of it stands in a link that only the back end can read. */
  code: string
  /** How the scanner calls codes of this kind; '' for what was typed in. */
  type?: string
  token?: string | null
  /** The code has a page of its own, which only the back end knows. */
  leadsOn?: boolean
}

/** A scanned text that is no code of the market. */
export const UNREADABLE: Question = { code: '' }

/** What the page was opened with, or null. */
export function questionOf({ raw = '', code = '', traceCode = '', type = '' }: PageQuery): Question | null {
  if (raw) {
    const scanned = parseScanPayload(decode(raw.trim()))
    return scanned ? { ...scanned, code: scanned.code ?? '', leadsOn: true } : UNREADABLE
  }
  const asked = { code: (code || traceCode).trim(), type: type.trim() }
  if (isOfGoods(asked)) return asked.code ? asked : null
  return { ...asked, leadsOn: true }
}

function isOfGoods({ type }: Question): boolean {
  return !type || type.startsWith('quality.')
}

export function unknownText(question: Question): string {
  return isOfGoods(question)
    ? '未查询到该码对应的检测单或批次，请确认码值是否正确'
    : '未找到该码对应的记录，请确认码值是否正确'
}

/** What is known of it. A refusal is an answer, too: it says why there is none. */
export async function answerTo(question: Question): Promise<TraceAnswer> {
  try {
    if (question.leadsOn) await goTo(question)
    else if (question.code) return (await fetchTraceReport(question.code)) ?? {}
    return {}
  } catch (error) {
    if (!failureOf(error).isRefusal) throw error
    return { issuedHint: reasonInPlace(error) }
  }
}

/** The page of the code takes the place of this one. */
async function goTo({ code, type = '', token }: Question): Promise<void> {
  if (!code && !token) return
  const isHere = whileOnTop()
  const target = await (token ? resolveScanByToken(type, token) : resolveScanByCode(type, code))
  if (target?.route && isHere()) await redirectPage(linkFrom(target.route))
}
