import type { Option } from '@/core/format/options'

// The fixed options of a purchase demand, in the order of their pickers. `product-const.ts` has some of the same names,
// partly with other texts. Templates can use all of them as `$const.purchaseConst`.

export const PURCHASE_STATUS = {
  DRAFT: 0,
  PENDING: 1,
  OPEN: 2,
  PARTLY_DEALT: 3,
  DEALT: 4,
  CLOSED: 5,
  EXPIRED: 6,
} as const

/** `tagType` stands for the colour of the status tag. */
export const PURCHASE_STATUS_OPTIONS = [
  { value: 0, label: '草稿', tagType: 'info' },
  { value: 1, label: '待审核', tagType: 'warning' },
  { value: 2, label: '公示中', tagType: 'success' },
  { value: 3, label: '部分成交', tagType: 'primary' },
  { value: 4, label: '已成交', tagType: 'success' },
  { value: 5, label: '已关闭', tagType: 'info' },
  { value: 6, label: '已过期', tagType: 'danger' },
] as const satisfies readonly (Option & { tagType: string })[]

export const EDITABLE_STATUSES: readonly number[] = [0, 1, 5]
export const CLOSABLE_STATUSES: readonly number[] = [1, 2, 3]

export const AUDIT_STATUS_OPTIONS = [
  { value: 0, label: '待审核' },
  { value: 1, label: '已通过' },
  { value: 2, label: '已驳回' },
] as const satisfies readonly Option[]

export const QUANTITY_MODE_OPTIONS = [
  { value: 1, label: '限量', description: '按填写的采购数量对接，够了即止' },
  { value: 2, label: '不限量', description: '数量不封顶，收到多少要多少；仍按挂单有效期到期' },
] as const satisfies readonly Option[]

export const BUY_FREQUENCY_OPTIONS = [
  { value: 1, label: '单次', description: '一次性采购，成交即结束' },
  { value: 2, label: '每日', description: '每天固定要货，适合档口日常供应' },
  { value: 3, label: '每周' },
  { value: 4, label: '每月', description: '按月批量要货（禾田付实证：「每月600棵」）' },
  { value: 5, label: '长期', description: '长期稳定要货，建议配合「长协采购」使用' },
] as const satisfies readonly Option[]

export const PURCHASE_MODE_OPTIONS = [
  { value: 1, label: '现货采购', description: '单笔现货成交，一次一结' },
  { value: 2, label: '长协采购', description: '签长期合约、分期供货，需填期望合约期' },
] as const satisfies readonly Option[]

export const EXPECT_SUPPLY_PERIOD_OPTIONS = [
  { value: 0, label: '不分期' },
  { value: 1, label: '每日' },
  { value: 2, label: '每周' },
  { value: 3, label: '每月' },
] as const satisfies readonly Option[]

export const DELIVERY_TYPE_OPTIONS = [
  { value: 1, label: '自提' },
  { value: 2, label: '配送' },
  { value: 3, label: '代运 / 物流' },
] as const satisfies readonly Option[]

/** Whether a price includes an invoice. */
export const INVOICE_OPTIONS = [
  { value: 0, label: '不含票' },
  { value: 1, label: '含票' },
] as const satisfies readonly Option[]

export const YES_NO_OPTIONS = [
  { value: 0, label: '否' },
  { value: 1, label: '是' },
] as const satisfies readonly Option[]

/** Whether the buyer's phone number is shown. */
export const CONTACT_OPTIONS = [
  { value: 1, label: '隐藏' },
  { value: 0, label: '公开' },
] as const satisfies readonly Option[]

/** How long a purchase demand or a listing is valid, in days from today. 0: no end date. */
export const VALID_UNTIL_OPTIONS = [
  { value: 1, label: '1 天', days: 1 },
  { value: 7, label: '7 天', days: 7 },
  { value: 15, label: '15 天', days: 15 },
  { value: 30, label: '30 天', days: 30 },
  { value: 0, label: '长期有效', days: 0, description: '不设截止日期；市场每天一个价，建议选 1 天' },
] as const satisfies readonly (Option & { days: number })[]

export const PURCHASE_DRAFT_TYPE = 'purchase'
