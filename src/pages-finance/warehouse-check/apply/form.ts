import type { EvidenceOrder } from '@/api/finance-support'
import type { Warehouse } from '@/api/warehouses'
import { isPhone, isRequired, type ValidationRules } from '@/core/form/validators'
import type { Id } from '@/core/format/id'
import { type Numeric, formatAmount, toNumberOrNull } from '@/core/format/numbers'
import { multiplyPrice } from '@/domain/money'

type CheckForm = ReturnType<typeof newCheck>

/** Empty fields for the company's data, which the page fills in. */
const NO_COMPANY = { ownerName: '', ownerBusinessNo: '', contactName: '', contactPhone: '' }

const NO_CHECK = {
  whId: '' as Id,
  warehouseName: '',
  warehouseAddress: '',
  locationId: '' as Id,
  locationNo: '',
  categoryId: '' as Id,
  cargoName: '',
  packageType: '',
  quantity: '',
  unitName: '',
  totalWeight: '',
  qualityLevel: '',
  orderNo: '',
  orderAmount: '',
  requestedAmount: '',
  bankName: '',
  /** Why the user has changed the company's data. */
  reason: '',
}

export const newCheck = () => ({ ...NO_COMPANY, ...NO_CHECK })

/** The fields that are cleared after each submission. */
export const CHECK_FIELDS = Object.keys(NO_CHECK) as (keyof typeof NO_CHECK)[]

export const CHECK_RULES: ValidationRules<CheckForm> = {
  ownerName: [{ test: isRequired, msg: '请填写货权人' }],
  warehouseName: [{ test: isRequired, msg: '请填写仓库' }],
  cargoName: [{ test: isRequired, msg: '请填写货物名称' }],
  contactPhone: [
    { test: isPhone, msg: '联系电话格式不正确（11 位手机号）', when: ({ contactPhone }) => isRequired(contactPhone) },
  ],
}

export const QUALITY_LEVELS = ['特级', '一级', '二级', '三级'].map((level) => ({ value: level, label: level }))

/** The form's values for a newly chosen warehouse. The location is cleared, since it belongs to the former one. */
export function patchForWarehouse({ whId, whName, address }: Warehouse): Partial<CheckForm> {
  return { whId, warehouseName: whName ?? '', warehouseAddress: address ?? '', locationId: '', locationNo: '' }
}

/** The form's values for the chosen order. If the user removes the order, the goods keep their name. */
export function patchForOrder(order: EvidenceOrder | undefined, { cargoName }: CheckForm): Partial<CheckForm> {
  const amount = toNumberOrNull(order?.amount)
  return {
    orderNo: order?.orderNo ?? '',
    orderAmount: String(amount ?? ''),
    cargoName: order?.goodsName || cargoName,
  }
}

const SUGGESTED_SHARE = 0.65

/** The loan that is suggested for an order of this amount. */
export function suggestedAmount(orderAmount: Numeric): string {
  return formatAmount(Math.max(0, multiplyPrice(SUGGESTED_SHARE, orderAmount)))
}
