import type { TillpayOrder, TillpayOrderItem } from '@/api/tillpay-orders'
import { fenToYuanText } from '@/domain/tillpay'

/** 326.5kg × ￥3.15 */
export function quantityAndPrice({ quantity, unit, unitPrice }: TillpayOrderItem): string {
  return `${quantity ?? 0}${unit ?? ''} × ${fenToYuanText(unitPrice)}`
}

/** The facts that the farmer agrees to by confirming the order. */
export function agreedFacts({ merchantName, items, totalAmount }: TillpayOrder) {
  return {
    采购商户: merchantName ?? '',
    商品: items?.map((line) => `${line.productName ?? ''} ${quantityAndPrice(line)}`).join('，') ?? '',
    总价: fenToYuanText(totalAmount),
  }
}
