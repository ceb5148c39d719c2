/*
 * Checks the rules behind the bank card form: comparing bank names, building the request and
 * clearing values when the number changes. The cases start from one filled-in form and change
 * single values of it.
 */
import { expect, it } from 'vitest'
import { bankCardBody, type CardForm, isSameBank, NO_CARD, patchForCardNo } from './card'

it.each([
  { name: '中国工商银行股份有限公司', other: '工商银行', same: true },
  { name: '工商 银行', other: '中国工商银行', same: true },
  { name: '中国银行', other: '中国银行股份有限公司', same: true },
  { name: '中国银行', other: '中国工商银行', same: false },
  { name: '丰屿湾农商银行', other: '冀中惠民银行', same: false },
  { name: '丰屿湾农商银行', other: null, same: true },
])('compares the banks $name and $other: $same', ({ name, other, same }) => {
  // A missing name matches any bank, since it's compared as '' and each text contains ''.
  expect(isSameBank(name, other)).toBe(same)
})

/**
 * `known` is set and has no `is62Prefix`, so this card needs a region.
 */
const TYPED: CardForm = {
  cardNo: '9550880000000000131',
  known: { bankCode: 'FYW0', bankName: '丰屿湾农商银行' },
  bankName: '丰屿湾农商银行',
  isNamedByCard: true,
  province: '河北省',
  city: '保定市',
  district: '徐水区',
  provinceCodeId: 7,
  bankCityCode: '1306',
  branch: ' 徐水支行 ',
  interbankNo: '',
}

it('sends the region of a bank only for cards that need it', () => {
  const card = { cardNo: TYPED.cardNo, bankCode: 'FYW0', bankName: '丰屿湾农商银行' }
  const area = { province: '河北省', city: '保定市', district: '徐水区', provinceCodeId: 7, bankCityCode: '1306' }
  // `toStrictEqual` also compares keys that hold undefined: the empty `interbankNo` becomes
  // undefined, while the short body has no such keys at all.
  expect(bankCardBody(TYPED)).toStrictEqual({ ...card, ...area, branch: '徐水支行', interbankNo: undefined })
  expect(bankCardBody({ ...TYPED, known: { bankCode: 'FYW0', is62Prefix: true } })).toStrictEqual(card)
})

it('clears bank and region when the number changes, but not a bank that the user has chosen', () => {
  expect({ ...TYPED, ...patchForCardNo(TYPED, '1') }).toEqual({ ...NO_CARD, cardNo: '1' })
  const chosen = { ...TYPED, isNamedByCard: false }
  // `isNamedByCard` false means that the user chose the bank, so only the region and the
  // recognition are cleared.
  expect({ ...chosen, ...patchForCardNo(chosen, '1') }).toMatchObject({
    bankName: TYPED.bankName,
    known: null,
    city: '',
  })
})
