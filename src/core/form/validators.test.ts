/*
 * Runs the field checks against values they accept and refuse, then `validate` over a small form
 * with linked fields. The SMS policy is replaced by one object that the tests share and change, so
 * a new code length stays in force for the tests after it.
 */
import { describe, expect, it, vi } from 'vitest'
import * as validators from './validators'

/**
 * `vi.mock` is moved above the imports, so the object its factory uses has to be created there
 * too. A plain `const` would not be initialised yet when the factory runs.
 */
const policy = vi.hoisted(() => ({ codeLength: 6 }))
vi.mock('@/core/form/sms-policy', () => ({ smsPolicy: policy }))

const { isRequired, lenBetween, validate } = validators

it.each([
  ['isRequired', ['a', 0], ['  ', null, undefined]],
  ['isPhone', ['13812345678', ' 19912345678 ', 13812345678], ['12812345678', '1381234567', '138123456789', 0, null]],
  ['isIdCard', ['11010519491231002X', '11010519491231002x', '110105491231002'], ['1101054912310021', 'x', '']],
  ['isUscc', ['91350100M000100Y43'], ['91350100m000100y43', '91350100M000100I43', '9135010OM000100Y43', '9135010']],
  ['isPositive', ['0.1', 2], ['0', '-1', '', '面议', null]],
  ['isPositiveInt', ['1', 20], ['0', '01', '+1', '1.0', '']],
  ['isAmount', ['0.01', '007.5', 12], ['0', '0.00', '1.234', '-1', '1.', '.5', '']],
  ['isName', ['张三（测试）·A-1', '丰 屿 (湾)'], ['张三，李四', 'a/b', '一'.repeat(31), '']],
] as const)('%s', (name, good, bad) => {
  for (const value of good) expect(validators[name](value), String(value)).toBe(true)
  for (const value of bad) expect(validators[name](value), String(value)).toBe(false)
})

it('expects SMS codes of the length that the policy has now', () => {
  expect(['123456', '1234', '12345a'].map(validators.isSmsCode)).toEqual([true, false, false])
  // `isSmsCode` reads the length on each call, so this takes effect without a new import: "1234"
  // turns from refused to accepted.
  policy.codeLength = 4
  expect(['123456', '1234'].map(validators.isSmsCode)).toEqual([false, true])
})

it('counts the characters without the blanks around them', () => {
  expect([' ab ', '四个汉字', 'a', '12345', null].map(lenBetween(2, 4))).toEqual([true, true, false, false, false])
})

describe('validate', () => {
  // The second `name` rule has no `msg`, which leads to the default 填写有误. It also compares two
  // fields through the `form` argument.
  const rules: validators.ValidationRules<{ name: string; kind: string; stall: string }> = {
    name: [{ test: isRequired, msg: '请填写姓名' }, { test: (name, form) => name !== form.kind }],
    kind: [],
    stall: [{ test: isRequired, msg: '请选择档口', when: (form) => form.kind === '市场内' }],
  }

  // In the first row both `name` and `stall` fail, and `name` is reported because its rules come
  // first. In the last row `when` switches the `stall` rule off.
  it.each([
    [{ name: '', kind: '市场内', stall: '' }, '请填写姓名', 'name'],
    [{ name: '张三', kind: '张三', stall: '' }, '填写有误', 'name'],
    [{ name: '张三', kind: '市场内', stall: '' }, '请选择档口', 'stall'],
    [{ name: '张三', kind: '门店', stall: '' }, '', ''],
  ])('checks %j: "%s"', (form, message, field) => {
    expect(validate(form, rules)).toEqual({ ok: !message, message, field })
  })

  it('counts a test that throws as failed', () => {
    // Calling `trim` on null throws, which `passes` turns into false.
    const test = (name: string | null) => name!.trim() !== ''
    expect(validate({ name: null }, { name: [{ test, msg: '请填写姓名' }] }).message).toBe('请填写姓名')
  })
})
