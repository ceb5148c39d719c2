import type { BankCardInput, BankCardRecognition } from '@/api/tillpay-cards'
import { isRequired, type ValidationRules } from '@/core/form/validators'
import type { Id } from '@/core/format/id'

const NO_PLACE = {
  province: '',
  city: '',
  district: '',
  provinceCodeId: null as Id | null,
  bankCityCode: '',
  branch: '',
  interbankNo: '',
}

export const NO_CARD = {
  cardNo: '',
  /** What the back end knows about this card number. null until it was looked up. */
  known: null as BankCardRecognition | null,
  bankName: '',
  /** Whether the bank was filled in from the card number, not chosen by the user. */
  isNamedByCard: false,
  ...NO_PLACE,
}

export type CardForm = typeof NO_CARD

export function isCardNumber(cardNo: string): boolean {
  return /^\d{16,19}$/.test(cardNo)
}

export function needsArea({ known }: Pick<CardForm, 'known'>): boolean {
  return Boolean(known) && known?.is62Prefix !== true
}

export const CARD_RULES: ValidationRules<CardForm> = {
  bankName: [{ test: isRequired, msg: '请选择银行名称' }],
  cardNo: [{ test: isCardNumber, msg: '请输入16至19位银行卡账号' }],
  district: [{ test: isRequired, msg: '请补充开户地区和支行', when: needsArea }],
}

/**
 * The values for a new card number. Everything that belonged to the previous card is cleared: its region, its branch,
 * and the bank unless the user has chosen it.
 */
export function patchForCardNo(form: CardForm, cardNo: string): Partial<CardForm> {
  const bank = form.isNamedByCard ? { bankName: '', isNamedByCard: false } : {}
  return { cardNo, known: null, ...NO_PLACE, ...bank }
}

/**
 * Compares the names of banks, without 中国 and the legal form: 中国工商银行股份有限公司 is 工商银行. Only 中国银行 keeps its
 * 中国, since 银行 alone would match any bank.
 */
export function isSameBank(name: string, other: string | null | undefined): boolean {
  const [one, two] = [name, other ?? ''].map((text) =>
    text.replace(/\s|股份有限公司|有限公司/g, '').replace(/中国(?!银行)/g, ''),
  )
  return one!.includes(two!) || two!.includes(one!)
}

/** The body of the request. Region and branch are only included if the form has asked for them. */
export function bankCardBody(form: CardForm): BankCardInput {
  const { cardNo, known, province, city, district, provinceCodeId, bankCityCode } = form
  const card = { cardNo, bankCode: known?.bankCode ?? '', bankName: form.bankName.trim() }
  if (!needsArea(form)) return card
  return {
    ...card,
    province,
    city,
    district,
    provinceCodeId: provinceCodeId ?? undefined,
    bankCityCode: bankCityCode || undefined,
    branch: form.branch.trim() || undefined,
    interbankNo: form.interbankNo.trim() || undefined,
  }
}
