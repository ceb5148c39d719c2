import type { Id } from '@/core/id'
import { get, post } from '@/core/request'

// The farmer payment service 禾田付: how its users register, and what a farmer sees first. Amounts are in fen.

export type TillpayRole = 'FARMER' | 'BROKER'

/** Where a user stands in the service. */
export interface TillpayStatus {
  roleType?: TillpayRole
  /** "NONE" or empty: not registered yet. */
  roleStatus?: string
  /** 1: registered. */
  registerStatus?: number
  /** A step of `tillpayNextRoute`. */
  nextStep?: string
  realName?: string
  phone?: string
  phoneMasked?: string
  idCardMasked?: string
  email?: string
  /** 1: the face was verified. */
  authStatus?: number
  /** 1: a card is bound. */
  bindCardStatus?: number
  /** 1 invited, 2 signed, 3 ended, 4 refused. */
  signStatus?: number
  merchantName?: string
  /** 0.015 is 1.5 %. */
  commissionRate?: number
  /** In years. */
  agreementPeriod?: number
}

export interface TillpayRegistration {
  realName: string
  idCard: string
  email?: string
}

/** What the app that verifies the face is told. */
export interface FaceContext {
  partnerUserId: string
  localMockEnabled?: boolean
  faceEnvVersion?: string
  name?: string
  idCard?: string
}

/** A bound card, with its full numbers. */
export interface BankCardDetail {
  partnerCardId: Id
  cardNo?: string
}

/** On both homes, the farmer's and the broker's. */
export interface TillpayHomeSummary {
  realName?: string
  authStatus?: number
  unreadMessageCount?: number
  latestMessageTitle?: string
  latestMessageTime?: string
  recentOrders?: TillpayOrder[]
}

export interface FarmerHomeSummary extends TillpayHomeSummary {
  phoneMasked?: string
  bindCardStatus?: number
  pendingOrderCount?: number
  totalTradeAmount?: number
}

/** A broker's purchase from a farmer. */
export interface TillpayOrder {
  id: Id
}

export function fetchTillpayStatus(): Promise<TillpayStatus | null> {
  return get('app/tillpay/status', {}, { showError: false })
}

/** As a farmer. */
export function registerTillpay(registration: TillpayRegistration): Promise<TillpayStatus | null> {
  return post('app/tillpay/register', registration, { loading: '正在注册' })
}

export function registerBroker(registration: TillpayRegistration): Promise<TillpayStatus | null> {
  return post('app/tillpay/broker/register', registration, { loading: '正在注册' })
}

export function fetchFaceContext(): Promise<FaceContext | null> {
  return get('app/tillpay/face/context', {}, { showError: false })
}

export function fetchBankCardDetail(partnerCardId: Id): Promise<BankCardDetail | null> {
  return get(`app/tillpay/bank/cards/${encodeURIComponent(partnerCardId)}/detail`)
}

export function fetchTillpayHome(): Promise<FarmerHomeSummary | null> {
  return get('app/tillpay/home')
}
