import { expect, it } from 'vitest'
import { faultOfNewPassword } from './new-password'

it.each([
  { length: 0, fault: '请输入新密码' },
  { length: 7, fault: '密码长度需 8~20 位' },
  { length: 8, fault: '' },
  { length: 20, fault: '' },
  { length: 21, fault: '密码长度需 8~20 位' },
])('checks a password of $length characters: "$fault"', ({ length, fault }) => {
  const password = 'x'.repeat(length)
  expect(faultOfNewPassword(password, password)).toBe(fault)
})

it('has to be typed twice', () => {
  expect(faultOfNewPassword('abcd5678', 'abcd5679')).toBe('两次输入的密码不一致')
})
