/*
 * Holds the status codes, texts and tag colours of stock documents, stock, appointments, warrants
 * and leases. For stock documents the numbers mean something only together with the document type,
 * so their tables are keyed by type first. `STOCK_DOC_TABS` sorts the statuses into waiting, done
 * and cancelled, and the checks for done and open documents read these groups instead of keeping
 * lists of their own. The functions for tones and lease texts convert the status with `Number`, so
 * that 4 and '4' act alike.
 */
import type { Numeric } from '@/core/format/numbers'
import type { Option, TextByCode } from '@/core/format/options'

/** The CSS class of a status tag, which sets its colour. */
export type Tone = 'wait' | 'go' | 'note' | 'bad' | ''

// ---- stock documents: only a confirmed one changes the stock

export type StockDocType = 'inbound' | 'outbound' | 'move' | 'transfer' | 'stocktake'
/** The documents that the app can create. Transfers are only shown. */
export type OwnStockDocType = Exclude<StockDocType, 'transfer'>

export const STOCK_DOC_TYPE_LABELS: Readonly<Record<StockDocType, string>> = {
  inbound: '入库单',
  outbound: '出库单',
  move: '移库单',
  transfer: '调拨单',
  stocktake: '盘点单',
}

export const OWN_STOCK_DOC_TYPES: readonly OwnStockDocType[] = ['inbound', 'outbound', 'move', 'stocktake']

export function isStockDocType(value: unknown): value is StockDocType {
  // Looks only at the table's own keys, so names that objects inherit, such as 'toString', are
  // refused. `includes` compares strictly, so values that aren't strings give false and the cast
  // does no harm.
  return Object.keys(STOCK_DOC_TYPE_LABELS).includes(value as string)
}

/**
 * The same number differs by type: 4 is 已验收 for inbound, 已出库 for outbound and 转入部分完成 for transfer.
 * Outbound has no 9.
 */
const STOCK_DOC_STATUS: Readonly<Record<StockDocType, TextByCode>> = {
  inbound: { 1: '待预约到货', 2: '已到货', 3: '已过磅', 4: '已验收', 5: '已入库', 6: '已取消', 7: '异常' },
  outbound: {
    1: '待拣货',
    2: '已拣货',
    3: '已复核',
    4: '已出库',
    5: '已取消',
    6: '异常',
    7: '异常',
    8: '已审核（已预占）',
    10: '已作废',
  },
  move: { 1: '待执行', 2: '已完成', 3: '已取消' },
  transfer: { 1: '待审核', 2: '已审核', 3: '转出已完成', 4: '转入部分完成', 5: '调拨全部完成', 6: '作废' },
  stocktake: { 1: '计划中', 2: '盘点中', 3: '差异处理', 4: '已确认', 5: '已取消' },
}

export function stockDocStatusLabel(type: StockDocType, status: Numeric): string {
  // `== null` also catches undefined. A code without a text is shown as it is: outbound 9 reads
  // "9".
  return status == null ? '—' : (STOCK_DOC_STATUS[type][status] ?? String(status))
}

export interface StockDocTab {
  key: 'all' | 'wait' | 'done' | 'bad'
  text: string
  /** [] for all. */
  statuses: readonly number[]
}

/**
 * The order of the tabs matters beyond display: `doneStatusOf` and `isStockDocOpen` find the done
 * group at index 2 and the cancelled group at index 3.
 */
function buildStockDocTabs(wait: number[], done: number[], bad: number[]): readonly StockDocTab[] {
  return [
    { key: 'all', text: '全部', statuses: [] },
    { key: 'wait', text: '待处理', statuses: wait },
    { key: 'done', text: '已完成', statuses: done },
    { key: 'bad', text: '已取消', statuses: bad },
  ]
}

/**
 * A new status in `STOCK_DOC_STATUS` needs a place here too. The numbers don't follow the progress
 * of a document: outbound 8 is still waiting, while 4 is done.
 */
export const STOCK_DOC_TABS: Readonly<Record<StockDocType, readonly StockDocTab[]>> = {
  inbound: buildStockDocTabs([1, 2, 3, 4], [5], [6, 7]),
  outbound: buildStockDocTabs([1, 2, 3, 8], [4], [5, 6, 7, 10]),
  move: buildStockDocTabs([1], [2], [3]),
  transfer: buildStockDocTabs([1, 2, 3, 4], [5], [6]),
  stocktake: buildStockDocTabs([1, 2, 3], [4], [5]),
}

/** The status of a document that has changed the stock. */
export function doneStatusOf(type: StockDocType): number {
  // Relies on the done group having exactly one status for every type, such as 5 for inbound and 4
  // for outbound.
  return STOCK_DOC_TABS[type][2]!.statuses[0]!
}

/** Whether the document can still be confirmed or voided. */
export function isStockDocOpen(type: StockDocType, status: Numeric): boolean {
  const [, , done, bad] = STOCK_DOC_TABS[type]
  // Open means neither done nor cancelled, so a status in no group, such as outbound 9, counts as
  // open. `Number` is needed because `includes` wouldn't find '10' among numbers.
  return ![...done!.statuses, ...bad!.statuses].includes(Number(status))
}

