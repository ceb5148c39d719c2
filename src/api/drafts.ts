import type { Id } from '@/core/format/id'
import type { Errand } from '@/core/request/errand'
import { get, post, type RequestOptions } from '@/core/request/request'
import { getList } from './lists'

/** An unfinished publish form, stored by the back end. It is deleted after publishing, or by the user. */
export interface TradeDraft {
  draftId: Id
  bizType: DraftType
  title?: string | null
  summary?: string | null
  /** The form as JSON, with the current step and what pages-trade/saved-payload adds. */
  payload: string
  /** The company for which the user publishes the form. */
  publishTenantCode?: string | null
  updateTime?: string | null
}

export type DraftType = 'product' | 'purchase' | 'tender' | 'auction'

export function fetchLatestDraft(bizType: DraftType): Promise<TradeDraft | null> {
  return get('app/trade/draft/latest', { bizType }, { showError: false })
}

export function fetchDrafts(bizType: DraftType): Promise<TradeDraft[]> {
  return getList('app/trade/draft/list', { bizType })
}

export function fetchDraft(id: Id, options?: Pick<RequestOptions, 'showError'>): Promise<TradeDraft | null> {
  return get('app/trade/draft/detail', { id }, options)
}

/** Resolves to the draft's id. Pass it as `draftId` the next time that the same form is saved. */
export function saveDraft(
  draft: Omit<TradeDraft, 'draftId' | 'updateTime'> & { draftId?: Id },
  errand: Errand,
): Promise<Id | null> {
  return post('app/trade/draft/save', draft, { showError: false, errand })
}

export function deleteDrafts(ids: Id[], options?: Pick<RequestOptions, 'showError' | 'retry'>): Promise<unknown> {
  return post('app/trade/draft/delete', ids, { errand: null, ...options })
}
