import type { BrokerProduct } from '@/api/tillpay-broker'
import { formatAmountShort } from '@/core/format/numbers'

const NONE = '未关联'

/** The tax category of a product with its tax rate, such as 蔬菜 9%. */
export function taxCategoryText({ spmc, spbmjc, productName, taxRate }: Partial<BrokerProduct>): string {
  const name = spmc || spbmjc || productName || NONE
  return name === NONE ? NONE : `${name} ${taxRateText(taxRate)}`
}

/** 0.09, 9 and "9%" all read 9%. */
function taxRateText(taxRate: BrokerProduct['taxRate']): string {
  const text = String(taxRate ?? '')
  const rate = Number(text.replace('%', '')) || 0
  const isShare = rate > 0 && rate < 1 && !text.includes('%')
  return `${formatAmountShort(isShare ? rate * 100 : rate)}%`
}
