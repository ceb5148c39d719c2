import type { CompanyProduct } from '@/api/shops'
import { formatYuan, isEmptyValue, kgToTonText, toNumberOrNull, trimNumberText } from '@/core/format/numbers'
import { pricePerJin } from '@/domain/units'

/** The price of a merchant's goods. Per 斤 if that can be worked out, with the price per sales unit beside it. */
export function offerPrice({ price, baseUnitRatio, unit }: CompanyProduct) {
  const perJin = pricePerJin(price, baseUnitRatio, unit)
  const perUnit = Number(price) > 0 ? formatYuan(price) : ''
  const unitName = unit?.trim()
  if (perJin) {
    const isOther = perUnit && unitName && unitName !== '斤'
    return { text: `￥${perJin}`, unit: '斤', beside: isOther ? `${perUnit}/${unitName}` : '' }
  }
  return { text: perUnit || '面议', unit: perUnit && (unitName || '单位'), beside: '' }
}

export function offerQuantity({ minQty, minQtyUnitName, quantityMode, stock }: CompanyProduct): string {
  const minimum = (toNumberOrNull(minQty) ?? 0) > 0 && `起批 ${trimNumberText(minQty, 3)}${minQtyUnitName ?? ''}`
  const inStock = !isEmptyValue(stock) && `现货 ${kgToTonText(stock)}吨`
  return [minimum, Number(quantityMode) === 2 ? '不限量' : inStock].filter(Boolean).join(' · ')
}
