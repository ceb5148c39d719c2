/*
 * Lists the kinds of drafts with their labels and the form pages that open them.
 */
import type { DraftType } from '@/api/drafts'
import type { PageUrl } from '@/routes'

interface DraftKind {
  value: DraftType
  label: string
  /** The form that a draft of this kind opens in. */
  page: PageUrl
  /**
   * Tells apart the two kinds that share the auction form: `auction` and `tender`. The others have
   * a page of their own.
   */
  mode?: string
}

export const DRAFT_KINDS: readonly DraftKind[] = [
  { value: 'product', label: '商品', page: '/pages-trade/product/publish' },
  { value: 'purchase', label: '需求', page: '/pages-trade/purchase/publish' },
  { value: 'auction', label: '商品竞拍', page: '/pages-trade/auction/publish', mode: 'auction' },
  { value: 'tender', label: '需求竞拍', page: '/pages-trade/auction/publish', mode: 'tender' },
]
