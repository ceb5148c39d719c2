import { currentPagePath } from '@/core/page/top-page'
import type { PageUrl } from '@/routes'
import { buildPageUrl, openPage, type PageParams, redirectPage } from './router'

let tapped: { address: string; row: object } | undefined

/** Opens the detail page of a list row. The page shows the row's data until the full record has come. */
export function openDetail(url: PageUrl, params: PageParams, row: object): void {
  tapped = { address: buildPageUrl(url, params), row }
  void openPage(url, params)
}

/**
 * Like `openDetail`, but replaces the current page. For a page that has loaded a record and found that another page has
 * to show it.
 */
export function redirectDetail(url: PageUrl, params: PageParams, record: object): void {
  tapped = { address: buildPageUrl(url, params), row: record }
  void redirectPage(url, params)
}

/** The row that has opened this detail page, or null. Call this in the page's setup. */
export function takeTappedRow<Row>(): Row | null {
  const row = tapped?.address === currentPagePath() ? tapped?.row : null
  tapped = undefined
  return row as Row | null
}
