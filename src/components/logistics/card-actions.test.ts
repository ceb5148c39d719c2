/*
 * Checks which actions a waybill offers to its shipper and its driver, from its status, payment
 * and receipt. Button texts are joined in the order returned, so the rows also pin down that the
 * main action comes last.
 */
import { expect, it } from 'vitest'
import type { WaybillFields } from '@/domain/waybill'
import { cardActions } from './card-actions'

const PAID = { paymentMethod: 'OFFLINE', freightId: 7 }
/**
 * Spread into a row before its own fields, so a later `receiptStatus: 'MAILED'` or `null` replaces
 * the 'NONE' given here.
 */
const TO_RETURN = { transportType: 'LONG_HAUL', needReceipt: 1, receiptStatus: 'NONE' }

// An actual amount of 0 counts as entered and offers 修改实收金额; an empty string does not and offers
// 录入实收金额.
it.each<[WaybillFields, merchant: string, driver: string]>([
  [{ status: 'PENDING_ACCEPT' }, '取消订单 修改运费', ''],
  [{ status: 'ACCEPTED' }, '取消订单 修改运费 选择支付方式', '去确认取货'],
  [{ status: 'ACCEPTED', ...PAID }, '取消订单 修改运费', '录入实收金额 去确认取货'],
  [{ status: 'PICKED_UP', ...PAID, actualAmount: 0 }, '取消订单 修改运费', '修改实收金额 去确认送达'],
  [{ status: 'DELIVERED' }, '取消订单 修改运费 选择支付方式 确认送达', ''],
  [{ status: 'COMPLETED' }, '选择支付方式', ''],
  [{ status: 'COMPLETED', ...PAID, ...TO_RETURN, actualAmount: '' }, '', '录入实收金额 登记回单'],
  [{ status: 'COMPLETED', ...TO_RETURN, receiptStatus: 'MAILED', paymentMethod: 'MONTHLY' }, '', '回单 · 已寄回'],
  [{ status: 'COMPLETED', ...TO_RETURN, receiptStatus: null, paymentMethod: 'MONTHLY' }, '', '登记回单'],
  [{ status: 'CANCELLED', ...PAID }, '', ''],
])('for %j, offers the shipper "%s" and the driver "%s"', (waybill, merchant, driver) => {
  const texts = (role: 'merchant' | 'driver') => cardActions(waybill, role).map(({ text }) => text.replace(' · ', '·'))
  expect(texts('merchant').join(' ')).toBe(merchant)
  expect(texts('driver').join(' ')).toBe(driver.replace(' · ', '·'))
})
