import type { LineError } from '@/core/form/line-errors'
import type { Id } from '@/core/format/id'
import { formatInventoryMoney } from '@/domain/inventory'
import { sumPrices } from '@/domain/money'
import { hasProduct, NO_PRODUCT, type ProductLine } from './products'

/** A line in the form of a purchase or a sale. */
export interface TradeLine extends ProductLine {
  qty: string
  /** '' counts as 0. */
  unitPrice: string
}

export const NO_GOODS: TradeLine = { ...NO_PRODUCT, qty: '', unitPrice: '' }

/** The error of a line. Lines without a product are not sent: they are only wrong if no line has a product. */
export function tradeLineError(
  line: TradeLine,
  _index: number,
  lines: readonly TradeLine[],
): LineError<TradeLine> | undefined {
  if (!lines.some(hasProduct)) return ['productId', '请先选择商品']
  if (hasProduct(line) && !(Number(line.qty) > 0)) return ['qty', '数量要大于 0']
}

/** A line in the format of the back end. */
export function tradeItem({ productId, qty, unitPrice, unit }: TradeLine & { productId: Id }) {
  return { productId, qty: Number(qty), unitPrice: Number(unitPrice), unit }
}

/** The sum of all lines, such as 15600.00. */
export function tradeTotal(lines: readonly TradeLine[]): string {
  return formatInventoryMoney(sumPrices(lines.map(({ unitPrice, qty }) => ({ price: unitPrice, quantity: qty }))))
}
