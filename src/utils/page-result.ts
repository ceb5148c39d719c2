import { inject, onMounted, onScopeDispose } from 'vue'
import type { Id } from '@/core/format/id'
import { emit, off, on } from '@/platform/events'
import { type OpenPage, pageStack } from '@/platform/pages'
import { pageFrameKey } from '@/platform/pages/frame'

/** The results that pages return to the form that has opened them. */
export interface PageResults {
  /** `chan` names the field that the address is for. */
  address: { chan: string; usage: number; address: object }
  /** The certificate at `index` is replaced. -1 adds a new one. */
  certificate: { index: number; row: object }
  description: { blocks: object[] }
  product: PickedProduct
}

/** One of the user's own products, to fill a form with. Missing texts and numbers are ''. */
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

/**
 * A result that no form has taken yet. After a reload of the app, a form below the current page is only set up when the
 * user comes back to it. It takes the result then.
 */
let pendingResult: { name: keyof PageResults; result: unknown; form?: OpenPage } | undefined

/** Returns a result to the form that has opened this page. Call this before the page closes. */
export function returnPageResult<Name extends keyof PageResults>(name: Name, result: PageResults[Name]): void {
  pendingResult = { name, result, form: pageStack().at(-2) }
  emit('form:handed-back')
}

/**
 * Call this in the setup of a form, to get the results of pages that the form opens. `take` returns false if the result
 * is for another field. If the same form is open twice, the one right below the page gets the result.
 */
export function onPageResult<Name extends keyof PageResults>(
  name: Name,
  take: (result: PageResults[Name]) => unknown,
): void {
  const form = inject(pageFrameKey)

  function takePending() {
    if (pendingResult?.name !== name || pendingResult.form !== form) return
    const { result } = pendingResult
    if (take(result as PageResults[Name]) !== false) pendingResult = undefined
  }
  on('form:handed-back', takePending)
  onMounted(takePending)
  onScopeDispose(() => off('form:handed-back', takePending))
}
