import { expect, it } from 'vitest'
import { validate } from '@/core/form/validators'
import { IDENTITY_RULES, registrationFrom } from './identity'

const TYPED = { realName: ' 石秀英 ', idCard: ' 13060919750101131x', email: '' }

it.each([
  { fault: '', given: {} },
  { fault: '请输入真实姓名', given: { realName: ' ', idCard: '' } },
  { fault: '身份证号格式不正确', given: { idCard: '130609750101131' } },
  { fault: '身份证号格式不正确', given: { idCard: '1306091975010113X1' } },
  { fault: '邮箱格式不正确', given: { email: '  ' } },
  { fault: '邮箱格式不正确', given: { email: 'shi@farm' } },
  { fault: '邮箱格式不正确', given: { email: 'shi@farm@example.com' } },
  { fault: '', given: { email: ' shi@farm.example.com ' } },
])('shows "$fault" for $given', ({ fault, given }) => {
  expect(validate({ ...TYPED, ...given }, IDENTITY_RULES).message).toBe(fault)
})

it('sends the identity in the format of the card, and leaves out an empty email address', () => {
  expect(registrationFrom(TYPED)).toStrictEqual({ realName: '石秀英', idCard: '13060919750101131X', email: undefined })
})
