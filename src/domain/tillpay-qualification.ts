import type { Option } from '@/core/format/options'

// Options for farmers in the farmer payment service: their certificates, and the land on which their goods grow.

export const CERT_TYPE_OPTIONS: readonly Option<number>[] = [
  { value: 1, label: '自产自销证明' },
  { value: 2, label: '采伐证' },
  { value: 3, label: '林权所属证明' },
  { value: 4, label: '动物检疫证明' },
  { value: 5, label: '种养殖产地信息维护' },
]

export const LAND_TYPE_OPTIONS: readonly Option<number>[] = [
  { value: 1, label: '耕地' },
  { value: 2, label: '林地' },
  { value: 3, label: '果园' },
  { value: 4, label: '滩涂' },
  { value: 5, label: '其他' },
]

/** Whether a certificate has been synchronised: 已同步 or 同步失败. */
export const SYNC_STATUS = { DONE: 1, FAILED: 2 } as const
