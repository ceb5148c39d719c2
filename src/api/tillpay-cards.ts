import type { Id } from '@/core/format/id'
import type { Errand } from '@/core/request/errand'
import { get, post, put } from '@/core/request/request'
import { getList } from './lists'
import { withNumbers } from './numbers'
import { type TillpayStatus, TILLPAY_NUMBERS } from './tillpay'

// Bank cards in the farmer payment service. Users receive their money on them.

/** A bank card in a list. Its number may be masked. */
export interface BankCardItem {
  partnerCardId: Id
  bankName?: string | null
  cardNo?: string | null
  branch?: string | null
}

/** A bank card with its complete number, and the data of its owner. */
export interface BankCardDetail extends BankCardItem {
  /** The number of the request that added the card. Users see it as 业务请求号. */
  cardCode?: string | null
  cardHolderName?: string | null
  province?: string | null
  city?: string | null
  district?: string | null
  /** The phone number that the bank has for this card. The app doesn't ask for it. */
  bankPhone?: string | null
  idCard?: string | null
}

/** Payments go to the first card. */
export function listBankCards(): Promise<BankCardItem[]> {
  return getList('app/tillpay/bank/cards')
}

export function fetchBankCardDetail(partnerCardId: Id): Promise<BankCardDetail | null> {
  return get(`app/tillpay/bank/cards/${encodeURIComponent(partnerCardId)}/detail`)
}

export interface BankCardRecognition {
  /** Empty: the bank was not recognized. */
  bankCode?: string | null
  bankName?: string | null
  /** true: the number begins with 62, so the user doesn't have to choose the region of the bank. */
  is62Prefix?: boolean | null
}

/**
 * Finds out the bank of a card. `cardNo` contains digits only. Shows no loading mask, because that would block the tap
 * with which the user leaves the field.
 */
export function recognizeBankCard(cardNo: string): Promise<BankCardRecognition | null> {
  return post('app/tillpay/bank/recognize', { cardNo }, { readOnly: true })
}

/** A new card. Leave out empty fields. */
export interface BankCardInput {
  cardNo: string
  bankCode: string
  bankName: string
  bankPhone?: string
  province?: string
  city?: string
  district?: string
  /** The `id` of the district. Not a code of the province, despite the name. */
  provinceCodeId?: Id
  bankCityCode?: string
  branch?: string
  interbankNo?: string
}

export function addBankCard(card: BankCardInput, errand: Errand): Promise<TillpayStatus | null> {
  return withNumbers(post('app/tillpay/bank/cards', card, { loading: '正在绑卡', errand }), TILLPAY_NUMBERS)
}

export function replaceBankCard(partnerCardId: Id, card: BankCardInput, errand: Errand): Promise<unknown> {
  return put(`app/tillpay/bank/cards/${encodeURIComponent(partnerCardId)}`, card, { loading: '正在换卡', errand })
}

// ---- the region of a bank

/** A province or city. */
export interface BankArea {
  code: string
  name: string
}

export interface BankDistrict {
  id: Id
  name: string
  bankCityCode?: string | null
}

export function listBankProvinces(): Promise<BankArea[]> {
  return getList('app/tillpay/bank/provinces')
}

export function listBankCities(provinceCode: string): Promise<BankArea[]> {
  return getList('app/tillpay/bank/cities', { provinceCode })
}

export function listBankDistricts(cityCode: string): Promise<BankDistrict[]> {
  return getList('app/tillpay/bank/districts', { cityCode })
}
