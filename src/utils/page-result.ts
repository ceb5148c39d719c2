import { inject, onMounted, onScopeDispose } from 'vue'
import type { Id } from '@/core/format/id'
import { emit, off, on } from '@/platform/events'
import { type OpenPage, pageStack } from '@/platform/pages'
import { pageFrameKey } from '@/platform/pages/frame'

/** What pages that were opened from a form hand back to it. */
export interface HandedBack {
  /** `chan` names the field that asked. */
  address: { chan: string; usage: number; address: object }
  /** An `index` of -1 adds the certificate. */
  certificate: { index: number; row: object }
  description: { blocks: object[] }
  product: PickedProduct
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

/** After a reload the form is not there yet: it is set up when its user comes back to it. */
let waiting: { name: keyof HandedBack; result: unknown; form?: OpenPage } | undefined

/** For the page that was opened, before it closes. */
export function handBack<Name extends keyof HandedBack>(name: Name, result: HandedBack[Name]): void {
  waiting = { name, result, form: pageStack().at(-2) }
  emit('form:handed-back')
}

/**
 * For the setup of a form: takes what such a page hands back, and answers false when that is for another field. The same
 * form may be open twice, and the result is for the one right below that page.
 */
export function onHandedBack<Name extends keyof HandedBack>(
  name: Name,
  take: (result: HandedBack[Name]) => unknown,
): void {
  const form = inject(pageFrameKey)

  function listen() {
    if (waiting?.name !== name || waiting.form !== form) return
    const { result } = waiting
    if (take(result as HandedBack[Name]) !== false) waiting = undefined
  }
  on('form:handed-back', listen)
  onMounted(listen)
  onScopeDispose(() => off('form:handed-back', listen))
}
