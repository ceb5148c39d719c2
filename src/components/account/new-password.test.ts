import { expect, it } from 'vitest'
import { newPasswordError } from './new-password'

it.each([
  { length: 0, error: '请输入新密码' },
  { length: 7, error: '密码长度需 8~20 位' },
  { length: 8, error: '' },
  { length: 20, error: '' },
  { length: 21, error: '密码长度需 8~20 位' },
])('checks a password of $length characters: "$error"', ({ length, error }) => {
  const password = 'x'.repeat(length)
  expect(newPasswordError(password, password)).toBe(error)
})

it('refuses two different passwords', () => {
  expect(newPasswordError('abcd5678', 'abcd5679')).toBe('两次输入的密码不一致')
})
