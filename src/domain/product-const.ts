/*
 * Holds the numeric codes of a listing's settings with their labels, and for some a description of
 * what the choice entails. `as const` keeps each value as a literal type, while `satisfies` checks
 * the shape of the entries. The code is in `value`, not in the position: `PRODUCT_STATUS_OPTIONS`
 * starts with 3.
 */
import type { Option, TextByCode } from '@/core/format/options'

// The fixed options of a product listing, in the order of their pickers. Templates can use all of them as
// `$const.productConst`.

export const TRADE_MODE_OPTIONS = [
  { value: 1, label: '协议交易', description: '双方一对一议价成交；本页「参考单价」仅作参考，实际以议价为准' },
  { value: 2, label: '挂牌交易', description: '按挂牌价/阶梯价公开挂出，买方直接下单（最常用）' },
  { value: 3, label: '单向竞价交易', description: '一方挂牌、多方加价；竞价时段与起拍价在「竞价单管理」里设置' },
] as const satisfies readonly Option[]

/**
 * The descriptions name the fields that a choice needs: shipping notes and lead time for 2, an
 * arrival date for 3. Nothing here enforces this.
 */
export const SALE_MODE_OPTIONS = [
  { value: 1, label: '现货批发', description: '现有现货，款到即发' },
  { value: 2, label: '一件代发', description: '不备现货，由上游直发；需填写「物流说明」与「货期」' },
  { value: 3, label: '产能预售', description: '先卖后产，需填「到货日期」，库存按预估产能填' },
] as const satisfies readonly Option[]

export const SUPPLY_MODE_OPTIONS = [
  { value: 1, label: '现货挂牌', description: '单笔现货交易，一次一结' },
  { value: 2, label: '长协供货', description: '可签长期合约，需填最短合约期 / 起订量 / 调价方式' },
] as const satisfies readonly Option[]

/**
 * Belongs to long-term supply: the description of supply mode 2 asks for a way to adjust the
 * price.
 */
export const PRICE_ADJUST_MODE_OPTIONS = [
  { value: 1, label: '固定' },
  { value: 2, label: '随行就市' },
  { value: 3, label: '月度议定' },
] as const satisfies readonly Option[]

/**
 * 0 is a real choice here, so a check for truthiness would confuse "don't show" with a missing
 * value. 2 tells whether there is stock, but not how much.
 */
export const STOCK_MODE_OPTIONS = [
  { value: 0, label: '不显示' },
  { value: 1, label: '显示数字' },
  { value: 2, label: '仅显示有货/无货' },
] as const satisfies readonly Option[]

export const DEDUCT_STOCK_TYPE_OPTIONS = [
  { value: 1, label: '下单减库存' },
  { value: 2, label: '卖方确认减库存' },
  { value: 3, label: '付款减库存' },
] as const satisfies readonly Option[]

/**
 * `purchase-const.ts` has the same codes and labels under this name, but describes them for
 * buyers. Import the one that fits the form.
 */
export const QUANTITY_MODE_OPTIONS = [
  { value: 1, label: '限量', description: '按库存卖，卖完为止' },
  { value: 2, label: '不限量', description: '长期供应、多少都行；不用填库存' },
] as const satisfies readonly Option[]

/**
 * 0 means that the seller pays the freight, not that the choice is still open. That is 2.
 */
export const FREIGHT_MODE_OPTIONS = [
  { value: 0, label: '免运费', description: '卖方承担运费' },
  { value: 1, label: '买方承担', description: '运费由买方支付' },
  { value: 2, label: '面议', description: '运费另议' },
] as const satisfies readonly Option[]

export const YES_NO_OPTIONS = [
  { value: 0, label: '否' },
  { value: 1, label: '是' },
] as const satisfies readonly Option[]

export const SPEC_TYPE_OPTIONS = [
  { value: 0, label: '单规格' },
  { value: 1, label: '多规格' },
] as const satisfies readonly Option[]

/**
 * Pictures and videos share one numbering: the main ones are 1 and 3, those of the details 2 and
 * 4.
 */
export const MEDIA_POSITION_OPTIONS = [
  { value: 1, label: '主图轮播' },
  { value: 2, label: '详情图' },
  { value: 3, label: '主图视频' },
  { value: 4, label: '详情视频' },
  { value: 5, label: '包装图' },
  { value: 6, label: '资质图' },
  { value: 7, label: '店铺实力展示' },
] as const satisfies readonly Option[]

/** The types of a listing's notices (购买须知). Without a title, buyers see the one in `listing-texts.ts`. */
export const BLOCK_TYPE_OPTIONS = [
  { value: 1, label: '商品描述' },
  { value: 2, label: '售后须知' },
  { value: 3, label: '规格参数' },
  { value: 4, label: '包装运输' },
  { value: 5, label: '采购须知' },
  { value: 6, label: '自定义' },
] as const satisfies readonly Option[]

export const ATTR_SOURCE_OPTIONS = [
  { value: 1, label: '商户填写' },
  { value: 2, label: '平台标准属性' },
  { value: 3, label: '检测/溯源带入' },
] as const satisfies readonly Option[]

export const PRODUCT_STATUS_OPTIONS = [
  { value: 3, label: '仓库中' },
  { value: 1, label: '出售中' },
  { value: 2, label: '已售罄' },
  { value: 0, label: '已下架' },
] as const satisfies readonly Option[]

/**
 * Separate from the sale status above. `OWN_PRODUCT_STATUS_TEXT` mixes both in one table, with
 * text keys in place of these codes.
 */
export const AUDIT_STATUS_OPTIONS = [
  { value: 0, label: '待审核' },
  { value: 1, label: '已通过' },
  { value: 2, label: '已驳回' },
] as const satisfies readonly Option[]

/** The states of goods in the merchant's own list. */
export const OWN_PRODUCT_STATUS_TEXT: TextByCode = {
  online: '在售',
  pending: '待审核',
  storage: '仓库中',
  soldout: '已售罄',
  offline: '已下架',
  rejected: '已驳回',
}