/** The colour of the tag for each status. `otherwise` is for all statuses that are not in `tones`. */
const STOCK_DOC_TONES: Readonly<Record<StockDocType, { tones: Readonly<Record<number, Tone>>; otherwise: Tone }>> = {
  inbound: { tones: { 1: 'wait', 5: 'go', 6: '', 7: 'bad' }, otherwise: 'note' },
  outbound: { tones: { 1: 'wait', 4: 'go', 5: '', 6: 'bad', 7: 'bad', 10: '' }, otherwise: 'note' },
  move: { tones: { 1: 'wait', 2: 'go' }, otherwise: '' },
  transfer: { tones: { 1: 'wait', 2: 'note', 3: 'note', 4: 'note', 5: 'go' }, otherwise: '' },
  stocktake: { tones: { 1: 'wait', 4: 'go', 5: '' }, otherwise: 'note' },
}

export function stockDocTone(type: StockDocType, status: Numeric): Tone {
  const { tones, otherwise } = STOCK_DOC_TONES[type]
  // `??` rather than `||`, because '' is a tone of its own: a cancelled inbound document (6) keeps
  // '' and doesn't fall back to 'note'.
  return tones[Number(status)] ?? otherwise
}

export const STOCKTAKE_DIFF_REASONS = [
  { value: 1, label: '自然损耗' },
  { value: 2, label: '计量误差' },
  { value: 3, label: '错发' },
  { value: 4, label: '失窃' },
  { value: 5, label: '质量变质' },
  { value: 6, label: '单据未录' },
  { value: 99, label: '其他' },
] as const satisfies readonly Option[]

export const WAREHOUSE_UNITS = ['吨', '件', '箱', '筐', '袋', '斤'] as const

// ---- stock

export const QUALITY_LEVEL: TextByCode = { 1: '特级', 2: '一级', 3: '二级', 4: '三级', 9: '等外' }

export const STOCK_STATUS: TextByCode = { 1: '在库', 2: '部分出库', 3: '已出库', 4: '冻结', 5: '盘亏待处理' }

export const STOCK_LOG_BIZ_TYPE: TextByCode = {
  1: '入库',
  2: '出库',
  3: '盘点盈亏',
  4: '冻结',
  5: '解冻',
  6: '移库',
  7: '调整',
  8: '质押冻结',
  9: '解押',
  10: '移库损耗',
}

// ---- appointments and warrants

export const APPOINTMENT_STATUS: TextByCode = { 1: '待确认', 2: '已确认', 3: '已核销', 4: '已取消', 5: '已过期' }
/**
 * Statuses 4 and 5 have no entry, so a lookup gives undefined for them, not ''.
 */
export const APPOINTMENT_TONES: Readonly<Record<string, Tone>> = { 1: 'wait', 2: 'note', 3: 'go' }
/** The type of an appointment to pick up goods. Appointments of all other types are to bring goods. */
export const APPOINTMENT_PICK_UP = 2

export const WAREHOUSE_WARRANT_STATUS: TextByCode = {
  10: '待生成',
  20: '待确权',
  30: '生效在库',
  40: '已质押',
  50: '已冻结',
  60: '已解押',
  70: '已出库',
  80: '已转让',
  90: '已注销',
  95: '异常',
}

/**
 * 'wait' is the fallback here: it covers 10 and 20, but also unknown and missing statuses. A new
 * status that is over has to be added to the second list.
 */
export function warehouseWarrantTone(status: Numeric): Tone {
  if ([30, 60].includes(Number(status))) return 'go'
  return [40, 50, 70, 80, 90, 95].includes(Number(status)) ? '' : 'wait'
}

// ---- leases

export const TEMP_TYPE_OPTIONS = [
  { value: 1, label: '常温' },
  { value: 2, label: '冷藏' },
  { value: 3, label: '冷冻' },
] as const satisfies readonly Option[]
/**
 * Built from the options, as { 1: '常温', ... }, so that a label is changed in one place.
 */
export const TEMP_TYPE: TextByCode = Object.fromEntries(TEMP_TYPE_OPTIONS.map(({ value, label }) => [value, label]))

export const RENT_UNIT: TextByCode = { 1: '元/月', 2: '元/季', 3: '元/年', 4: '元/日' }
export const PAY_CYCLE: TextByCode = { 1: '月付', 2: '季付', 3: '半年付', 4: '年付' }

/** Who receives an application for a room: the market, or all merchants with a warehouse (租赁大厅). */
export const LEASE_CHANNEL = { MARKET: 1, HALL: 2 } as const
export const LEASE_CHANNEL_TEXT: TextByCode = { 1: '向市场方申请', 2: '租赁大厅' }

/**
 * A missing channel isn't treated alike throughout. Status 1 tests for the market, so without a
 * channel it reads 等商户接单, as in the hall. Statuses 2 and 4 test for the hall, so without a channel
 * they read as for the market. A missing status matches no case and gives '—'.
 */
export function leaseDemandStatusText({ status, channel }: { status?: Numeric; channel?: Numeric }): string {
  const isInHall = Number(channel) === LEASE_CHANNEL.HALL
  switch (Number(status)) {
    case 1:
      return Number(channel) === LEASE_CHANNEL.MARKET ? '待市场方处理' : '等商户接单'
    case 2:
      return isInHall ? '已接单（待签约）' : '已有商户接单'
    case 3:
      return '市场方已受理'
    case 4:
      return isInHall ? '已取消' : '已关闭'
    case 5:
      return '已过期'
    case 6:
      return '已签约'
    default:
      return '—'
  }
}

/**
 * Cancelled, expired and unknown statuses all get ''.
 */
export function leaseDemandTone(status: Numeric): Tone {
  if (Number(status) === 1) return 'wait'
  return [2, 3, 6].includes(Number(status)) ? 'go' : ''
}
