import type { RoutePath } from '@/routes'

type Id = string | number

/** Everything that is told app-wide, with what comes along. Types only, so that any folder may import it. */
export interface AppEvents {
  /** A sign-in, a change of rights, or the end of a session. */
  'fyw:auth:change': { isLogin: boolean }
  /** The back end no longer knows the session. */
  'fyw:auth:expired': undefined
  /** The mine tab is on screen again: its widgets count anew. */
  'fyw:mine:show': undefined
  /** This page will probably be opened next. */
  'fyw:page:likely': RoutePath
  'tpy-face-callback': FaceVerificationReturn

  // what a page that was opened from a form hands back to it
  /** `chan` names the field that asked. */
  'address:picked': { chan: string; usage: number; address: object }
  /** An `index` of -1 adds the certificate. */
  'product-cert:saved': { index: number; row: object }
  'product-desc:saved': { blocks: object[] }
  'my-product:picked': PickedProduct
}

/** The result that another app handed back after a face verification. */
export interface FaceVerificationReturn {
  partnerUserId: string
  verifyResult?: unknown
  extra?: unknown
  res: object
}

/** One of the user's own products, to fill a form with. What is missing reads "". */
export interface PickedProduct {
  productId: Id
  tenantCode: string
  categoryId: Id | null
  categoryName: string
  productName: string
  grade: string
  packageSpec: string
  specText: string
  originText: string
  remark: string
  unitName: string
  baseUnitRatio: number | string
  quantity: number | string
  startPrice: number | string
  cover: string
  status: string | number
}
