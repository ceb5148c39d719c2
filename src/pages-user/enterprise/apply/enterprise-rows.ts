import type { OnboardingApplication } from '@/api/applications'
import type { MyShop } from '@/api/shops'
import type { PublishTenant } from '@/api/tenants'
import type { Id } from '@/core/format/id'
import {
  APPLY_STATUS,
  applyStatusLabel,
  applyStatusTone,
  applyTimeText,
  applyTypeLabel,
  canResubmit,
  APPLY_TYPE_IDENTITY_CHANGE,
} from '@/domain/applications'

const { PENDING, APPROVED, REJECTED, WITHDRAWN } = APPLY_STATUS

const ROW_ACTIONS = {
  withdrawApply: { kind: 'withdrawApply', text: '撤回申请', danger: true },
  resubmit: { kind: 'resubmit', text: '重新提交', danger: false },
  change: { kind: 'change', text: '入驻变更', danger: false },
  withdrawChange: { kind: 'withdrawChange', text: '撤回变更', danger: true },
} as const

export type RowAction = (typeof ROW_ACTIONS)[keyof typeof ROW_ACTIONS]

/** A company that the user may act for or has applied for, with the status of the applications. */
export interface EnterpriseRow {
  key: string
  /** '' if there is only an application, and no company yet. */
  tenantCode: string
  companyName: string
  /** The application that a tap opens. */
  application?: OnboardingApplication
  /** The id of `application`; '' if there is none. */
  applyId: Id
  applyStatus: string
  auditRemark: string
  changeId: Id
  changeStatus: string
  changeText: string
  action?: RowAction
  changeAction?: RowAction
  roleText: string
  storeName: string
  statusText: string
  statusClass: string
  subText: string
  canChange: boolean
}

/** A company that the user may act for. */
interface Enterprise {
  companyName: string
  /** What the company is at the market, such as 商户 or 采购商, by `roleId`. */
  roles: Map<string, string>
}

/** Merges the lists into one row for each company. Each list may lack some of the companies. */
export function mergeEnterpriseRows(
  supply: readonly PublishTenant[],
  purchase: readonly PublishTenant[],
  applications: readonly OnboardingApplication[],
  shops: readonly MyShop[],
): EnterpriseRow[] {
  const enterprises = enterprisesOf([...supply, ...purchase])
  const admissions = new Map<string, OnboardingApplication>()
  const changes = new Map<string, OnboardingApplication>()
  /** Applications for companies that don't exist yet, by company name. */
  const newcomers = new Map<string, OnboardingApplication>()
  for (const application of applications) {
    const { applyType, applyTenantCode, resultTenantCode, companyName } = application
    if (String(applyType) === APPLY_TYPE_IDENTITY_CHANGE) {
      keepBetterApplication(changes, applyTenantCode, application, CHANGE_STATUS_RANK)
    } else if (resultTenantCode) {
      keepBetterApplication(admissions, resultTenantCode, application, APPLICATION_STATUS_RANK)
    } else {
      keepBetterApplication(newcomers, companyName, application, {})
    }
  }
  const storeNames = new Map(shops.map(({ tenantCode, storeName }) => [tenantCode, storeName]))

  const tenantCodes = new Set([...enterprises.keys(), ...admissions.keys(), ...changes.keys()])
  const rows = Array.from(tenantCodes, (code) => ({
    ...rowOf(admissions.get(code), changes.get(code), enterprises.get(code)),
    key: code,
    tenantCode: code,
    storeName: storeNames.get(code) ?? '',
  }))
  const newRows = Array.from(newcomers.values(), (application) => ({
    ...rowOf(application),
    key: `apply:${application.applyId}`,
    roleText: (application.onboardingRoleNames ?? []).join(' · '),
    statusText: applyStatusLabel(application.applyStatus),
  }))
  return [...rows, ...newRows].sort(compareRows)
}

/** Merges the companies that may sell and those that may buy. A company may be in both lists. */
function enterprisesOf(tenants: readonly PublishTenant[]): Map<string, Enterprise> {
  const enterprises = new Map<string, Enterprise>()
  for (const { tenantCode, companyName, identityRoleIds, identityRoleNames } of tenants) {
    if (!tenantCode) continue
    const code = String(tenantCode)
    const enterprise = enterprises.get(code) ?? { companyName: companyName ?? '', roles: new Map<string, string>() }
    enterprises.set(code, enterprise)
    identityRoleIds?.forEach((id, index) => {
      const roleId = String(id)
      if (!enterprise.roles.has(roleId)) enterprise.roles.set(roleId, identityRoleNames?.[index] ?? '')
    })
  }
  return enterprises
}

