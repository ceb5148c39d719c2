import type { DemandDetail } from '@/api/purchases'
import { dayOf } from '@/core/format/days'
import { isEmptyValue } from '@/core/format/numbers'
import { labelOf } from '@/core/format/options'
import { DELIVERY_TYPE_OPTIONS } from '@/domain/purchase-const'
import { PAY_TIMING_OPTIONS } from '@/domain/trade-const'
import { unitPriceText } from './order-texts'

export const PRICE_LABEL = '期望价格'

/** The terms of a purchase demand, for `label-rows`. */
export function termRows(demand: DemandDetail): [label: string, value: string | null | undefined][] {
  const { expectPrice, deliveryType, payTiming } = demand
  return [
    ['采购数量', demand.quantityText],
    [
      PRICE_LABEL,
      isEmptyValue(expectPrice) ? '' : Number(expectPrice) ? unitPriceText(expectPrice, demand.unit) : '面议',
    ],
    ['期望货源', demand.expectOrigin],
    ['收货地址', demand.receiveAddress],
    ['品质规格', demand.spec],
    ['品种产地', demand.origin],
    ['发布时间', dayOf(demand.createTime)],
    ['截至时间', dayOf(demand.validUntil)],
    ['要货时间', demand.deliveryTimeText],
    ['交付方式', labelOf(DELIVERY_TYPE_OPTIONS, deliveryType).replaceAll(' ', '')],
    ['付款方式', payTiming === 1 ? '先付款后确认' : labelOf(PAY_TIMING_OPTIONS, payTiming)],
  ]
}

/**
 * The terms of a demand, to find out whether they have changed while a supplier fills in a quote: see
 * `createChangeCheck`. Buyers can close a demand, change it and publish it again.
 */
export function demandFacts(demand: DemandDetail): Record<string, string> {
  return Object.fromEntries([['品种', demand.variety], ...termRows(demand)].map(([name, text]) => [name, text ?? '']))
}

/** Why the user can't make an offer; '' if they can. */
export function closedReason({ mine, canQuote, quoteClosedReason }: DemandDetail): string {
  if (mine) return '这是你自己发布的采购需求，不能给自己报价'
  return canQuote ? '' : quoteClosedReason || '暂不能报价'
}
