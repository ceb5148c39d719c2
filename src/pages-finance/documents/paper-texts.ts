/*
 * Translates the codes of a finance document into texts and tags. Codes without a label are
 * treated in two ways: a stage or role shows the code itself, while a status falls back to 待上传.
 * Blank stages and roles read "—".
 */
import type { FinanceDocument } from '@/api/finance-loans'
import type { Numeric } from '@/core/format/numbers'
import type { TextByCode } from '@/core/format/options'
import type { StatusTag, StatusTable } from '@/domain/finance-const'
import { formatWhDateTime } from '@/domain/warehouse'

const DOCUMENT_STAGE_LABELS: TextByCode = {
  APPLICATION: '申请',
  WAREHOUSE: '仓储',
  BANK: '银行',
  REGISTER: '登记',
  DISBURSE: '放款',
  RELEASE: '解押',
}

export function stageText(stage: string | null | undefined): string {
  // `||` also skips an empty string, which `??` would let through as a blank text.
  return DOCUMENT_STAGE_LABELS[stage ?? ''] || stage || '—'
}

/**
 * Serves both as the tag for code 0 and as the fallback in paperStatus, so the two cannot drift
 * apart.
 */
const MISSING: StatusTag = { text: '待上传', tone: 'wait' }

const DocumentStatus: StatusTable = {
  0: MISSING,
  1: { text: '已上传', tone: 'note' },
  2: { text: '待补正', tone: 'bad' },
  3: { text: '已核验', tone: 'go' },
  9: { text: '不适用', tone: 'wait' },
}

export function paperStatus(status: Numeric): StatusTag {
  // String() makes 2 and '2' find the same entry. Null becomes "null", which has no entry and so
  // gives 待上传.
  return DocumentStatus[String(status)] ?? MISSING
}

const DOCUMENT_ROLE_LABELS: TextByCode = {
  MERCHANT: '商户',
  WAREHOUSE: '仓储',
  PLATFORM: '平台',
  BANK: '银行',
  REGISTRY: '登记机构',
  INSURER: '保险/担保',
}

/** "MERCHANT, BANK" reads 商户、银行 */
export function rolesText(roles: string | null | undefined): string {
  if (!roles) return '—'
  const codes = roles.split(',').map((code) => code.trim())
  return codes.map((code) => DOCUMENT_ROLE_LABELS[code] ?? code).join('、')
}

/** How often a document was sent back, why, and the deadline for a new one. '' if it was not sent back. */
export function supplementText({ supplementCount, rejectReason, supplementDeadline }: FinanceDocument): string {
  // Number() gives 0 for null and NaN for undefined. Both end here, so a reason or deadline
  // without a count is not shown.
  if (!Number(supplementCount)) return ''
  const reason = rejectReason ? ` · ${rejectReason}` : ''
  const deadline = supplementDeadline ? ` 截止 ${formatWhDateTime(supplementDeadline)}` : ''
  return `待补正第 ${supplementCount} 次${reason}${deadline}`
}
