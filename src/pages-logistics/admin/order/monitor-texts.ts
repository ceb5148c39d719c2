import type { Waybill } from '@/api/waybills'
import { cargoText, detailBehind, pickupTimeText, waybillEnds } from '@/domain/waybill'

/** The start and the destination, '' if unknown. A long haul without a start city begins in its zone of the market. */
function knownEnds(waybill: Waybill): [from: string, to: string] {
  const [from, to] = waybillEnds(waybill)
  return [from || waybill.originZone || '', to]
}

export function monitoredEnds(waybill: Waybill): [from: string, to: string] {
  const [from, to] = knownEnds(waybill)
  return [from || '—', to || '—']
}

export function monitoredRows(waybill: Waybill) {
  const { originZone, originDetail, destZone, destDetail, destContact, destPhone } = waybill
  const [from, to] = knownEnds(waybill)
  const joined = (...texts: (string | null | undefined)[]) => texts.filter(Boolean).join(' ') || '—'
  return [
    ['货物', cargoText(waybill, '件') || '—'],
    ['装货点', joined(from, detailBehind(originZone, originDetail))],
    ['卸货点', joined(to, detailBehind(destZone || to, destDetail))],
    ['取货时间', pickupTimeText(waybill)],
    ['收货人', joined(destContact, destPhone)],
  ] as const
}
