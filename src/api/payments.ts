import type { Errand } from '@/core/request/errand'
import type { Figure } from '@/core/format/numbers'
import type { Id } from '@/core/format/id'
import { get, post } from '@/core/request/request'
import { withNumbers } from './numbers'

// How the money of an order moves. Online it does so outside the app.

export interface PayOption {
  payType?: number | null
  label?: string | null
  /** false: not offered. */
  enabled?: boolean | null
}

/** How a payment goes on. The first field that is there decides. */
export interface PayStart {
  /** All is done. */
  paid?: boolean | null
  miniProgram?: {
    wxAppId?: string | null
    userName?: string | null
    path?: string | null
    miniProgramType?: Figure
  } | null
  payInfo?: unknown
  /** Opens another app. */
  appSchema?: string | null
  jumpUrl?: string | null
  qrCodeUrl?: string | null

  /** The charge, to ask after. */
  chargeNo?: string | null
  /** The seller's code, for the buyer to scan. */
  qrImage?: string | null
  payAmount?: Figure
  /** Told in place of the app's own words. */
  tip?: string | null
}

/** What the buyer can choose from. */
export function fetchPayOptions(): Promise<{ options?: PayOption[] | null; tip?: string | null } | null> {
  return withNumbers(get('app/trade/pay/options'), { payType: true })
}

/** The buyer pays, or the seller collects, all that is open. An order has one open charge, however often this is sent. */
export function startPayment(orderId: Id, payType: number, errand: Errand): Promise<PayStart | null> {
  const requestId = `apppay_${orderId}`
  return post('app/trade/order/pay/start', { orderId, payType, requestId }, { loading: '支付中', errand })
}

/** Never rejects: it is asked again and again, in silence. */
export async function isChargePaid(chargeNo: string): Promise<boolean> {
  const check = get<{ paid?: boolean | null } | null>('app/trade/order/pay/check', { chargeNo }, { showError: false })
  return (await check.catch(() => null))?.paid === true
}
