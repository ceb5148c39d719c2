import { type Id, includesId } from '@/core/format/id'
import { labelOf, type Option, type TextByCode } from '@/core/format/options'
import { trimSeconds } from '@/core/format/text'

// Applications to trade at the market. The back end sends codes as numbers or as text, so they are compared as text.

/** The platform's own company. Its data can only be changed in the back office. */
export const PLATFORM_TENANT_CODE = '000000'

/**
 * An application to change the identities of a company. An identity is a role in the market, such as buyer or supplier.
 */
export const APPLY_TYPE_IDENTITY_CHANGE = '4'

const APPLY_TYPE_TEXT: TextByCode = {
  1: '首次入驻',
  2: '新公司入驻',
  3: '入驻新企业',
  [APPLY_TYPE_IDENTITY_CHANGE]: '身份变更',
}

export function applyTypeLabel(type: unknown): string {
  return APPLY_TYPE_TEXT[String(type)] ?? '入驻申请'
}

export const APPLY_STATUS = { PENDING: '0', APPROVED: '1', REJECTED: '2', WITHDRAWN: '3' } as const

const NOT_ADMITTED: TextByCode = {
  [APPLY_STATUS.PENDING]: '入驻审核中，通过后即可发布、报价与下单',
  [APPLY_STATUS.REJECTED]: '入驻申请未通过，查看原因并重新提交',
  [APPLY_STATUS.WITHDRAWN]: '入驻后即可发布、报价与下单',
  none: '入驻后即可发布、报价与下单',
}

/**
 * Why a user can't trade yet, by the status of their onboarding. Users who have a role already, such as drivers, are
 * only held back while an application is under review.
 */
export function whyNotAdmitted(status: string, roles: readonly string[]): string | undefined {
  return status === APPLY_STATUS.PENDING || !roles.length ? NOT_ADMITTED[status] : undefined
}

const APPLY_STATUS_OPTIONS = [
  { value: APPLY_STATUS.PENDING, label: '待审核', tone: 'wait' },
  { value: APPLY_STATUS.APPROVED, label: '已通过', tone: 'off' },
  { value: APPLY_STATUS.REJECTED, label: '已驳回', tone: 'bad' },
  { value: APPLY_STATUS.WITHDRAWN, label: '已撤回', tone: 'off' },
] as const satisfies readonly (Option & { tone: string })[]

export function applyStatusLabel(status: unknown): string {
  return labelOf(APPLY_STATUS_OPTIONS, String(status)) || '未知状态'
}

/** The CSS class of the status tag. */
export function applyStatusTone(status: unknown): string {
  return APPLY_STATUS_OPTIONS.find(({ value }) => value === String(status))?.tone ?? 'off'
}

/** Whether the applicant can correct the application and send it again. */
export function canResubmit(status: unknown): boolean {
  return [APPLY_STATUS.REJECTED, APPLY_STATUS.WITHDRAWN].some((code) => code === String(status))
}

export const applyTimeText = trimSeconds

// ---- who applies, and for what

export const SUBJECT_TYPE_PERSON = '1'

/** The legal forms that an applicant can have. */
export const SUBJECT_TYPE_OPTIONS = [
  { value: SUBJECT_TYPE_PERSON, label: '个人' },
  { value: '2', label: '个体工商户' },
  { value: '3', label: '企业' },
] as const satisfies readonly Option[]

export function subjectTypeLabel(type: unknown): string {
  return labelOf(SUBJECT_TYPE_OPTIONS, String(type))
}

export const BUSINESS_SCOPE_OPTIONS = [
  { value: 1001, label: '蔬菜' },
  { value: 1002, label: '水果' },
] as const satisfies readonly Option[]

/** Reads the business scopes of a stored application, such as "1001,1002". */
export function businessScopesOf(codes: string | number | null | undefined): number[] {
  const parts = String(codes ?? '')
    .split(/[,，]/)
    .map((part) => part.trim())
  return parts.filter((part) => /^\d+$/.test(part)).map(Number)
}

export function businessScopeText(codes: string | number | null | undefined): string {
  const names = businessScopesOf(codes).map((scope) => labelOf(BUSINESS_SCOPE_OPTIONS, scope))
  return names.filter(Boolean).join('、')
}

/**
 * Whether the text has the format of a unified social credit code. The letters I, O, S, V and Z are not used in these
 * codes.
 */
export function isCreditCode(code: string): boolean {
  return /^[0-9A-HJ-NP-RTUW-Y]{18}$/.test(code)
}

/** The fields of an identity that these rules need. */
export interface IdentityFields {
  roleId: Id
  /** The legal forms that can have this identity, as a list or joined by commas. "0" or nothing means all. */
  initialSubjectTypes?: (string | number)[] | string | null
  /** "1": companies with this identity get a shop. */
  isCreateStore?: string | number | null
}

const ALL_SUBJECT_TYPES: readonly string[] = SUBJECT_TYPE_OPTIONS.map(({ value }) => value)

function subjectTypesOf({ initialSubjectTypes }: IdentityFields): readonly string[] {
  const text = String(initialSubjectTypes ?? '').trim()
  if (!text || text === '0') return ALL_SUBJECT_TYPES
  const types = text.split(',').map((type) => type.trim())
  return ALL_SUBJECT_TYPES.filter((type) => types.includes(type))
}

export function chosenIdentities<T extends IdentityFields>(identities: readonly T[], roleIds: readonly Id[]): T[] {
  return identities.filter(({ roleId }) => includesId(roleIds, roleId))
}

/** Whether the user can't add this identity, because none of the chosen ones has a legal form in common with it. */
export function isIdentityIncompatible(
  identity: IdentityFields,
  identities: readonly IdentityFields[],
  roleIds: readonly Id[],
): boolean {
  const chosen = chosenIdentities(identities, roleIds)
  if (!chosen.length || chosen.includes(identity)) return false
  const types = subjectTypesOf(identity)
  return !chosen.some((other) => subjectTypesOf(other).some((type) => types.includes(type)))
}

/** The legal forms that fit at least one of the chosen identities. All, if none is chosen. */
export function allowedSubjectTypes(identities: readonly IdentityFields[], roleIds: readonly Id[]) {
  const types = chosenIdentities(identities, roleIds).flatMap(subjectTypesOf)
  const allowed = SUBJECT_TYPE_OPTIONS.filter(({ value }) => types.includes(value))
  return allowed.length ? allowed : SUBJECT_TYPE_OPTIONS
}

/** The legal form for the chosen identities: `subjectType` if it is allowed, otherwise the first one that is. */
export function subjectTypeFor(
  identities: readonly IdentityFields[],
  roleIds: readonly Id[],
  subjectType: string,
): string {
  const allowed = allowedSubjectTypes(identities, roleIds).map(({ value }): string => value)
  return allowed.includes(subjectType) ? subjectType : allowed[0]!
}

/** The chosen identities that an applicant of this legal form can have. */
export function identitiesFor(
  identities: readonly IdentityFields[],
  roleIds: readonly Id[],
  subjectType: string,
): Id[] {
  const fitting = identities.filter((identity) => subjectTypesOf(identity).includes(subjectType))
  return roleIds.filter((id) => fitting.some(({ roleId }) => String(roleId) === String(id)))
}

/** Applicants with a shop have to say what they sell. */
export function needsBusinessScope(identities: readonly IdentityFields[], roleIds: readonly Id[]): boolean {
  return chosenIdentities(identities, roleIds).some(({ isCreateStore }) => String(isCreateStore) === '1')
}
