import { isRequired, type ValidationRules } from '@/core/form/validators'
import { kilogramsPer } from '@/domain/units'
import { hasArrival, isUnlimited } from './body'
import type { ProductForm, UnitLine } from './form'

const isFigure = (text: string) => Number(text) >= 0

/**
 * Whether the weight of the unit is known. For boxes, bags and the like, the seller has to enter it: buyers compare
 * prices by weight.
 */
function hasWeight({ unitName, ratio }: UnitLine): boolean {
  return Number(ratio) > 0 || kilogramsPer(unitName) !== undefined
}

export const PRODUCT_RULES: ValidationRules<ProductForm> = {
  productName: [{ test: isRequired, msg: '请填写商品名称' }],
  categoryId: [{ test: isRequired, msg: '请选择所属类目' }],
  quantity: [
    { test: isRequired, msg: '请填写库存，或把数量模式改为「不限量」', when: (form) => !isUnlimited(form) },
    { test: isFigure, msg: '库存填写有误，请重新填写' },
  ],
  units: [
    { test: (units) => units.length, msg: '请选择商品的销售单位' },
    { test: ([unit]) => unit?.unitId, msg: '销售单位未选择，请重新选择' },
    { test: ([unit]) => hasWeight(unit!), msg: '请填写「1 个销售单位 = 多少公斤/斤」的折算（必须大于 0）' },
  ],
  productPrice: [{ test: isFigure, msg: '标价填写有误，请重新填写' }],
  minQty: [{ test: isFigure, msg: '起批量填写有误，请重新填写' }],
  certs: [
    {
      test: (certs) => certs.every(({ certType }) => isRequired(certType)),
      msg: '有一条证明材料没选「材料类型」，请补充',
    },
  ],
  arriveDate: [{ test: isRequired, msg: '产能预售 / 长协供货必须填写「到货日期」', when: hasArrival }],
  blocks: [{ test: (blocks) => blocks.every(({ blockTitle }) => isRequired(blockTitle)), msg: '购买须知必须填写标题' }],
}

/** The section that a field is in. Only for fields of the second step that have a rule above. */
export const GROUP_OF_FIELD: Partial<Record<keyof ProductForm, string>> = { arriveDate: 'supply', blocks: 'other' }