// ---- one application for each company

type Ranks = Readonly<Record<string, number>>

/** Of several applications for a company, the one with the lowest rank is shown. */
const APPLICATION_STATUS_RANK: Ranks = { [APPROVED]: 0, [PENDING]: 1, [REJECTED]: 2 }
const CHANGE_STATUS_RANK: Ranks = { [PENDING]: 0, [APPROVED]: 1, [REJECTED]: 2 }

function keepBetterApplication(
  bestByKey: Map<string, OnboardingApplication>,
  key: string | null | undefined,
  application: OnboardingApplication,
  ranks: Ranks,
): void {
  if (!key) return
  const rankOf = ({ applyStatus }: OnboardingApplication) => ranks[applyStatus] ?? 9
  const former = bestByKey.get(String(key))
  const lead = former ? rankOf(former) - rankOf(application) : 1
  if (lead > 0 || (lead === 0 && isNewerApplyId(application.applyId, former!.applyId))) {
    bestByKey.set(String(key), application)
  }
}

/** Newer ids are higher. They are compared as text, because they may be too long for a number. */
function isNewerApplyId(a: Id, b: Id): boolean {
  const [one, other] = [String(a), String(b)]
  return one.length === other.length ? one > other : one.length > other.length
}

// ---- rows

function rowOf(
  application?: OnboardingApplication,
  change?: OnboardingApplication,
  enterprise?: Enterprise,
): EnterpriseRow {
  const applyStatus = String(application?.applyStatus ?? '')
  const changeStatus = String(change?.applyStatus ?? '')
  const isChanging = changeStatus === PENDING
  const canChange = Boolean(enterprise) && !isChanging
  return {
    key: '',
    tenantCode: '',
    companyName: enterprise?.companyName || application?.companyName || change?.companyName || '',
    application: application ?? change,
    applyId: application?.applyId ?? change?.applyId ?? '',
    applyStatus,
    auditRemark: application?.auditRemark ?? '',
    changeId: change?.applyId ?? '',
    changeStatus,
    changeText: change ? changeStatusText(change) : '',
    action: rowActionFor(applyStatus, canChange),
    changeAction: isChanging ? ROW_ACTIONS.withdrawChange : undefined,
    roleText: rolesText(enterprise),
    storeName: '',
    statusText: isChanging ? '变更审核中' : applyStatus ? applyStatusLabel(applyStatus) : '已入驻',
    statusClass: applyStatusTone(isChanging ? PENDING : applyStatus || APPROVED),
    subText: application
      ? withTime(applyTypeLabel(application.applyType), application.createTime)
      : '系统初始企业，无需入驻申请',
    canChange,
  }
}

function rowActionFor(applyStatus: string, canChange: boolean): RowAction | undefined {
  if (applyStatus === PENDING) return ROW_ACTIONS.withdrawApply
  if (canResubmit(applyStatus)) return ROW_ACTIONS.resubmit
  return canChange ? ROW_ACTIONS.change : undefined
}

function rolesText(enterprise?: Enterprise): string {
  const roles = [...(enterprise?.roles ?? [])].sort(([a], [b]) => Number(a) - Number(b))
  return roles
    .map(([, name]) => name)
    .filter(Boolean)
    .join(' · ')
}

const CHANGE_STATUS_TEXT: Readonly<Record<string, string>> = {
  [PENDING]: '变更申请已提交',
  [APPROVED]: '身份变更已通过',
  [WITHDRAWN]: '身份变更已撤回',
}

function changeStatusText({ applyStatus, auditRemark, createTime }: OnboardingApplication): string {
  if (String(applyStatus) === REJECTED) return ['身份变更未通过', auditRemark].filter(Boolean).join('：')
  const text = CHANGE_STATUS_TEXT[applyStatus]
  return text ? withTime(text, createTime) : ''
}

function withTime(text: string, time: string | null | undefined): string {
  return [text, applyTimeText(time)].filter(Boolean).join(' · ')
}

/** Rows with a pending application come first, then those that can be changed. Each group is sorted by name. */
function compareRows(a: EnterpriseRow, b: EnterpriseRow): number {
  const isWaiting = ({ applyStatus, changeStatus }: EnterpriseRow) => [applyStatus, changeStatus].includes(PENDING)
  return (
    Number(isWaiting(b)) - Number(isWaiting(a)) ||
    Number(b.canChange) - Number(a.canChange) ||
    a.companyName.localeCompare(b.companyName, 'zh')
  )
}
