import { fetchTraceReport, type TraceAnswer } from '@/api/entry-batches'
import { resolveScanByCode, resolveScanByToken } from '@/api/scan'
import { markTopPage } from '@/core/page/top-page'
import { failureOf, inlineErrorText } from '@/core/request/request'
import type { PageQuery } from '@/platform/pages'
import { decode } from '@/platform/query'
import { linkFrom } from '@/routes'
import { redirectPage } from '@/utils/router'
import { parseScanPayload } from '@/utils/scan-payload'

/** The code that the user wants to look up, typed or scanned. */
export interface TraceQuery {
  /** '' if the scanned link only has a token, which the back end has to read. */
  code: string
  /** The type of a scanned code, such as quality.trace. Typed codes have none. */
  type?: string
  token?: string | null
  /** Whether the code may belong to another page. The back end says which one. */
  mayRedirect?: boolean
}

/** A scanned text that is no code of the market. */
export const UNREADABLE: TraceQuery = { code: '' }

/** The code in the page's query: `UNREADABLE` if it is no code of the market, null if there is none. */
export function traceQueryOf({ raw = '', code = '', traceCode = '', type = '' }: PageQuery): TraceQuery | null {
  if (raw) {
    const scanned = parseScanPayload(decode(raw.trim()))
    return scanned ? { ...scanned, code: scanned.code ?? '', mayRedirect: true } : UNREADABLE
  }
  const query = { code: (code || traceCode).trim(), type: type.trim() }
  if (isQualityCode(query)) return query.code ? query : null
  return { ...query, mayRedirect: true }
}

function isQualityCode({ type }: TraceQuery): boolean {
  return !type || type.startsWith('quality.')
}

export function unknownText(query: TraceQuery): string {
  return isQualityCode(query)
    ? '未查询到该码对应的检测单或批次，请确认码值是否正确'
    : '未找到该码对应的记录，请确认码值是否正确'
}

/** Looks up a code. A refusal counts as an answer, too: its message says why there is no result. */
export async function fetchTrace(query: TraceQuery): Promise<TraceAnswer> {
  try {
    if (query.mayRedirect) await goTo(query)
    else if (query.code) return (await fetchTraceReport(query.code)) ?? {}
    return {}
  } catch (error) {
    if (!failureOf(error).isRefusal) throw error
    return { issuedHint: inlineErrorText(error) }
  }
}

/** Replaces this page with the one that the code belongs to. */
async function goTo({ code, type = '', token }: TraceQuery): Promise<void> {
  if (!code && !token) return
  const isHere = markTopPage()
  const target = await (token ? resolveScanByToken(type, token) : resolveScanByCode(type, code))
  if (target?.route && isHere()) await redirectPage(linkFrom(target.route))
}
