import type { FaceVerificationReturn } from '@/app-events'

type Id = string | number

/**
 * Values that belong to the user. They are removed when the user signs out, and some of them already when the session
 * expires: see `USER_KEYS` in `store/user`.
 */
export interface UserValues {
  // the session and the user's profile: core/session, store/user, store/avatar
  token: string
  userInfo: object
  roles: string[]
  perms: string[]
  /** Sent in the header `clientid`, instead of the client id in the app's settings. */
  clientId: string
  /** For developers: while this is set, the app starts without loading the user's profile. */
  devToken: string
  onboardingStatus: string
  [avatar: `myAvatarUrl:${string}`]: string
  /** The user that all this data belongs to. Kept when the session expires. */
  lastUserId: string

  // the way back after signing in: core/session, utils/scan
  loginRedirect: string
  loginNav: { back: string; land: string; ts: number }
  /** A scanned code that waits for a sign-in. */
  pendingScanRaw: string

  // the companies that the user acts for: store/org
  orgId: string
  /** The company that the user last switched to. Kept when the session expires, for the next sign-in. */
  lastOrgId: string
  orgs: object[]
  isOwner: boolean
  /** All companies that the user belongs to: store/own-companies. */
  companies: object[]

  // a payment that the user is making in another app: order detail
  appPendingPayCharge: { chargeNo: string; orderId: Id }

  // Drafts that were published, but perhaps not deleted yet: pages-trade/published-drafts
  publishedDrafts: Id[]
  publishedKeys: string[]
  /** Written by earlier versions: unanswered attempts to publish a draft. */
  draftAttempts: { id: Id; attempt: object }[]

  // the company that the user bids for, by auction, latest first: auction detail
  auctionBidders: { id: Id; tenantCode: string }[]

  // transport: store/logistics, waybill lists
  logistics_role: 'merchant' | 'driver' | 'admin'
  logistics_driver_type: string
  logistics_identity: object
  /** Written by earlier versions. The address page moves these addresses into the address book. */
  logistics_common_addr: { origin: object | null; dest: object | null }
  logistics_merchant_tab: string
  logistics_driver_tab: string

  // warehousing: logistics tab bar, inbound form
  warehouse_role: string
  /** The weight of one package in 斤, as last entered for this unit. */
  [ratio: `wh_ratio_${string}`]: number

  /** Written by earlier versions. Now the phone's key store holds the invoice titles. */
  invoice_titles: object[]

  // the farmer payment service
  tpySelectedRole: 'FARMER' | 'BROKER'
  /** The result of a face verification, until the back end has received it. */
  tpyFaceCallback: FaceVerificationReturn
}

/** Every key of the phone's storage, with the type of its value. Types only, so that any folder may import it. */
export interface StoredValues extends UserValues {
  dataEpoch: number
  /** When a backed-up value was last changed, in ms. Tells whether the backup is newer: platform/storage-backup. */
  lastingChange: number
  /** When the last SMS code for a registration was sent, in ms: registration page. */
  registerCodeSentAt: number

  // values of all users who share this phone: each user only gets their own
  /** The company that was last chosen for each `PublishEntry`, by whichever user: store/publish-tenants. */
  publishTenantLast: Record<string, { tenantCode: string; userId: string; at: number }>
  /**
   * Unsent forms, see `StoredDraft` in core/form/form-draft. `form` is the page's address, the form's `draftKey` and
   * its field names.
   */
  formDrafts: {
    user: string
    company: string
    form: string
    /** The position of the form's page in the page stack, from 1. */
    depth: number
    fields?: object
    /** The id of the form's draft in the back end (草稿). Then `unsavedDrafts` holds what was not saved. */
    draftId?: Id
    /** Written by earlier versions, instead of `draftId`. */
    along?: Id | null
    attempt?: object
    at: number
  }[]
  /**
   * What was not saved to a draft in the back end (草稿): its newest content, and an unanswered attempt to publish it.
   * Newest first. For publish forms.
   */
  unsavedDrafts: { user: string; id: Id; payload?: object; attempt?: object; at: number }[]
  /**
   * Unsent scans of the warehouse, oldest first. Those of earlier versions lack the user, the company and the
   * idempotency key.
   */
  warehouse_scan_pending: { code: string; at: number; userId?: string; company?: string; key?: string }[]
  /**
   * Drafts of the farmer payment service, by user, form and role. Forms with card numbers use the phone's key store
   * instead.
   */
  [draft: `tpyDraft:${string}`]: object

  // look and updates of the app: store/app, the tab bar, utils/app-update
  appThemeIndex: number
  appTabbarConfig: object
  'appUpdate.lastCheck': number
  'appUpdate.lastCheckedVersion': number
  /** When each version was last offered, in ms. */
  'appUpdate.prompted': Record<number, number>

  // the market: region picker, find board, listing detail, received quotes and bids
  /** Lists of regions by their parent's id. */
  fyw_region_cache_v1: { ts: number; data: Record<string, object[]> }
  'fyw:find-board:view-mode': 'table' | 'image'
  /** Identifies the phone in visitor counts while nobody is signed in. */
  visitDeviceKey: string
  quoteViewMode: 'card' | 'list'
  bidViewMode: 'card' | 'list'
}

export type StoredKey = keyof StoredValues
