/*
 * Checks the label and the button text for what a message refers to.
 */
import { expect, it } from 'vitest'
import { businessAction, businessLabel } from './business-texts'

// Types match in any case. A booking event overrides the label of its type, and unknown or missing
// types get the general texts.
it.each([
  { message: { businessType: 'TRADE_PURCHASE' }, label: '采购需求', action: '查看采购单' },
  { message: { businessType: 'shop_order' }, label: '交易订单', action: '查看订单' },
  { message: { businessType: 'QUALITY', eventCode: 'quality.booking.created' }, label: '预约单', action: '查看预约' },
  { message: { businessType: 'QUALITY', eventCode: 'quality.test.finished' }, label: '质量业务', action: '去质量作业' },
  { message: { businessType: 'FINANCE' }, label: '业务单号', action: '查看详情' },
  { message: {}, label: '业务单号', action: '查看详情' },
])('labels the reference in $message "$label"', ({ message, label, action }) => {
  expect([businessLabel(message), businessAction(message)]).toEqual([label, action])
})
