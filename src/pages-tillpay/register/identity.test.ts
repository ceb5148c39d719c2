/*
 * Checks the rules for the name, the card number and the email address, and the body that is sent.
 * TYPED contains outer spaces and a small x, and must pass as it stands.
 */
import { expect, it } from 'vitest'
import { validate } from '@/core/form/validators'
import { IDENTITY_RULES, registrationBody } from './identity'

const TYPED = { realName: ' 石秀英 ', idCard: ' 13060919750101131x', email: '' }

it.each([
  { error: '', given: {} },
  { error: '请输入真实姓名', given: { realName: ' ', idCard: '' } },
  { error: '身份证号格式不正确', given: { idCard: '130609750101131' } },
  { error: '身份证号格式不正确', given: { idCard: '1306091975010113X1' } },
  { error: '邮箱格式不正确', given: { email: '  ' } },
  { error: '邮箱格式不正确', given: { email: 'shi@farm' } },
  { error: '邮箱格式不正确', given: { email: 'shi@farm@example.com' } },
  { error: '', given: { email: ' shi@farm.example.com ' } },
])('shows "$error" for $given', ({ error, given }) => {
  expect(validate({ ...TYPED, ...given }, IDENTITY_RULES).message).toBe(error)
})

it('sends the identity in the format of the card, and leaves out an empty email address', () => {
  // Unlike toEqual, toStrictEqual tells an undefined key from a missing one, so email must be
  // present here.
  expect(registrationBody(TYPED)).toStrictEqual({ realName: '石秀英', idCard: '13060919750101131X', email: undefined })
})
