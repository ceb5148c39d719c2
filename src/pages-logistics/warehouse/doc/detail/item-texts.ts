import type { StockDocItem } from '@/api/stock-docs'
import { isEmptyValue } from '@/core/format/numbers'
import { formatWhQty } from '@/domain/warehouse'
import type { StockDocType } from '@/domain/warehouse-const'

/** 2 吨. For stocktakes: 账面 34000 → 实盘 33980 斤. For goods that come in, with the conversion: 2吨（1吨=2000斤）= 4000 斤. */
export function itemQuantityText(type: StockDocType, item: StockDocItem): string {
  const { unitName, ratio, baseQuantity, bookQuantity, actualQuantity } = item
  if (type === 'stocktake') {
    const found = isEmptyValue(actualQuantity) ? '' : ` → 实盘 ${formatWhQty(actualQuantity)}`
    return `账面 ${formatWhQty(bookQuantity || 0)}${found} ${unitName || '斤'}`
  }
  const quantity = [item.quantity, item.moveQuantity, item.planQuantity].find((one) => !isEmptyValue(one))
  if (quantity === undefined) return '—'
  const number = formatWhQty(quantity)
  if (type === 'inbound' && unitName && unitName !== '斤' && Number(baseQuantity) > 0 && Number(ratio) > 0) {
    return `${number}${unitName}（1${unitName}=${formatWhQty(ratio)}斤）= ${formatWhQty(baseQuantity)} 斤`
  }
  return `${number} ${unitName || (type === 'move' ? '斤' : '')}`.trimEnd()
}

/** Tags for the goods, such as 货位 A1 → B2, 批次 KC1, 河北阜平 or 损耗 10 斤. */
export function itemTags(item: StockDocItem): string[] {
  const { toLocationNo, batchNo, originName, lossQuantity } = item
  const from = item.fromLocationNo || item.locationNo
  const place = toLocationNo ? `${from || '—'} → ${toLocationNo}` : from
  return [
    place ? `货位 ${place}` : '',
    batchNo ? `批次 ${batchNo}` : '',
    originName ?? '',
    Number(lossQuantity) > 0 ? `损耗 ${formatWhQty(lossQuantity)} 斤` : '',
  ].filter(Boolean)
}
