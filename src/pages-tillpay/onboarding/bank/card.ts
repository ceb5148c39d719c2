import type { BankCardInput, BankCardRecognition } from '@/api/tillpay-cards'
import type { Id } from '@/core/format/id'
import { isRequired, type ValidationRules } from '@/core/form/validators'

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
  /** What the back end knows of this number. */
  known: null as BankCardRecognition | null,
  bankName: '',
  /** The user has not chosen the bank: the card has named it. */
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

/** Another number is another card: what is known of the last one, and where its bank is, does not hold for it. */
export function withNumber(form: CardForm, cardNo: string): Partial<CardForm> {
  const bank = form.isNamedByCard ? { bankName: '', isNamedByCard: false } : {}
  return { cardNo, known: null, ...NO_PLACE, ...bank }
}

/** 中国工商银行股份有限公司 is 工商银行; only 中国银行 would be any bank without its first word. */
export function isSameBank(name: string, other: string | null | undefined): boolean {
  const [one, two] = [name, other ?? ''].map((text) =>
    text.replace(/\s|股份有限公司|有限公司/g, '').replace(/中国(?!银行)/g, ''),
  )
  return one!.includes(two!) || two!.includes(one!)
}

/** What the back end is sent: of the bank's place only what the form has shown. */
export function cardFrom(form: CardForm): BankCardInput {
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
