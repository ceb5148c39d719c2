import type { Id } from '@/core/format/id'
import type { Numeric } from '@/core/format/numbers'
import type { Errand } from '@/core/request/errand'
import { get, post } from '@/core/request/request'
import { withNumbers } from './numbers'

// Payments for orders: buyers pay, sellers collect.

export interface PayOption {
  payType?: number | null
  label?: string | null
  /** Missing: the option is available. */
  enabled?: boolean | null
}

/** How to continue a payment. The fields from `paid` to `qrCodeUrl` are in the order of their priority. */
export interface PayStart {
  paid?: boolean | null
  /** A mini program in WeChat. */
  miniProgram?: {
    wxAppId?: string | null
    userName?: string | null
    path?: string | null
    miniProgramType?: Numeric
  } | null
  /** Parameters for a payment that this app can't start. If set, the user has to pay in another app by themselves. */
  payInfo?: unknown
  /** A URL that opens the app in which the user pays. */
  appSchema?: string | null
  jumpUrl?: string | null
  qrCodeUrl?: string | null

  /** The number of the payment, for `isChargePaid`. */
  chargeNo?: string | null
  /** For sellers: the QR code that the buyer scans to pay. */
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
 * Starts a payment of the whole unpaid amount, for the buyer or the seller. Safe to repeat: an order only has one open
 * payment.
 */
export function startPayment(orderId: Id, payType: number, errand: Errand): Promise<PayStart | null> {
  const requestId = `apppay_${orderId}`
  return post('app/trade/order/pay/start', { orderId, payType, requestId }, { loading: '支付中', errand })
}

/** False if the request fails. Shows no error, because it is called every few seconds. */
export async function isChargePaid(chargeNo: string): Promise<boolean> {
  const check = get<{ paid?: boolean | null } | null>('app/trade/order/pay/check', { chargeNo }, { showError: false })
  return (await check.catch(() => null))?.paid === true
}
