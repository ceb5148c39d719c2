/*
 * Turns the state of a waybill into the buttons on its card. Each role has a list of candidates,
 * in which `waybillCan` decides whether an action is possible and leaves `false` in its place if
 * not. `cardActions` then drops the gaps and orders the rest by tone.
 */
import { isEmptyValue } from '@/core/format/numbers'
import { RECEIPT_STATUS_TEXT } from '@/domain/logistics-const'
import { receiptStatusOf, waybillCan, type WaybillFields } from '@/domain/waybill'

export type WaybillAction = 'pay' | 'confirm' | 'freight' | 'cancel' | 'pickup' | 'deliver' | 'collect' | 'receipt'

export interface CardAction {
  key: WaybillAction
  text: string
  tone: 'plain' | 'ghost' | 'primary'
}

/** What the shipper or driver of a waybill can do with it now. The main action comes last. */
export function cardActions(waybill: WaybillFields, role: 'merchant' | 'driver'): CardAction[] {
  const actions = role === 'merchant' ? shipperActions(waybill) : driverActions(waybill)
  // The order of this array is the order of the buttons. A delivered, unpaid waybill has the
  // candidates pay, confirm, freight, cancel, and returns cancel, freight, pay, confirm: within a
  // tone the order of the candidates stays.
  const tones: CardAction['tone'][] = ['plain', 'ghost', 'primary']
  return tones.flatMap((tone) => actions.filter((action) => action && action.tone === tone)) as CardAction[]
}

type Possible = CardAction | false

function shipperActions(waybill: WaybillFields): Possible[] {
  return [
    waybillCan(waybill, 'choosePayment') && { key: 'pay', text: '选择支付方式', tone: 'primary' },
    waybillCan(waybill, 'confirmDeliver') && { key: 'confirm', text: '确认送达', tone: 'primary' },
    waybillCan(waybill, 'editFreight') && { key: 'freight', text: '修改运费', tone: 'ghost' },
    waybillCan(waybill, 'cancel') && { key: 'cancel', text: '取消订单', tone: 'plain' },
  ]
}

function driverActions(waybill: WaybillFields): Possible[] {
  // An amount of 0 is a recorded amount, so the driver is offered to change it, not to enter it.
  const collectText = isEmptyValue(waybill.actualAmount) ? '录入实收金额' : '修改实收金额'
  const receipt = receiptStatusOf(waybill)
  // 'NONE' means that there is still a receipt to register; with any other status the button shows
  // how far the receipt has got.
  const receiptText = receipt === 'NONE' ? '登记回单' : `回单 · ${RECEIPT_STATUS_TEXT[receipt]}`
  return [
    waybillCan(waybill, 'pickup') && { key: 'pickup', text: '去确认取货', tone: 'primary' },
    waybillCan(waybill, 'deliver') && { key: 'deliver', text: '去确认送达', tone: 'primary' },
    waybillCan(waybill, 'collect') && { key: 'collect', text: collectText, tone: 'ghost' },
    waybillCan(waybill, 'receipt') && { key: 'receipt', text: receiptText, tone: 'ghost' },
  ]
}
