/*
 * Lets code handle either end of a transport without branching: it looks up the form's field names
 * by side and reads or writes the form through them. `as const` keeps those names as literal
 * types, so access such as `form[fields.detail]` stays type-checked.
 */
import { ADDRESS_USAGE } from '@/domain/address-const'

/** The two ends of a transport, with their fields in the form and their texts. */
export const SIDES = {
  origin: {
    fields: {
      zone: 'originZone',
      detail: 'originDetail',
      book: 'originBook',
      contact: 'originContact',
      phone: 'originPhone',
    },
    usage: ADDRESS_USAGE.SHIP,
    channel: 'logistics_ship_origin',
    verb: '发货',
    person: '发货',
    zoneHelp:
      '可留空：详细地址里写了「东冷库 B02」就能识别所在区域。从常用地址带入时只带详细地址、联系人和电话，交易区需自己选。',
  },
  dest: {
    fields: {
      zone: 'destZone',
      detail: 'destDetail',
      book: 'destBook',
      contact: 'destContact',
      phone: 'destPhone',
    },
    usage: ADDRESS_USAGE.RECEIVE,
    channel: 'logistics_ship_dest',
    verb: '卸货',
    person: '收货',
    zoneHelp:
      '可留空：详细地址里写了「东冷库 B02」这类信息就够，系统会据此识别所在区域。常用地址只带出「详细地址 / 联系人 / 电话」，交易区要自己选。',
  },
} as const

/**
 * Follows the keys of `SIDES`, so a further key there would also be required in `Record<Side,
 * ...>` objects.
 */
export type Side = keyof typeof SIDES
