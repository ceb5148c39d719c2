/*
 * Checks `loginError` with a table of forms for both tabs, where '' means that the form can be
 * sent. Fields that a row leaves out count as empty.
 */
import { expect, it } from 'vitest'
import { loginError } from './sign-in'

const phone = '13800000001'
const account = phone

// Lengths 4 and 5, and 30 and 31, lie on either side of the two limits. In the last row the SMS
// fields are complete, which must not help the password tab.
it.each([
  { tab: 'sms', form: { phone, smsCode: '123456' }, error: '' },
  { tab: 'sms', form: { phone }, error: '请填写手机号与验证码' },
  { tab: 'sms', form: { phone: '1380000000', smsCode: '123456' }, error: '请填写手机号与验证码' },
  { tab: 'password', form: { account, password: 'x'.repeat(5) }, error: '' },
  { tab: 'password', form: { account, password: 'x'.repeat(30) }, error: '' },
  { tab: 'password', form: { account, password: 'x'.repeat(4) }, error: '密码不能少于 5 位' },
  { tab: 'password', form: { account, password: 'x'.repeat(31) }, error: '密码不能超过 30 位' },
  { tab: 'password', form: { account: ' ', password: 'x'.repeat(5) }, error: '请填写账号与密码' },
  { tab: 'password', form: { phone, smsCode: '123456', account }, error: '请填写账号与密码' },
] as const)('checks the tab $tab with $form: "$error"', ({ tab, form, error }) => {
  expect(loginError(tab, { phone: '', smsCode: '', account: '', password: '', ...form })).toBe(error)
})
