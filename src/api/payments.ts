import type { Id } from '@/core/format/id'
import type { Numeric } from '@/core/format/numbers'
import type { Errand } from '@/core/request/errand'
import { get, post } from '@/core/request/request'
import { withNumbers } from './numbers'

// Payments for orders. Online payments take place outside the app.

export interface PayOption {
  payType?: number | null
  label?: string | null
  /** false: the option is not available. */
  enabled?: boolean | null
}

/** How to continue a payment. The first of these fields that is set decides. */
export interface PayStart {
  /** The payment is complete. */
  paid?: boolean | null
  miniProgram?: {
    wxAppId?: string | null
    userName?: string | null
    path?: string | null
    miniProgramType?: Numeric
  } | null
  payInfo?: unknown
  /** A URL that opens another app. */
  appSchema?: string | null
  jumpUrl?: string | null
  qrCodeUrl?: string | null

  /** The number of the charge, for `isChargePaid`. */
  chargeNo?: string | null
  /** The seller's QR code, which the buyer scans. */
  qrImage?: string | null
  payAmount?: Numeric
  /** A message for the user. Replaces the app's own text. */
  tip?: string | null
}

/** The payment methods that the buyer can choose from. */
export function fetchPayOptions(): Promise<{ options?: PayOption[] | null; tip?: string | null } | null> {
  return withNumbers(get('app/trade/pay/options'), { payType: true })
}

/**
 * Starts the payment of everything that is unpaid, for the buyer or the seller. An order has only one open charge,
 * however often this is sent.
 */
export function startPayment(orderId: Id, payType: number, errand: Errand): Promise<PayStart | null> {
  const requestId = `apppay_${orderId}`
  return post('app/trade/order/pay/start', { orderId, payType, requestId }, { loading: '支付中', errand })
}

/** Never rejects and shows no errors, because it is called again and again. */
export async function isChargePaid(chargeNo: string): Promise<boolean> {
  const check = get<{ paid?: boolean | null } | null>('app/trade/order/pay/check', { chargeNo }, { showError: false })
  return (await check.catch(() => null))?.paid === true
}
