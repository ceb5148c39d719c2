/*
 * Builds the route and the detail rows that an administrator sees for a waybill. Both take their
 * ends from `endsOf`, which leaves a missing place empty; each then puts in the dash itself.
 */
import type { Waybill } from '@/api/waybills'
import { cargoText, detailWithoutPlace, pickupTimeText, waybillEnds } from '@/domain/waybill'

/** Like `waybillEnds`, but a long haul without a start city begins in its zone of the market. */
function endsOf(waybill: Waybill): [from: string, to: string] {
  const [from, to] = waybillEnds(waybill)
  // Only the start falls back to a zone. A missing destination stays as it is.
  return [from || waybill.originZone || '', to]
}

export function monitoredEnds(waybill: Waybill): [from: string, to: string] {
  const [from, to] = endsOf(waybill)
  return [from || '—', to || '—']
}

export function monitoredRows(waybill: Waybill) {
  const { originZone, originDetail, destZone, destDetail, destContact, destPhone } = waybill
  // Uses `endsOf` and not `monitoredEnds`, whose dash would count as a filled text and give '—
  // 12号'.
  const [from, to] = endsOf(waybill)
  // Joins the texts that aren't empty, null or undefined, and gives a dash if none is left.
  const joinFilled = (...texts: (string | null | undefined)[]) => texts.filter(Boolean).join(' ') || '—'
  return [
    ['货物', cargoText(waybill, '件') || '—'],
    ['装货点', joinFilled(from, detailWithoutPlace(originZone, originDetail))],
    ['卸货点', joinFilled(to, detailWithoutPlace(destZone || to, destDetail))],
    ['取货时间', pickupTimeText(waybill)],
    ['收货人', joinFilled(destContact, destPhone)],
  ] as const
}
