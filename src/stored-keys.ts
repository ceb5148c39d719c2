import type { FaceVerificationReturn } from '@/app-events'

type Id = string | number

/** What the phone keeps of its user and forgets when he signs out: `store/user` lists it. */
export interface UserValues {
  // the session: core/session, store/user
  token: string
  userInfo: object
  roles: string[]
  perms: string[]
  /** Replaces the deployment's client identifier. */
  clientId: string
  /** While it holds a value, the launch asks for no profile. */
  devToken: string
  onboardingStatus: string
  [avatar: `myAvatarUrl:${string}`]: string
  /** Whose all this is, also after his session has expired. */
  lastUserId: string

  // the way back after signing in: core/session, utils/scan
  loginRedirect: string
  loginNav: { back: string; land: string; ts: number }
  /** A scanned code that waits for a sign-in. */
  pendingScanRaw: string

  // the companies that the user acts for: store/org
  orgId: string
  /** The one that he has turned to, also after his session has expired. */
  lastOrgId: string
  orgs: object[]
  isOwner: boolean
  /** All that he belongs to: store/own-companies. */
  companies: object[]

  // a payment under way in another app: order detail
  appPendingPayCharge: { chargeNo: string; orderId: Id }

  /** Drafts that are published by now, and perhaps not deleted yet: publish forms. */
  publishedDrafts: Id[]
  /** Drafts that went out to be published and got no answer, the latest first: publish forms. */
  draftAttempts: { id: Id; attempt: object }[]

  // auctions, the latest first: their page
  auctionBidders: { id: Id; tenantCode: string }[]

  // transport: store/logistics, waybill lists
  logistics_role: 'merchant' | 'driver' | 'admin'
  logistics_driver_type: string
  logistics_identity: object
  logistics_common_addr: { origin: object | null; dest: object | null }
  logistics_merchant_tab: string
  logistics_driver_tab: string

  // warehousing: logistics tab bar, inbound form
  warehouse_role: string
  /** Jin in a package, as last entered for the unit. */
  [ratio: `wh_ratio_${string}`]: number

  /** Of earlier versions; now the phone's key store has them. */
  invoice_titles: object[]

  // the farmer payment service
  tpySelectedRole: 'FARMER' | 'BROKER'
  /** A face verification's result, until it is confirmed. */
  tpyFaceCallback: FaceVerificationReturn
}

/** Every key of the phone's storage with what lies under it. Types only, so that any folder may import it. */
export interface StoredValues extends UserValues {
  dataEpoch: number
  /** In ms, of all that has a copy in a database: platform/lasting. */
  lastingChange: number
  /** When the last code for a registration went out: registration page. */
  registerCodeSentAt: number

  // by user: each finds his own again
  /** By what is published, quoted or ordered. */
  publishTenantLast: Record<string, { tenantCode: string; userId: string; at: number }>
  /** Typed and not sent: core/form-draft. `form` is the page's address and the names of the fields. */
  formDrafts: {
    user: string
    company: string
    form: string
    /** How many pages stood below it, itself included. */
    depth: number
    fields?: object
    along?: unknown
    attempt?: object
    at: number
  }[]
  /** Scans that could not be sent, oldest first. Old ones lack who has made them, and the key that counts them once. */
  warehouse_scan_pending: { code: string; at: number; userId?: string; company?: string; key?: string }[]
  /** By user, form and role. Forms with card numbers are kept in the phone's key store instead. */
  [draft: `tpyDraft:${string}`]: object

  // look and updates of the app: store/app, the tab bar, utils/app-update
  appThemeIndex: number
  appTabbarConfig: object
  'appUpdate.lastCheck': number
  'appUpdate.lastCheckedVersion': number
  /** When each version was last offered. */
  'appUpdate.prompted': Record<number, number>

  // the market: region picker, find board, listing detail, received quotes and bids
  /** Lists of regions by their parent's id. */
  fyw_region_cache_v1: { ts: number; data: Record<string, object[]> }
  'fyw:find-board:view-mode': 'table' | 'image'
  /** Names the phone in visitor counts while nobody is signed in. */
  visitDeviceKey: string
  quoteViewMode: 'card' | 'list'
  bidViewMode: 'card' | 'list'
}

export type StoredKey = keyof StoredValues
