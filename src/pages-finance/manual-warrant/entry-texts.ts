/*
 * Turns a manual warrant entry and a warehouse into what a page shows: a status tag, labelled rows
 * and an option for a picker, with a dash or a general word for most missing values.
 */
import type { ManualWarrantEntry } from '@/api/finance-staff'
import type { Warehouse } from '@/api/warehouses'
import type { Numeric } from '@/core/format/numbers'
import type { StatusTag, StatusTable } from '@/domain/finance-const'

const VALID: StatusTag = { text: '已生效', tone: 'go' }

const ManualWarrantStatus: StatusTable = {
  10: { text: '草稿', tone: '' },
  20: { text: '待确权', tone: 'wait' },
  90: { text: '已驳回', tone: 'bad' },
}

export function entryStatus(code: Numeric): StatusTag {
  // A code that is not in the table, null included, reads 已生效. A further state that is not yet in
  // force therefore needs its own line there.
  return ManualWarrantStatus[String(code)] ?? VALID
}

export function entryRows({ cargoName, quantity, unitName, warehouseName }: ManualWarrantEntry) {
  return [
    ['货物', `${cargoName || '—'} · ${quantity ?? '—'} ${unitName ?? ''}`],
    ['仓库', warehouseName || '—'],
  ] as const
}

/** An option for a warehouse. Its value is the name, because the back end takes no id. */
export function warehouseChoice({ whName, address }: Warehouse) {
  return { value: whName ?? '', label: [whName || '仓库', address].filter(Boolean).join(' · ') }
}
