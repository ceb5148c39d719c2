import { expect, it } from 'vitest'
import { faultOfLogin } from './sign-in'

const phone = '13800000001'
const account = phone

it.each([
  { tab: 'sms', form: { phone, smsCode: '123456' }, fault: '' },
  { tab: 'sms', form: { phone }, fault: '请填写手机号与验证码' },
  { tab: 'sms', form: { phone: '1380000000', smsCode: '123456' }, fault: '请填写手机号与验证码' },
  { tab: 'password', form: { account, password: 'x'.repeat(5) }, fault: '' },
  { tab: 'password', form: { account, password: 'x'.repeat(30) }, fault: '' },
  { tab: 'password', form: { account, password: 'x'.repeat(4) }, fault: '密码不能少于 5 位' },
  { tab: 'password', form: { account, password: 'x'.repeat(31) }, fault: '密码不能超过 30 位' },
  { tab: 'password', form: { account: ' ', password: 'x'.repeat(5) }, fault: '请填写账号与密码' },
  { tab: 'password', form: { phone, smsCode: '123456', account }, fault: '请填写账号与密码' },
] as const)('checks the tab $tab with $form: "$fault"', ({ tab, form, fault }) => {
  expect(faultOfLogin(tab, { phone: '', smsCode: '', account: '', password: '', ...form })).toBe(fault)
})
