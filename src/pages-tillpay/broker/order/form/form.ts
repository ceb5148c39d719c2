/*
 * Converts between a saved order, the text fields of the order form and the body of the request.
 * `newOrder` defines the fields and their empty values; `formFrom` lays the values of an existing
 * order over them. After the user's changes, `ORDER_RULES` must accept the form before `orderBody`
 * reads it. Saved orders have prices in fen, while the form and the request use yuan. An order may
 * have several products but the form only one, so `lossQuestion` supplies the warning for that
 * case.
 */
import type { BrokerProduct } from '@/api/tillpay-broker'
import type { BrokerOrderInput, TradableFarmer } from '@/api/tillpay-broker-orders'
import type { TillpayOrder, TillpayOrderItem } from '@/api/tillpay-orders'
import type { Attachment } from '@/api/uploads'
import { attachmentsOf } from '@/components/tillpay/attachments'
import { isPositive, isRequired, type ValidationRules } from '@/core/form/validators'
import { clockText } from '@/core/format/calendar'
import { dayText, twoDigits } from '@/core/format/days'
import { formatAmount } from '@/core/format/numbers'
import { dateTimeText } from '@/core/format/text'
import type { DialogOptions } from '@/core/ui/feedback'

/**
 * An order does not tell the `bindCardStatus` of its farmer, so the form does without it.
 */
export type ChosenFarmer = Omit<TradableFarmer, 'bindCardStatus'>
export type ChosenProduct = Pick<BrokerProduct, 'productCode' | 'productName' | 'unit'>
export type OrderForm = ReturnType<typeof newOrder>

/**
 * Includes the seconds, because `orderBody` joins date and time into one text such as 2026-12-18
 * 03:48:05.
 */
export function timeNow() {
  const now = new Date()
  return { date: dayText(now), time: `${clockText(now)}:${twoDigits(now.getSeconds())}` }
}

/**
 * A function rather than a constant, so that each form starts with the current time. The casts
 * give `OrderForm` the types that `null` and the empty list cannot show.
 */
export function newOrder() {
  return {
    ...timeNow(),
    phone: '',
    farmer: null as ChosenFarmer | null,
    place: '',
    goods: '',
    product: null as ChosenProduct | null,
    quantity: '',
    unitPrice: '',
    files: [] as readonly Attachment[],
    remark: '',
  }
}

/**
 * The initial values for editing or copying an order. The form has room for one product, so only the first one of the
 * order is used.
 */
export function formFrom(order: TillpayOrder, products: readonly BrokerProduct[]): OrderForm {
  const { farmerUserId, farmerName, farmerPhoneMasked, items, attachments } = order
  // Without items, `line` is undefined, and the fields below stay empty.
  const [line] = items ?? []
  const code = line?.productCode
  // The current product list takes precedence. A product that is no longer in it is taken from the
  // order itself. Without a code there is no product, so the user has to choose one.
  const product = code
    ? (products.find(({ productCode }) => productCode === code) ?? { ...line, productCode: code })
    : null
  const purchaseTime = dateTimeText(order.purchaseTime)
  // Later entries override earlier ones. A full time has 19 characters and is cut into its first
  // 10 for the date and the rest after the space. If it is shorter, `false` is spread, which adds
  // nothing, and the current time stays.
  return {
    ...newOrder(),
    ...(purchaseTime.length === 19 && { date: purchaseTime.slice(0, 10), time: purchaseTime.slice(11) }),
    phone: farmerPhoneMasked ?? '',
    farmer: farmerUserId ? { userId: farmerUserId, realName: farmerName, phoneMasked: farmerPhoneMasked } : null,
    place: order.transactionLocation ?? '',
    goods: product?.productName ?? line?.productName ?? '',
    product: product && productOf(product),
    quantity: String(line?.quantity ?? ''),
    unitPrice: line?.unitPrice == null ? '' : formatAmount(line.unitPrice / 100),
    files: attachmentsOf(attachments),
    remark: order.remark ?? '',
  }
}

/**
 * Copies just these three fields, so that an order line does not bring its quantity and price
 * along.
 */
export function productOf({ productCode, productName, unit }: ChosenProduct): ChosenProduct {
  return { productCode, productName, unit }
}

/**
 * The order matters: the user sees the message of the first rule that fails.
 */
export const ORDER_RULES: ValidationRules<OrderForm> = {
  farmer: [{ test: Boolean, msg: '请选择农户' }],
  product: [{ test: Boolean, msg: '请选择商品' }],
  quantity: [{ test: isPositive, msg: '请输入采购数量' }],
  unitPrice: [{ test: isPositive, msg: '请输入采购单价' }],
  place: [{ test: isRequired, msg: '请输入交易地点' }],
}

/** The body of the request. The form must have passed its rules. */
export function orderBody(form: OrderForm): BrokerOrderInput {
  // The rules guarantee a farmer and a product, hence the `!`. A remark of spaces only becomes
  // undefined.
  return {
    farmerUserId: form.farmer!.userId,
    productCode: form.product!.productCode,
    quantity: Number(form.quantity),
    unitPrice: Number(form.unitPrice),
    purchaseTime: `${form.date} ${form.time}`,
    transactionLocation: form.place.trim(),
    attachmentUrls: form.files.map(({ url }) => url).filter(Boolean),
    remark: form.remark.trim() || undefined,
  }
}

/** Asks before an order of several products is saved: the form keeps only one of them. */
export function lossQuestion(items: readonly TillpayOrderItem[] | null | undefined): DialogOptions | undefined {
  // With a single product, nothing is lost and no question is needed.
  if (!items || items.length < 2) return undefined
  const names = items.map(({ productName }) => productName || '未命名商品').join('、')
  return {
    title: '只能保留一种商品',
    content: `原订单有${items.length}种商品：${names}。保存后只有表单里的这一种，其余需要另外下单。`,
    confirmText: '继续保存',
  }
}
