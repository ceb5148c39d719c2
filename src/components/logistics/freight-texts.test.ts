/*
 * Checks that the hint and the question before confirming a delivery describe the same payment
 * method consistently, with the amount grouped as ￥1,234.50. Without a method, the hint says that
 * none was chosen.
 */
import { expect, it } from 'vitest'
import { confirmHint, receivedQuestion } from './freight-texts'

it.each([
  ['OFFLINE', '线下现结运费 ￥1,234.50 已当面结清', '本单已线下现结 ￥1,234.50（取货时已当面结清）'],
  ['MONTHLY', '本单运费 ￥1,234.50 计入企业月结账单', '本单运费 ￥1,234.50 已计入企业月结账单'],
  ['ONLINE', '线上预付运费 ￥1,234.50 将划拨给司机', '运单即完结'],
  [null, '本单尚未选择支付方式', '运单即完结'],
])('says what happens to the freight with the payment method %s', (paymentMethod, hint, question) => {
  const waybill = { paymentMethod, freight: 1234.5 }
  expect(confirmHint(waybill)).toContain(hint)
  expect(receivedQuestion(waybill)).toContain(question)
})
