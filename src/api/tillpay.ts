import type { Page, Paging } from '@/core/data/use-paged-list'
import type { Id } from '@/core/format/id'
import type { Errand } from '@/core/request/errand'
import { get, post } from '@/core/request/request'
import { getList, getPage } from './lists'
import { withNumbers } from './numbers'
import type { TillpayOrder } from './tillpay-orders'

// The farmer payment service 禾田付: its users, and the money of farmers. Amounts are in fen.

export type TillpayRole = 'FARMER' | 'BROKER'

/** The status of a user in the service. Each step of the registration also returns it. */
export interface TillpayStatus {
  roleType?: TillpayRole | null
  /**
   * "NONE" or empty: not registered yet. Later "CARD_PENDING", "QUALIFICATION_PENDING" and others, and finally
   * "ACTIVE".
   */
  roleStatus?: string | null
  /** 1: registered, 0: not registered, even if there is a `roleStatus`. */
  registerStatus?: number | null
  /** The next step of the registration, for `tillpayNextRoute`. */
  nextStep?: string | null
  realName?: string | null
  phone?: string | null
  phoneMasked?: string | null
  idCardMasked?: string | null
  email?: string | null
  /** 1: the user's face was verified. */
  authStatus?: number | null
  /** 1: the user has added a bank card. */
  bindCardStatus?: number | null
  /** The contract between a broker and the company they buy for. 1: invited, 2: signed, 3: ended, 4: refused. */
  signStatus?: number | null
  /** The company that the broker buys for. */
  merchantName?: string | null
  /** The broker's commission: 0.015 means 1.5 %. */
  commissionRate?: number | null
  /** How long the contract lasts, in years. */
  agreementPeriod?: number | null
}

export const TILLPAY_NUMBERS = {
  orderStatus: true,
  payStatus: true,
  invoiceStatus: true,
  recordMethod: true,
  totalAmount: true,
  firstUnitPrice: true,
  quantity: true,
  unitPrice: true,
  amount: true,
  fileSize: true,
  registerStatus: true,
  authStatus: true,
  bindCardStatus: true,
  signStatus: true,
  commissionRate: true,
  agreementPeriod: true,
  pendingOrderCount: true,
  totalTradeAmount: true,
  unreadMessageCount: true,
  tradeAmount: true,
  receivedAmount: true,
  totalWeight: true,
  partnerCount: true,
  orderCount: true,
  syncStatus: true,
  certType: true,
  landArea: true,
  landType: true,
  yieldPerMu: true,
  outputPerMu: true,
  pendingSubmitCount: true,
  pendingConfirmCount: true,
  pendingSettleCount: true,
  availableBalance: true,
  frozenBalance: true,
  flowType: true,
  direction: true,
  balance: true,
}

export function fetchTillpayStatus(): Promise<TillpayStatus | null> {
  return withNumbers(get('app/tillpay/status', {}, { showError: false }), TILLPAY_NUMBERS)
}

// ---- registering

export interface TillpayRegistration {
  realName: string
  idCard: string
  email?: string
}

/** Registers the user as a farmer. */
export function registerTillpay(registration: TillpayRegistration, errand: Errand): Promise<TillpayStatus | null> {
  return withNumbers(post('app/tillpay/register', registration, { loading: '正在注册', errand }), TILLPAY_NUMBERS)
}

export function registerBroker(registration: TillpayRegistration, errand: Errand): Promise<TillpayStatus | null> {
  return withNumbers(
    post('app/tillpay/broker/register', registration, { loading: '正在注册', errand }),
    TILLPAY_NUMBERS,
  )
}

/** The data for the face verification, which takes place in another app. */
export interface FaceContext {
  partnerUserId: string
  /** For tests: the face is accepted without the other app. */
  localMockEnabled?: boolean | null
  faceEnvVersion?: string | null
  name?: string | null
  idCard?: string | null
}

export function fetchFaceContext(): Promise<FaceContext | null> {
  return get('app/tillpay/face/context', {}, { showError: false })
}

/** The result of a face verification: the `res` of a `FaceVerificationReturn`. */
export interface FaceResult {
  code?: string
  msg?: string
  verifyResult?: string
  sim?: string
  errMsg?: string
  isVerifyIntention?: string
  requestId?: string
  randomStr?: string
  sign?: string
}

export function submitFaceResult(
  { randomStr, sign, ...result }: FaceResult,
  errand: Errand,
): Promise<TillpayStatus | null> {
  const body = { ...result, platformRandomStr: randomStr, platformSign: sign }
  return withNumbers(post('app/tillpay/face/result', body, { loading: '正在确认认证结果', errand }), TILLPAY_NUMBERS)
}

// ---- home pages, and the money of farmers

/** The data on the home pages of both farmers and brokers. */
export interface TillpayHomeSummary {
  realName?: string | null
  authStatus?: number | null
  unreadMessageCount?: number | null
  latestMessageTitle?: string | null
  latestMessageTime?: string | null
  recentOrders?: TillpayOrder[] | null
}

export interface FarmerHomeSummary extends TillpayHomeSummary {
  phoneMasked?: string | null
  bindCardStatus?: number | null
  pendingOrderCount?: number | null
  totalTradeAmount?: number | null
}

export function fetchTillpayHome(): Promise<FarmerHomeSummary | null> {
  return withNumbers(get('app/tillpay/home'), TILLPAY_NUMBERS)
}

/** The QR code that a broker scans to buy from this farmer. */
export function fetchFarmerQr(): Promise<{ content?: string | null } | null> {
  return get('app/tillpay/farmer/qr')
}

export interface FarmerAccountSummary {
  tradeAmount?: number | null
  receivedAmount?: number | null
  /** In kilograms. */
  totalWeight?: number | null
  partnerCount?: number | null
}

export function fetchFarmerAccount(): Promise<FarmerAccountSummary | null> {
  return withNumbers(get('app/tillpay/account'), TILLPAY_NUMBERS)
}

/** A filter for payments. The times have the format "2026-12-31 04:30:00". */
export interface FlowQuery {
  startTime?: string
  endTime?: string
}

export interface FarmerFundFlow {
  id: Id
  flowTime?: string | null
  directionLabel?: string | null
  amount?: number | null
}

export function fetchFarmerFlowPage({ page, ...query }: Paging & FlowQuery): Promise<Page<FarmerFundFlow>> {
  return withNumbers(getPage('app/tillpay/account/flow/page', { pageNum: page, ...query }), TILLPAY_NUMBERS)
}

/** A company that has bought from the farmer. */
export interface PartnerCompany {
  merchantId: Id
  merchantName?: string | null
  orderCount?: number | null
  lastTradeTime?: string | null
  tradeAmount?: number | null
}

/** The company with the highest `tradeAmount` comes first. */
export function fetchFarmerPartners(): Promise<PartnerCompany[]> {
  return withNumbers(getList('app/tillpay/account/partners'), TILLPAY_NUMBERS)
}
