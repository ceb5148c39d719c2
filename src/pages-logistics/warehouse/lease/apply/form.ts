import type { NewLeaseDemand } from '@/api/warehouse-leases'
import { isPhone, isPositive, isRequired, type ValidationRules } from '@/core/form/validators'
import type { Id } from '@/core/format/id'
import { toNumberOrNull } from '@/core/format/numbers'
import { LEASE_CHANNEL } from '@/domain/warehouse-const'

export type LeaseForm = ReturnType<typeof newDemand>

export function newDemand() {
  return {
    channel: LEASE_CHANNEL.MARKET as NewLeaseDemand['channel'],
    // only for requests to the market
    whId: null as Id | null,
    whName: '',
    // only for requests in the rental hall
    tempType: null as number | null,
    cargoCategoryId: null as Id | null,
    cargoCategory: '',
    expectQty: '',
    qtyUnit: '吨',
    // for both
    expectStart: '',
    expectEnd: '',
    expectRent: '',
    rentUnit: 4,
    contactName: '',
    contactPhone: '',
    remark: '',
  }
}

export function isForHall({ channel }: Pick<LeaseForm, 'channel'>): boolean {
  return channel === LEASE_CHANNEL.HALL
}

/** Switches the channel. The rental hall offers no choice of warehouse, so a chosen one is cleared. */
export function patchForChannel(channel: LeaseForm['channel']): Partial<LeaseForm> {
  return isForHall({ channel }) ? { channel, whId: null, whName: '' } : { channel }
}

const dayRequired = { test: isRequired, msg: '请选择起止日期' }

export const LEASE_RULES: ValidationRules<LeaseForm> = {
  contactName: [{ test: isRequired, msg: '请填写联系人' }],
  contactPhone: [{ test: isPhone, msg: '请填写正确的手机号' }],
  expectStart: [dayRequired],
  expectEnd: [dayRequired, { test: (end, { expectStart }) => end > expectStart, msg: '结束日期要晚于开始日期' }],
  cargoCategoryId: [{ test: isRequired, msg: '请选择存储品类', when: isForHall }],
  expectQty: [{ test: isPositive, msg: '请填写预计数量', when: isForHall }],
  expectRent: [{ test: (rent) => Number(rent) >= 0, msg: '请填写正确的租金，或留空面谈' }],
}

/** Converts the form into a request. Fields of the other channel are sent as null, because the user can't see them. */
export function demandBody(form: LeaseForm, requestId: string): NewLeaseDemand {
  const { whId, whName, cargoCategoryId, cargoCategory, expectQty, qtyUnit, expectRent, ...same } = form
  return {
    ...same,
    ...(isForHall(form)
      ? { whId: null, whName: null, cargoCategoryId, cargoCategory, expectQty: Number(expectQty), qtyUnit }
      : { whId, whName, tempType: null, cargoCategoryId: null, cargoCategory: null, expectQty: null, qtyUnit: null }),
    expectRent: toNumberOrNull(expectRent),
    requestId,
  }
}
